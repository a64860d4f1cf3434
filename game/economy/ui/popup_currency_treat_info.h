// Explains what treats are for and where they come from. All of it is in the template.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

class PopupCurrencyTreatInfo : public PopupBase {
	COMPONENT(PopupCurrencyTreatInfo, PopupBase)

	UISource UISourceDismiss() const override { return UISource::PopupCurrencyTreatInfoButtonDismiss; }
};

} // namespace game

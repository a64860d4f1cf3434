// Says that something needs the internet.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

class PopupNoInternet : public PopupBase {
	COMPONENT(PopupNoInternet, PopupBase)
	UISource UISourceDismiss() const override { return UISource::PopupNoInternetButtonDismiss; }
};

} // namespace game

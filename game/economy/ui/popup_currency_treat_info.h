// Explains what treats are for and where they come from.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

class PopupCurrencyTreatInfo : public PopupBase {
	COMPONENT(PopupCurrencyTreatInfo, PopupBase)
	FIELDS(m_display_levels)

	UISource UISourceDismiss() const override { return UISource::PopupCurrencyTreatInfoButtonDismiss; }

protected:
	void on_show_start() override;

private:
	engine::Ref<engine::SceneObject> m_display_levels; // hidden at the top level
};

} // namespace game

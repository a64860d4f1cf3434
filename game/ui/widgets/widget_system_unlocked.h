// The card that says which feature of the game is new.
#pragma once

#include "game/enums/system_type.h"
#include "game/ui/base/widget_base.h"

namespace game {

class WidgetImage;

class WidgetSystemUnlocked : public WidgetBase {
	COMPONENT(WidgetSystemUnlocked, WidgetBase)
	FIELDS(m_widget_image, m_label_description)

	void populate(SystemType system_type); // Invalid dismisses it; features without a picture change nothing

private:
	engine::Ref<WidgetImage> m_widget_image;
	engine::Ref<engine::UILabel> m_label_description;
};

} // namespace game

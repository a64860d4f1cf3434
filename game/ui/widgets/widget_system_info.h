// Shows a short localized text as a fly-off when clicked.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class WidgetSystemInfo : public WidgetBase {
	COMPONENT(WidgetSystemInfo, WidgetBase)
	FIELDS(m_localization_key, m_flyoff_origin)
	ACTIONS(on_click)

	void on_click();

private:
	std::string m_localization_key;
	engine::Ref<engine::SceneObject> m_flyoff_origin;
};

} // namespace game

// Shows, hides or moves something by the player's level.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class WidgetLevelRequirement : public WidgetBase {
	COMPONENT(WidgetLevelRequirement, WidgetBase)
	FIELDS(m_target, m_destination, m_level_min, m_level_max, m_control_visibility)

	void refresh() override;

private:
	engine::Ref<engine::SceneObject> m_target;
	engine::Ref<engine::SceneObject> m_destination; // becomes the target's parent within the level range
	int32_t m_level_min = 0;
	int32_t m_level_max = 0; // if unset, every level is in range
	bool m_control_visibility = true;
};

} // namespace game

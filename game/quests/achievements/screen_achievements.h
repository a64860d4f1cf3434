// Lists the player's achievements.
#pragma once

#include "game/ui/lists/screen_scrollable.h"

namespace engine {
class UILayoutContainer;
}

namespace game {

// Opens at the first achievement that has a reward waiting. Below the list is the button of the platform's
// own achievements view.
class ScreenAchievements : public ScreenScrollable {
	COMPONENT(ScreenAchievements, ScreenScrollable)
	FIELDS(m_display_google_play, m_display_ios, m_grid_buttons)
	ACTIONS(on_platform_click)

	void on_platform_click();

protected:
	void on_show_start() override;
	Entries build_data() override;

private:
	engine::Ref<engine::SceneObject> m_display_google_play;
	engine::Ref<engine::SceneObject> m_display_ios;
	engine::Ref<engine::UILayoutContainer> m_grid_buttons;
};

} // namespace game

// The celebration of a habitat in which every socket holds an animal.
#pragma once

#include "game/enums/habitat_type.h"
#include "game/ui/base/widget_base.h"

#include <set>

namespace engine {
class UIPanel;
}

namespace game {

class WorldObjectAnimal;

// Arrives over everything and then settles in the habitat's sky, where the toasts of the right edge would be.
// All animals cheer and those toasts wait while it is shown. It returns until the player closes it with its
// button, but arrives only once for each habitat in a run of the game: a player who comes back finds it in
// its place.
class WidgetHabitatComplete : public WidgetBase {
	COMPONENT(WidgetHabitatComplete, WidgetBase)
	FIELDS(m_panel, m_tweens_arrival, m_depth_arrival, m_seconds_arrival)
	ACTIONS(on_dismiss_click)

	static constexpr const char* SAVE_KEY_IS_VIEWED = "WidgetHabitatComplete::IsViewed{0}";

	static inline engine::Event<> on_widget_habitat_complete_show_event;
	static inline engine::Event<> on_widget_habitat_complete_dismiss_event;

	static bool is_any_visible() { return s_is_any_visible; }
	bool is_viewed(HabitatType habitat_type);
	void set_viewed(HabitatType habitat_type, bool is_viewed);
	static std::vector<WorldObjectAnimal*> get_world_objects(); // Empty while the habitat is not shown.
	void on_dismiss_click();

protected:
	void on_wake() override;
	void on_enable() override;
	void on_disable() override;
	void on_dismiss_start() override;
	void send_events_on_show() override { on_widget_habitat_complete_show_event(); }
	void send_events_on_dismiss() override { on_widget_habitat_complete_dismiss_event(); }
	void start_coroutines() override;

private:
	engine::Routine arrival_routine();
	engine::Routine celebration_routine();

	static inline bool s_is_any_visible = false;
	static inline std::set<HabitatType> s_habitats_arrived; // those whose celebration has arrived and settled

	engine::Ref<engine::UIPanel> m_panel;
	List<engine::Tween> m_tweens_arrival;
	int32_t m_depth = 0;         // of the panel, once it has settled
	int32_t m_depth_arrival = 0; // above the HUD, which then counts as covered, so that popups wait
	float m_seconds_arrival = 0;
	std::map<HabitatType, std::string> m_save_keys_is_viewed;
	engine::RoutineSlot m_coroutine_arrival;
	engine::RoutineSlot m_coroutine_celebration;
};

} // namespace game

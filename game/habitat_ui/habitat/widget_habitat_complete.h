// The celebration of a habitat in which every socket holds an animal.
#pragma once

#include "game/enums/habitat_type.h"
#include "game/ui/base/widget_base.h"

namespace game {

class WorldObjectAnimal;

// All animals cheer while it is shown. It returns until the player closes it with its button.
class WidgetHabitatComplete : public WidgetBase {
	COMPONENT(WidgetHabitatComplete, WidgetBase)
	ACTIONS(on_dismiss_click)

	static constexpr const char* SAVE_KEY_IS_VIEWED = "WidgetHabitatComplete::IsViewed{0}";

	static inline engine::Event<> on_widget_habitat_complete_show_event;
	static inline engine::Event<> on_widget_habitat_complete_dismiss_event;

	bool is_viewed(HabitatType habitat_type);
	void set_viewed(HabitatType habitat_type, bool is_viewed);
	static std::vector<WorldObjectAnimal*> get_world_objects(); // Empty while the habitat is not shown.
	void on_dismiss_click();

protected:
	void on_dismiss_start() override;
	void send_events_on_show() override { on_widget_habitat_complete_show_event(); }
	void send_events_on_dismiss() override { on_widget_habitat_complete_dismiss_event(); }
	void start_coroutines() override;

private:
	engine::Routine celebration_routine();

	std::map<HabitatType, std::string> m_save_keys_is_viewed;
	engine::RoutineSlot m_coroutine_celebration;
};

} // namespace game

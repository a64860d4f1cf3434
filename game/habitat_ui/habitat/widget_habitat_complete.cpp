#include "game/habitat_ui/habitat/widget_habitat_complete.h"

#include "engine/ui/panel.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/base/scene_helpers.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/save/save_system.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/screen_manager.h"
#include "game/util/enum_helper.h"

namespace game {

bool WidgetHabitatComplete::is_viewed(HabitatType habitat_type)
{
	return SaveSystem::get_bool(
	    EnumHelper::get_save_key(m_save_keys_is_viewed, habitat_type, SAVE_KEY_IS_VIEWED));
}

void WidgetHabitatComplete::set_viewed(HabitatType habitat_type, bool is_viewed)
{
	SaveSystem::set_bool(EnumHelper::get_save_key(m_save_keys_is_viewed, habitat_type, SAVE_KEY_IS_VIEWED),
	                     is_viewed);
}

std::vector<WorldObjectAnimal*> WidgetHabitatComplete::get_world_objects()
{
	const ScreenHabitat* const screen = ScreenManager::get<ScreenHabitat>();
	return screen ? screen->get_world_objects() : std::vector<WorldObjectAnimal*>();
}

void WidgetHabitatComplete::on_dismiss_click()
{
	set_viewed(HabitatManager::ActiveHabitatType(), true);
	dismiss();
}

void WidgetHabitatComplete::on_wake()
{
	WidgetBase::on_wake();
	if (m_panel) m_depth = m_panel->depth();
}

void WidgetHabitatComplete::on_enable()
{
	WidgetBase::on_enable();
	s_is_any_visible = true;
}

void WidgetHabitatComplete::on_disable()
{
	WidgetBase::on_disable();
	s_is_any_visible = false;
}

engine::Routine WidgetHabitatComplete::arrival_routine()
{
	if (!m_panel) co_return;
	const HabitatType habitat = HabitatManager::ActiveHabitatType();
	UIHelper::play(m_tweens_arrival);
	if (s_habitats_arrived.contains(habitat)) {
		UIHelper::skip(m_tweens_arrival);
	} else {
		m_panel->set_depth(m_depth_arrival);
		co_await engine::after(m_seconds_arrival);
		s_habitats_arrived.insert(habitat);
	}
	m_panel->set_depth(m_depth);
}

void WidgetHabitatComplete::start_coroutines()
{
	WidgetBase::start_coroutines();
	// Runs when the widget is enabled and again when its show has ended. The animals must call only once.
	if (m_coroutine_celebration) return;
	start_coroutine(arrival_routine(), m_coroutine_arrival);
	start_coroutine(celebration_routine(), m_coroutine_celebration);
}

// The animals are looked up anew each second, because models are pooled and may pass to other owners.
engine::Routine WidgetHabitatComplete::celebration_routine()
{
	QuibHelper::stop_pathing(get_world_objects());
	QuibHelper::play_animation(get_world_objects(), AnimationType::Celebrate);
	for (;;) {
		co_await engine::after(1);
		for (WorldObjectAnimal* const animal : get_world_objects())
			if (!animal->is_playing(AnimationType::Celebrate))
				animal->play_animation(AnimationType::Celebrate);
	}
}

void WidgetHabitatComplete::on_dismiss_start()
{
	WidgetBase::on_dismiss_start();
	QuibHelper::start_ambient_behavior(get_world_objects());
}

} // namespace game

// Celebrates an evolution that has just happened, then hands over to the animal's page.
#pragma once

#include "game/enums/animal_type.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"
#include "game/util/ptr.h"

namespace engine {
class Animation;
}

namespace game {

class Animal;
class WidgetAnimalInfo;
class WidgetFestivalDisplay;
class WidgetRarity;

// Shown with the Animal, which already has its new species, and a UISource. It forgets the animal when it is
// covered, and so dismisses itself when the page above it closes.
class ScreenAnimalEvolve : public ScreenBase {
	COMPONENT(ScreenAnimalEvolve, ScreenBase)
	FIELDS(m_widget_festival_display, m_widgets_star_rarity, m_animation_evolve, m_delay_animal_show,
	       m_delay_dismiss, m_delay_enable_input, m_flyoff_origin_currency_festival, m_tween_label,
	       m_widget_animal_info_previous, m_widget_animal_info_new)
	ACTIONS(on_click)

	void show(const Arguments& arguments) override;
	void invoke_show(const Ptr<Animal>& animal, const Arguments& arguments);
	bool IsIdle() const override
	{
		return !m_coroutine_evolve && !m_coroutine_animal && ScreenBase::IsIdle();
	}
	UISource UISourceDismiss() const override { return UISource::ScreenAnimalEvolveButtonDismiss; }
	double get_currency_festival() const;
	void on_click(); // Skips the animation or, after it, goes on to the page.

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;
	void add_listeners() override;

private:
	void clear();
	engine::Routine evolve_routine();
	engine::Routine animal_routine(bool is_animation_skipped);
	void on_world_object_animal_click_listener();

	// ---- Authored. Delays are in seconds.
	engine::Ref<WidgetFestivalDisplay> m_widget_festival_display;
	List<WidgetRarity> m_widgets_star_rarity; // One for each rarity.
	engine::Ref<engine::Animation> m_animation_evolve;
	float m_delay_animal_show = 0;
	float m_delay_dismiss = 0;
	float m_delay_enable_input = 0;
	engine::Ref<engine::SceneObject> m_flyoff_origin_currency_festival;
	engine::Ref<engine::Tween> m_tween_label;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_previous;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_new;

	Ptr<Animal> m_animal;
	AnimalType m_animal_type_previous = AnimalType::Invalid;
	engine::RoutineSlot m_coroutine_evolve;
	engine::RoutineSlot m_coroutine_animal;
};

} // namespace game

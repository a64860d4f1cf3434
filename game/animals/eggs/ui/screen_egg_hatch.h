// The screen on which an egg cracks open and shows its animal, or the treats for a duplicate.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"
#include "game/util/ptr.h"

namespace engine {
class Animation;
class AnimationClip;
} // namespace engine

namespace game {

class Animal;
class Egg;
class EggDefinition;
class TweenController;
class WidgetAnimalInfo;
class WidgetCurrency;
class WidgetEggInfo;
class WidgetFestivalDisplay;
class WidgetImage;
class WidgetRarity;

// Shown with an egg and a source. The egg hatches as soon as the screen starts to show; all that follows is
// presentation, so leaving early loses nothing.
class ScreenEggHatch : public ScreenBase {
	COMPONENT(ScreenEggHatch, ScreenBase)
	FIELDS(m_widget_animal_info, m_widget_button_habitat, m_widget_festival_display, m_widget_egg_info,
	       m_widgets_rarity_star, m_animation, m_animation_clip_egg, m_animation_clip_duplicate,
	       m_delay_dismiss, m_delay_egg, m_delay_flyoffs, m_delay_duplicate, m_flyoff_origin_festival,
	       m_flyoff_origin_treat, m_label_treat, m_label_profit_per_minute, m_display_profit,
	       m_tween_button_container, m_tween_controller_animal, m_tween_controller_duplicate,
	       m_tween_label_dismiss, m_widget_image_egg_bottom, m_widget_image_egg_top, m_widget_image_egg_whole)
	ACTIONS(on_click, on_habitat_click)

	void show(const Arguments& arguments) override;
	void invoke_show(Ptr<Egg> egg, const Arguments& arguments);
	bool IsIdle() const override; // False until the screen has dismissed itself.
	UISource UISourceDismiss() const override { return UISource::ScreenEggHatchButtonDismiss; }

	void on_click(); // Skips the egg's animation or the duplicate's reveal.
	void on_habitat_click();

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;
	void add_listeners() override;

private:
	bool hatch();
	void reset_displays();
	void hold_counter(CurrencyType currency_type, double amount);
	void leave();
	void show_animal();
	void show_duplicate();
	void on_world_object_animal_click_listener();

	engine::Routine egg_routine();
	engine::Routine animal_routine();
	engine::Routine duplicate_routine();
	engine::Routine flyoffs_routine();
	void show_way_out(engine::Ref<engine::Tween> tween); // the hint or the buttons that the tween reveals

	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
	engine::Ref<WidgetButton> m_widget_button_habitat;
	engine::Ref<WidgetEggInfo> m_widget_egg_info;
	List<WidgetRarity> m_widgets_rarity_star; // One for each rarity.
	engine::Ref<WidgetImage> m_widget_image_egg_bottom;
	engine::Ref<WidgetImage> m_widget_image_egg_top;
	engine::Ref<WidgetImage> m_widget_image_egg_whole;
	engine::Ref<WidgetFestivalDisplay> m_widget_festival_display;
	engine::Ref<engine::SceneObject> m_flyoff_origin_festival;
	engine::Ref<engine::SceneObject> m_flyoff_origin_treat;
	Label m_label_treat;
	Label m_label_profit_per_minute;
	engine::Ref<engine::SceneObject> m_display_profit; // Not for a duplicate.

	engine::Ref<engine::Animation> m_animation;
	engine::Ref<engine::AnimationClip> m_animation_clip_egg;
	engine::Ref<engine::AnimationClip> m_animation_clip_duplicate;
	engine::Ref<engine::Tween> m_tween_button_container;
	engine::Ref<engine::Tween> m_tween_label_dismiss;
	engine::Ref<TweenController> m_tween_controller_animal;
	engine::Ref<TweenController> m_tween_controller_duplicate;
	float m_delay_dismiss = 0;   // seconds
	float m_delay_egg = 0;       // seconds
	float m_delay_flyoffs = 0;   // seconds
	float m_delay_duplicate = 0; // seconds

	// The egg is destroyed a frame after it hatched, so whatever depends on it is copied at the start.
	Ptr<Egg> m_egg;
	Ptr<EggDefinition> m_egg_definition;
	Ptr<Animal> m_animal;
	bool m_is_duplicate = false;
	double m_amount_festival = 0;
	double m_amount_treat = 0;
	List<WidgetCurrency> m_held_counters; // Paused until their fly-offs land or the screen goes.

	float m_timer_egg = 0;       // seconds left
	float m_timer_duplicate = 0; // seconds left
	engine::RoutineSlot m_coroutine_egg;
	engine::RoutineSlot m_coroutine_animal;
	engine::RoutineSlot m_coroutine_duplicate;
	engine::RoutineSlot m_coroutine_flyoffs;
};

} // namespace game

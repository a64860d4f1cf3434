// Presents an animal that the player has just bought or received as a reward.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class WidgetAnimalInfo;
class WidgetFestivalDisplay;
class WidgetRarity;

// Shown with an Animal and a UISource; dismisses itself after a while. It grants nothing. It forgets the
// animal when it is covered, and so dismisses itself when the screen above it closes.
class ScreenAnimalAcquired : public ScreenBase {
	COMPONENT(ScreenAnimalAcquired, ScreenBase)
	FIELDS(m_widget_animal_info, m_widget_button_habitat, m_widget_festival_display, m_widgets_star_rarity,
	       m_delay_dismiss, m_delay_flyoffs, m_flyoff_origin_currency_festival,
	       m_flyoff_origin_currency_treat, m_label_profit_per_minute)
	ACTIONS(on_habitat_click, on_info_click)

	void show(const Arguments& arguments) override;
	void invoke_show(const Ptr<Animal>& animal, const Arguments& arguments);
	UISource UISourceDismiss() const override { return UISource::ScreenAnimalAcquiredButtonDismiss; }
	double get_currency_festival() const;
	double get_currency_treat() const { return 0; } // Only duplicates pay treats, and none is shown here.

	void on_dismiss_click() override; // Leads to the shop, whatever opened the screen.
	void on_habitat_click();
	void on_info_click();

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;

private:
	engine::Routine animal_routine();
	engine::Routine flyoffs_routine();

	// ---- Authored. Delays are in seconds.
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
	engine::Ref<WidgetButton> m_widget_button_habitat;
	engine::Ref<WidgetFestivalDisplay> m_widget_festival_display;
	List<WidgetRarity> m_widgets_star_rarity; // One for each rarity.
	float m_delay_dismiss = 0;
	float m_delay_flyoffs = 0;
	engine::Ref<engine::SceneObject> m_flyoff_origin_currency_festival;
	engine::Ref<engine::SceneObject> m_flyoff_origin_currency_treat;
	Label m_label_profit_per_minute;

	Ptr<Animal> m_animal;
	engine::RoutineSlot m_coroutine_animal;
	engine::RoutineSlot m_coroutine_flyoffs;
};

} // namespace game

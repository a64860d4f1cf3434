#include "game/events/festival/ui/widget_currency_festival.h"

#include "game/events/festival/festival_manager.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/rewards/ui/widget_reward.h"

namespace game {

void WidgetCurrencyFestival::update_progress_bar(double value)
{
	const Ptr<ObjectiveDefinition> step = FestivalManager::ActiveObjective();
	if (!FestivalManager::ActiveMetaObjective() || !step) return;
	WidgetCurrency::update_progress_bar(value - step->Prerequisite(), step->Goal() - step->Prerequisite(),
	                                    /*is_max=*/false, /*is_percentage=*/false);
}

void WidgetCurrencyFestival::update_widgets()
{
	const Ptr<MetaObjective> track = FestivalManager::ActiveMetaObjective();
	const Ptr<ObjectiveDefinition> step = FestivalManager::ActiveObjective();
	if (track && step && m_widget_reward) m_widget_reward->populate(track->get_rewards(step));
}

// While the counter was hidden, the prize that it last showed may have been claimed, and the next step begun.
// Both must be right at once, since the count may have to wait for balloons that still fly.
void WidgetCurrencyFestival::on_enable()
{
	WidgetCurrency::on_enable();
	if (DisplayedValue() > get_amount()) update_immediate(); // The balloons of the last festival are gone.
	const bool is_all_claimed = FestivalManager::IsActive() && !FestivalManager::ActiveObjective();
	if (is_all_claimed) WidgetCurrency::update_progress_bar(1, 1, /*is_max=*/false, /*is_percentage=*/false);
	show_value(); // also replaces the text that a full bar comes with
	if (m_widget_reward) m_widget_reward->reset();
	update_widgets();
}

void WidgetCurrencyFestival::add_listeners()
{
	WidgetCurrency::add_listeners();
	listen<&WidgetCurrencyFestival::on_num_rewards_ready_changed_listener>(
	    FestivalManager::on_num_rewards_ready_changed_event);
}

// A claim leaves the balance as it is, but begins the next step.
void WidgetCurrencyFestival::on_num_rewards_ready_changed_listener()
{
	update_display(/*is_immediate=*/false);
}

} // namespace game

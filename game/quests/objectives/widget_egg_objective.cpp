/*
 * Shows the active egg objective, follows the egg point balance and claims the egg once the goal
 * is reached. EggManager holds the active objective, and the panel compares it with the one its
 * widget shows to notice when the next has taken over. Claiming goes through complete_routine,
 * which waits for the screen, the bar and the flying eggs in turn.
 */
#include "game/quests/objectives/widget_egg_objective.h"

#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/flyoff_egg.h"
#include "game/economy/wallet/currency.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/quests/objectives/widget_objective.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

void WidgetEggObjective::on_show_start()
{
	WidgetObjectivePanel::on_show_start();
	if (m_widget_objective)
		m_widget_objective->populate(EggManager::ActiveMetaObjective(), EggManager::ActiveObjective());
}

void WidgetEggObjective::add_listeners()
{
	WidgetObjectivePanel::add_listeners();
	listen<&WidgetEggObjective::on_points_changed_listener>(Currency::on_currency_egg_point_changed_event);
}

void WidgetEggObjective::refresh_objective()
{
	const Ptr<ObjectiveDefinition> previous = m_widget_objective->Definition();
	// The same objective needs only a redraw; a different one must be populated anew.
	if (previous == EggManager::ActiveObjective()) return m_widget_objective->refresh();
	m_widget_objective->populate(EggManager::ActiveMetaObjective(), EggManager::ActiveObjective());
	// Runs only when one objective replaces another, not when the widget was empty before.
	if (previous) m_widget_objective->increment(0);
}

double WidgetEggObjective::get_points(const Ptr<Candy>& candy) const
{
	return EggManager::get_amount_egg_points(candy);
}
bool WidgetEggObjective::is_goal_reached() const
{
	return EggManager::is_reward_ready(EggManager::ActiveObjective());
}

static bool is_egg_flying()
{
	return FlyoffManager::is_any_active<FlyoffEgg, FlyoffEggBox, FlyoffEggBoxHybrid, FlyoffEggHybrid>(
	    FlyoffDepth::UI);
}

engine::Routine WidgetEggObjective::complete_routine()
{
	while (!ScreenHabitat::IsScreenIdle()) co_await UIManager::WAIT_FOR_UI_REFRESH;
	while (IsIncrementing()) co_await UIManager::WAIT_FOR_UI_REFRESH;
	// The wait after a successful claim gives the egg's fly-off time to start; otherwise the loop
	// below could find none and end at once.
	if (EggManager::claim_reward()) co_await UIManager::WAIT_FOR_UI_REFRESH;
	while (is_egg_flying()) co_await UIManager::WAIT_FOR_UI_REFRESH;
	// Comes last, so this refresh does not move the panel on to the next egg while one is still
	// flying.
	refresh();
}

void WidgetEggObjective::on_info_click()
{
	if (!EggManager::ActiveMetaObjective() || !EggManager::ActiveObjective() ||
	    !EggManager::ActiveRewardBundle())
		return;
	// The rewards are filled in only if show_info reports success.
	if (show_info("DESCRIPTION_EGG_OBJECTIVE"))
		UIHelper::populate(m_widgets_reward, EggManager::ActiveRewardBundle());
}

} // namespace game

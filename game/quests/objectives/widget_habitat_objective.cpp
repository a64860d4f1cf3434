/*
 * Shows progress towards the next habitat and acquires it once the goal is reached. The habitat
 * type is chosen on showing and then used for both the picture and the goal test, so the two agree
 * for as long as the panel is shown. complete_routine lets the bar fill, acquires the habitat and
 * dismisses the panel.
 */
#include "game/quests/objectives/widget_habitat_objective.h"

#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/wallet/currency.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/quests/objectives/widget_objective.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

static constexpr double DELAY_ACQUIRE = 1; // seconds for which the full bar is shown

void WidgetHabitatObjective::on_show_start()
{
	WidgetObjectivePanel::on_show_start();
	// The next habitat is worked out from the furthest one acquired, so after an acquisition this
	// value is out of date until the panel is shown again.
	m_habitat_type = LineageManager::get_habitat_type_next(HabitatManager::FurthestAcquired());
	UIHelper::set_sprite(m_widgets_image_habitat_type, HabitatManager::get_sprite_name(m_habitat_type));
	if (m_widget_objective) m_widget_objective->populate(HabitatManager::ActiveObjective());
}

void WidgetHabitatObjective::add_listeners()
{
	WidgetObjectivePanel::add_listeners();
	listen<&WidgetHabitatObjective::on_points_changed_listener>(
	    Currency::on_currency_habitat_point_changed_event);
}

void WidgetHabitatObjective::refresh_objective() { m_widget_objective->refresh(); }
double WidgetHabitatObjective::get_points(const Ptr<Candy>& candy) const
{
	return HabitatManager::get_amount_habitat_points(candy);
}
bool WidgetHabitatObjective::is_goal_reached() const { return HabitatManager::is_acquirable(m_habitat_type); }

// The panel is on the map too, so the input is locked only once the habitat screen is there.
engine::Routine WidgetHabitatObjective::complete_routine()
{
	co_await engine::next_frame;
	while (!ScreenHabitat::IsScreenIdle()) co_await UIManager::WAIT_FOR_UI_REFRESH;
	ScopedLock lock = UIManager::disable_input_scoped();
	while (IsIncrementing()) co_await UIManager::WAIT_FOR_UI_REFRESH;
	// The pause follows the bar's last increment, as acquiring at once would cut short the view of
	// the full bar.
	co_await engine::after(DELAY_ACQUIRE);
	HabitatManager::acquire_next_habitat();
	co_await engine::next_frame;
	// Input stays locked for one frame past the acquisition and is given back before the panel
	// goes, not whenever the routine's locals are destroyed.
	lock.release();
	dismiss();
}

void WidgetHabitatObjective::on_info_click()
{
	// Without an active objective there is nothing to explain, so the tap does nothing.
	if (HabitatManager::ActiveObjective()) show_info("DESCRIPTION_HABITAT_OBJECTIVE");
}

} // namespace game

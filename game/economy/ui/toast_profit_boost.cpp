#include "game/economy/ui/toast_profit_boost.h"

#include "engine/ui/label.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/enums/ui_source.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/widgets/widget_tier_type.h"

namespace game {

using Boosts = ProfitBoostManager;

void ToastProfitBoost::on_click()
{
	ToastBase::on_click();
	PopupManager::show<PopupProfitBoost>({UISource::ToastProfitBoost});
}

// WidgetBase refreshes when the game resumes.
void ToastProfitBoost::add_listeners()
{
	ToastBase::add_listeners();
	listen<&ToastProfitBoost::refresh>(Boosts::on_profit_boost_activated_event);
	listen<&ToastProfitBoost::refresh>(Boosts::on_profit_boost_expired_event);
	listen<&ToastProfitBoost::refresh>(Boosts::on_profit_boost_upgraded_event);
	listen<&ToastProfitBoost::refresh>(Boosts::on_profit_boost_bonus_available_event);
	listen<&ToastProfitBoost::refresh>(Boosts::on_profit_boost_bonus_expired_event);
}

double ToastProfitBoost::get_timer_seconds(Label)
{
	return Boosts::get_seconds_remaining(LineageManager::ActiveLineageType());
}

void ToastProfitBoost::refresh()
{
	ToastBase::refresh();
	refresh_displays();
	start_timer(m_labels_timer);
}

void ToastProfitBoost::refresh_displays()
{
	const LineageType lineage = LineageManager::ActiveLineageType();
	const double seconds = Boosts::get_seconds_remaining(lineage);
	const double multiplier = Boosts::get_multiplier(lineage, /*include_bonus=*/true);
	UIHelper::set_displayed(m_displays_warning, Boosts::is_expiring(lineage));
	UIHelper::set_displayed(m_displays_active, seconds > 0);
	UIHelper::set_displayed(m_displays_inactive, seconds <= 0);
	UIHelper::set_timer(m_labels_timer, seconds);
	UIHelper::set_loc(m_labels_multiplier, "LABEL_PROFIT_MULTIPLIER", {StringHelper::to_string(multiplier)});
	UIHelper::populate(m_widgets_tier_type, Boosts::get_bonus_tier(lineage));
}

} // namespace game

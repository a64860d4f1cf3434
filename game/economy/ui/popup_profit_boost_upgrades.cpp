#include "game/economy/ui/popup_profit_boost_upgrades.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/ui_source.h"
#include "game/fx/animation/tween_controller.h"
#include "game/shop/ui/popups/popup_confirmation_product.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/text/number_texts.h"
#include "game/text/timer_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

using Boosts = ProfitBoostManager;
using engine::Texts;
using UIHelper::set_displayed;

static LineageType active_lineage() { return LineageManager::ActiveLineageType(); }
static std::string to_text(double number) { return StringHelper::to_string(number); }

void PopupProfitBoostUpgrades::refresh()
{
	PopupBase::refresh();
	stop_wait_to_refresh();
	set_displayed(m_background_multiplier_duration, true);
	set_displayed(m_display_duration, true);
	set_displayed(m_background_multiplier, false);

	const bool is_duration_max = Boosts::is_upgrade_duration_max(active_lineage());
	const bool is_multiplier_max = Boosts::is_upgrade_multiplier_max(active_lineage());
	set_displayed(m_display_duration_max, is_duration_max);
	set_displayed(m_display_multiplier_max, is_multiplier_max);
	if (m_widget_button_duration) m_widget_button_duration->set_IsAvailable(!is_duration_max);
	if (m_widget_button_multiplier) m_widget_button_multiplier->set_IsAvailable(!is_multiplier_max);
	UIHelper::reset(UIHelper::TweenControllers{m_tween_controller_duration, m_tween_controller_multiplier});

	UIHelper::set_timer(m_label_duration_current, Boosts::get_duration(active_lineage()));
	UIHelper::set_timer(m_label_duration_next, Boosts::get_duration_next(active_lineage()));
	UIHelper::set_value(m_label_duration_price,
	                    to_text(Boosts::get_duration_upgrade_price(active_lineage()).Amount()));
	UIHelper::set_value(m_label_multiplier_current,
	                    to_text(Boosts::get_multiplier(active_lineage(), /*include_bonus=*/false)) + "x");
	UIHelper::set_value(m_label_multiplier_next,
	                    to_text(Boosts::get_multiplier_next(active_lineage())) + "x");
	UIHelper::set_value(m_label_multiplier_price,
	                    to_text(Boosts::get_multiplier_upgrade_price(active_lineage()).Amount()));
}

void PopupProfitBoostUpgrades::on_upgrade_duration_click()
{
	confirm(Boosts::get_duration_upgrade_price(active_lineage()), "CONFIRM_PURCHASE_PROFIT_BOOST_DURATION",
	        StringHelper::build_timer(Boosts::get_duration_next(active_lineage())),
	        &PopupProfitBoostUpgrades::on_confirm_duration, UISource::PopupProfitBoostUpgradesButtonDuration);
}

void PopupProfitBoostUpgrades::on_upgrade_multiplier_click()
{
	confirm(
	    Boosts::get_multiplier_upgrade_price(active_lineage()), "CONFIRM_PURCHASE_PROFIT_BOOST_MULTIPLIER",
	    to_text(Boosts::get_multiplier_next(active_lineage())),
	    &PopupProfitBoostUpgrades::on_confirm_multiplier, UISource::PopupProfitBoostUpgradesButtonMultiplier);
}

void PopupProfitBoostUpgrades::confirm(const CurrencyDelta& price, const std::string& key,
                                       const std::string& next,
                                       void (PopupProfitBoostUpgrades::*on_confirm)(), UISource source)
{
	if (price.Amount() < CONFIRMATION_THRESHOLD) return (this->*on_confirm)();
	const std::string price_text = StringHelper::build_string(price, /*sign=*/0);
	const engine::Callback callback = [self = engine::Ref(this), on_confirm] {
		if (self) (self.get()->*on_confirm)();
	};
	PopupManager::show<PopupConfirmationProduct>(
	    {Texts::get("TITLE_" + key), Texts::format("DESCRIPTION_" + key + "_00", {price_text}),
	     Texts::format("DESCRIPTION_" + key + "_01", {next}), callback, source});
}

void PopupProfitBoostUpgrades::on_confirm_duration()
{
	refresh();
	if (Boosts::is_upgrade_duration_max(active_lineage())) return;
	if (!pay(Boosts::get_duration_upgrade_price(active_lineage()),
	         UISource::PopupProfitBoostUpgradesButtonDuration))
		return;
	Boosts::upgrade_duration(active_lineage());
	celebrate(m_tween_controller_duration);
}

void PopupProfitBoostUpgrades::on_confirm_multiplier()
{
	refresh();
	if (Boosts::is_upgrade_multiplier_max(active_lineage())) return;
	if (!pay(Boosts::get_multiplier_upgrade_price(active_lineage()),
	         UISource::PopupProfitBoostUpgradesButtonMultiplier))
		return;
	Boosts::upgrade_multiplier(active_lineage());
	celebrate(m_tween_controller_multiplier);
}

bool PopupProfitBoostUpgrades::pay(const CurrencyDelta& price, UISource source)
{
	if (!CurrencyManager::remove_amount_currency_premium(price).empty()) return true;
	PopupManager::show<PopupNotEnoughCurrencyPremium>({std::make_shared<CurrencyDelta>(price), source});
	return false;
}

// A confirmation popup may be covering this one, which then refreshes when it comes back.
void PopupProfitBoostUpgrades::celebrate(const engine::Ref<TweenController>& tween_controller)
{
	if (!is_enabled()) return;
	if (tween_controller) tween_controller->play();
	wait_to_refresh(m_refresh_delay);
}

} // namespace game

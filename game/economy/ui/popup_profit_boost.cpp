/*
 * Runs the popup that starts or extends the active lineage's profit boost. A purchase takes the
 * price, activates the boost, stores a flyoff delay and refreshes; a completed video activates the
 * boost, marks the popup pending and stores a longer delay. refresh() derives the display from
 * ProfitBoostManager and the wallet, and starts ux_routine() if that delay is above zero. The
 * routine shows the boost's duration as a flyoff, zeroes the delay and may open the upgrades
 * popup. Timer callbacks keep the two countdown labels current.
 */
#include "game/economy/ui/popup_profit_boost.h"

#include "engine/ui/label.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/economy/ui/popup_profit_boost_upgrades.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/text/number_texts.h"
#include "game/text/string_cache.h"
#include "game/text/timer_texts.h"
#include "game/tutorials/notifications/popup_notifications_reminder.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_tier_type.h"

namespace game {

using Boosts = ProfitBoostManager;
using UIHelper::set_displayed;

// With REDIRECT_DELAY added, the upgrades popup can open 0.4 seconds after a purchase is
// celebrated, or 1.55 seconds after a video.
static constexpr float FLYOFF_DELAY_PURCHASE = 0.1f; // seconds
static constexpr float FLYOFF_DELAY_VIDEO = 1.25f;
static constexpr double REDIRECT_DELAY = 0.3;

static LineageType lineage() { return LineageManager::ActiveLineageType(); }
static bool are_upgrades_unlocked() { return PlayerManager::Level() >= Boosts::UPGRADE_LEVEL_REQUIREMENT; }

// True once the boost has run out and nothing can be added today. While the last boost still runs
// this is false, and refresh() treats that state as used up instead.
static bool is_waiting_for_reset()
{
	return Boosts::get_num_additions_remaining(lineage()) < 1 && !Boosts::is_active(lineage());
}

// ---- Opening and closing

bool PopupProfitBoost::show_if_pending(UISource source)
{
	// Without a template the flag stays set, so a later call can still show the popup.
	if (!IsPending() || !UITemplateManager::has_template(CLASS_NAME)) return false;
	PopupManager::show<PopupProfitBoost>({source});
	set_IsPending(false);
	return true;
}

void PopupProfitBoost::on_show_start()
{
	PopupBase::on_show_start();
	constexpr UISource SHORTCUT = UISource::PopupNotEnoughCurrencySoftButtonProfitBoostBonus;
	if (ShowSource() != SHORTCUT) return;
	dismiss(SHORTCUT); // First, or the video flow would dismiss it with a source of its own.
	on_watch_video_click();
}

void PopupProfitBoost::on_dismiss_start()
{
	PopupBase::on_dismiss_start();
	set_IsPending(false);
	// Drops a celebration that has not played, so that reopening the popup does not start it.
	m_is_flyoff_delay = -1;
}

// ---- Activating

void PopupProfitBoost::on_purchase_click()
{
	// Read once, so that the payment, the shortage popup and the boost source below all refer to
	// the same price.
	const CurrencyDelta price = Boosts::get_activation_price();
	const bool is_paid = price.IsCurrencyPremium()
	                         ? !CurrencyManager::remove_amount_currency_premium(price).empty()
	                         : CurrencyManager::remove_amount(price);
	// Nothing has been activated yet, so a failed payment leaves the boost as it was.
	if (!is_paid)
		return PopupManager::show<PopupNotEnoughCurrencyPremium>(
		    {std::make_shared<CurrencyDelta>(price), UISource::PopupProfitBoostButtonActivate});

	PopupNotificationsReminder::IsPending() = true;
	Boosts::activate_boost(lineage(), price.IsCurrencyPremium() ? ProfitBoostSource::CurrencyPremium
	                                                            : ProfitBoostSource::TokenProfitBoost);
	// Set before refresh(), which starts the celebration only when the delay is above zero.
	m_is_flyoff_delay = FLYOFF_DELAY_PURCHASE;
	refresh();
}

bool PopupProfitBoost::on_incent_complete(IncentType type, int32_t points)
{
	// An invalid type or fewer than one point grants no boost and leaves the pending flags alone.
	if (type == IncentType::Invalid || points < 1) return false;
	set_IsPending(true);
	PopupNotificationsReminder::IsPending() = true;
	Boosts::activate_boost(lineage(), ProfitBoostSource::Video);
	// The delay is kept here until the next refresh() starts the celebration.
	m_is_flyoff_delay = FLYOFF_DELAY_VIDEO;
	return true;
}

engine::Routine PopupProfitBoost::ux_routine()
{
	// Lives as long as the routine, so input stays disabled through both waits.
	const ScopedLock lock = disable_input_scoped();
	// Kept for the whole routine, so the redirect is recorded for the lineage that was celebrated
	// even if the active one changes during a wait.
	const LineageType lineage_type = lineage();
	FlyoffManager::Options options;
	options.ShowDelay = m_is_flyoff_delay;
	options.Text = StringHelper::build_timer(Boosts::get_duration(lineage_type));
	options.BezierOptions.Start = m_flyoff_origin;
	options.BezierOptions.IsEndMoving = true;
	FlyoffManager::show_flyoff<FlyoffTextUpCurrency>(options);
	co_await engine::after(m_is_flyoff_delay);
	// Stops later refreshes from celebrating the same activation again.
	m_is_flyoff_delay = 0;

	// The upgrades open by themselves once per lineage for the life of this object; a second
	// activation for the same lineage ends here.
	if (!are_upgrades_unlocked() || m_is_redirected.contains(lineage_type)) co_return;
	co_await engine::after(REDIRECT_DELAY);
	// Marked only after the wait, so a routine stopped during it leaves the redirect available for
	// the next activation.
	m_is_redirected.insert(lineage_type);
	PopupManager::show<PopupProfitBoostUpgrades>({UISource::PopupProfitBoostButtonActivate});
}

void PopupProfitBoost::on_upgrades_click()
{
	s_is_alert_suppressed = true;
	PopupManager::show<PopupProfitBoostUpgrades>({UISource::PopupProfitBoostButtonUpgrades});
}

// ---- What it shows

void PopupProfitBoost::refresh()
{
	PopupBase::refresh();
	// A refresh can arrive while the routine is waiting; stopping it first keeps two from running
	// at once.
	m_coroutine_ux.stop();

	const bool is_active = Boosts::is_active(lineage());
	// Needs both a token in the wallet and a token use left for this lineage. With three tokens
	// but no uses left it is false, and the video button is offered.
	const bool has_token = CurrencyManager::has_amount(CurrencyType::TokenProfitBoost, 1) &&
	                       Boosts::get_num_tokens_remaining(lineage()) > 0;
	// The boost is running but has no additions left, which makes both buttons unavailable.
	const bool is_used_up = is_active && Boosts::get_num_additions_remaining(lineage()) < 1;
	set_displayed(m_display_active, is_active);
	set_displayed(m_display_activated, is_used_up);
	set_displayed(m_display_inactive, !is_active);
	set_displayed(m_display_upgrades, are_upgrades_unlocked());
	set_displayed(m_display_upgrades_alert, !IsAlertSuppressed());
	set_displayed(m_widget_currency, has_token);
	set_displayed(m_label_timer_reset, is_waiting_for_reset());
	refresh_buttons(has_token, is_used_up);
	refresh_tier(Boosts::get_bonus_tier(lineage()));
	refresh_texts(has_token, Boosts::get_bonus_tier(lineage()));

	if (m_is_flyoff_delay > 0) start_coroutine(ux_routine(), m_coroutine_ux);
	start_timer(m_label_timer_boost); // shows the label, even when no time is left
	start_timer(m_label_timer_reset);
	set_displayed(m_label_timer_boost, Boosts::get_seconds_remaining(lineage()) > 0);
}

void PopupProfitBoost::refresh_buttons(bool has_token, bool is_used_up)
{
	const bool can_purchase =
	    !is_used_up && (has_token || Boosts::get_num_purchases_remaining(lineage()) > 0);
	const bool can_watch = !is_used_up && Boosts::get_num_videos_remaining(lineage()) > 0;
	// The two buttons exclude each other: purchase is displayed with a token, video without one.
	set_displayed(m_widget_button_purchase, has_token);
	set_displayed(m_widget_button_video, !has_token);
	if (m_widget_button_purchase) m_widget_button_purchase->set_IsAvailable(can_purchase);
	if (m_widget_button_video) m_widget_button_video->set_IsAvailable(can_watch);
	set_displayed(m_label_timer_boost, !(has_token ? can_purchase : can_watch));
}

// Hides the displays of all four tiers, then shows those of the given one. A tier outside the
// list, such as Invalid, leaves them all hidden.
void PopupProfitBoost::refresh_tier(TierType tier_type)
{
	set_displayed(m_displays_no_tier, false);
	const std::pair<TierType, const std::vector<Display>*> lists[] = {
	    {TierType::Bronze, &m_displays_bronze},
	    {TierType::Silver, &m_displays_silver},
	    {TierType::Gold, &m_displays_gold},
	    {TierType::Platinum, &m_displays_platinum}};
	for (const auto& [tier, displays] : lists) set_displayed(*displays, false);
	for (const auto& [tier, displays] : lists) // Separately, because a display may serve several tiers.
		if (tier == tier_type) set_displayed(*displays, true);
	if (m_widget_tier_type) m_widget_tier_type->populate(tier_type);
}

void PopupProfitBoost::refresh_texts(bool has_token, TierType tier_type)
{
	const std::string multiplier =
	    StringHelper::to_string(Boosts::get_multiplier(lineage(), /*include_bonus=*/true));
	const std::string& title = StringCache::TITLE_PROFIT_BOOST_BONUS[tier_type];
	UIHelper::set_value(m_label_title, title);
	UIHelper::set_loc(m_label_active, "DESCRIPTION_PROFIT_BOOST_DURATION_ACTIVE",
	                  {multiplier, StringCache::DISPLAY_NAMES_LINEAGE_TYPE[lineage()]});
	// Paying with a token is worded as free; otherwise the label holds the amount of the
	// activation price.
	if (has_token)
		UIHelper::set_loc(m_label_price, "LABEL_FREE");
	else
		UIHelper::set_value(m_label_price, Boosts::get_activation_price().Amount());
	UIHelper::set_loc(m_label_duration, "DESCRIPTION_PROFIT_BOOST_DURATION",
	                  {StringHelper::build_timer(Boosts::get_duration(lineage()))});
	UIHelper::set_loc(m_label_inactive, "LABEL_PROFIT_MULTIPLIER", {multiplier});
	UIHelper::set_loc(m_labels_multiplier, "LABEL_PROFIT_MULTIPLIER", {multiplier});
	// A boost without a bonus has no tier name.
	const bool has_tier = tier_type != TierType::Invalid;
	UIHelper::set_loc(m_label_activated, "PHRASE_ACTIVED",
	                  {has_tier ? StringCache::DISPLAY_NAMES_PROFIT_BOOST_BONUS[tier_type] : title});
}

engine::SceneObject* PopupProfitBoost::TransformButtonActivate() const
{
	return QuibHelper::get_active_transform(std::vector{m_widget_button_purchase, m_widget_button_video});
}

// ---- Countdowns

double PopupProfitBoost::get_timer_seconds(Label label)
{
	if (label == m_label_timer_boost) return Boosts::get_seconds_remaining(lineage());
	// Clamped at zero: if the reset time passed 30 seconds ago, this gives 0 and not -30. Labels
	// other than the two countdowns also get 0.
	return label == m_label_timer_reset ? std::max(0.0, Boosts::TimeDailyReset() - Main::CurrentTime()) : 0;
}

void PopupProfitBoost::on_timer_changed(Label label, double seconds)
{
	if (label == m_label_timer_boost) set_displayed(label, seconds > 0);
	// Goes by the boost's state and not by the seconds, because time can remain until the daily
	// reset while a boost is running or can still be started.
	if (label == m_label_timer_reset) set_displayed(label, is_waiting_for_reset());
}

} // namespace game

/*
 * Keeps the top bar's counters, shop buttons, income figures and status displays in step with the
 * game. Events registered in add_listeners() lead to small methods that read the managers' current
 * state afresh, and refresh() runs most of them at once. It ends by starting a routine that, for
 * three frames, lifts the counters UIManager requests and puts the others back. Operations on one
 * currency find their counter through get_widget() and do nothing if there is none. The premium
 * sale runs on the timer hooks, which move it from occasional pulses to a warning and then to its
 * end.
 */
#include "game/hud/bars/hud_top.h"

#include "engine/content/texts.h"
#include "engine/ui/touch/touch.h"
#include "engine/values/format.h"
#include "game/ads/video_event_manager.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/board/queue_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/economy/ui/screen_vip.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/product_type.h"
#include "game/enums/product_type_iap.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/rules/currency_rules.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/text/number_texts.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

// Below 900 seconds, which is 15 minutes, the sale stops pulsing and plays its warning once.
static constexpr double SALE_SECONDS_WARNING = 900;
static constexpr double SALE_SECONDS_BETWEEN_PULSES = 30;
static constexpr double PROFIT_TRIMMED_BELOW = 1'000'000; // per minute

// Either screen counts as the shop: while one is active, the buttons open nothing and the sale
// display stays hidden.
static bool is_shop_open()
{
	return ScreenManager::is_active<ScreenShop>() || ScreenManager::is_active<ScreenVIP>();
}

static void set_active(const engine::Ref<engine::SceneObject>& display, bool is_active)
{
	// Unset displays are skipped, so callers need not test their fields.
	if (display) display->set_active(is_active);
}

void HUDTop::refresh()
{
	UIBase::refresh();
	for (const auto& button :
	     {m_widget_button_currency_premium, m_widget_button_currency_soft, m_widget_button_currency_treat})
		if (button) button->set_IsAvailable(ProductManager::IsShopUnlocked());
	refresh_currency_premium_sale();
	refresh_lucky_event();
	refresh_profit_boost();
	refresh_video_event();
	set_profit_per_minute();
	// True is only a request. Each toggle applies its own conditions, so this call also hides the
	// widgets whose conditions no longer hold.
	toggle_all_widgets(true);
	// A bar that is inactive in the hierarchy gets the state above but not the routine, so its
	// lifted counters and its tournament display stay as they were.
	if (object().active_in_hierarchy()) start_coroutine(update_widgets_routine(), m_coroutine_update_widgets);
}

// Follows the popup and screen stacks for a few frames, because they settle after the event that refreshed.
engine::Routine HUDTop::update_widgets_routine()
{
	constexpr int32_t NUM_FRAMES = 3;
	constexpr CurrencyType TYPES[] = {CurrencyType::Premium, CurrencyType::Soft, CurrencyType::Treat,
	                                  CurrencyType::XP};
	List<WidgetCurrency> widgets;
	// Looked up once, before the first wait. A type without an active counter leaves an empty
	// entry, which keeps the indices aligned with TYPES.
	for (const CurrencyType type : TYPES) widgets.emplace_back(get_widget(type));
	for (int32_t frame = 0; frame < NUM_FRAMES; ++frame) {
		// Waiting comes first, so even the first check sees the stacks one frame after the
		// refresh.
		co_await engine::next_frame;
		for (size_t i = 0; i < widgets.size(); ++i) {
			if (!widgets[i]) continue;
			// Asked again every frame, so the last answer wins: a counter requested in the first
			// frame but not in the third ends up back under its parent.
			if (UIManager::is_requested(TYPES[i]))
				widgets[i]->pull_to_foreground(/*disable_collision=*/true);
			else
				widgets[i]->restore_parent();
		}
	}
	// Repeated because the active screen may have changed during the three frames, and the
	// widgets' conditions depend on it.
	toggle_all_widgets(true);
	toggle_tournament_display(true);
}

// ---- Counters

WidgetCurrency* HUDTop::get_widget(CurrencyType currency_type, bool include_inactive) const
{
	// The first pass wants the exact type, the second accepts the same category, and within a pass
	// the first match in the list wins. So a request for Soft can still find the counter after
	// on_show_start() has switched it to the active lineage's soft currency, as long as both are
	// in one category.
	for (const bool is_exact : {true, false})
		for (const auto& widget : m_widgets_currency) {
			// Hidden counters are passed over unless the caller asks for them, so by default a
			// pause or a lift does not reach them.
			if (!widget || (!include_inactive && !QuibHelper::is_active(widget))) continue;
			const CurrencyType shown = widget->CurrencyType();
			if (is_exact ? shown == currency_type : EnumHelper::is_same_category(shown, currency_type))
				return widget.get();
		}
	return nullptr;
}

bool HUDTop::is_updating(CurrencyType currency_type) const
{
	const WidgetCurrency* const widget = get_widget(currency_type);
	return widget && widget->IsUpdating();
}

void HUDTop::pause(SceneNode requester, CurrencyType currency_type)
{
	// An empty requester pauses nothing, while unpause() forwards whatever it is given.
	if (WidgetCurrency* const widget = requester ? get_widget(currency_type) : nullptr)
		widget->pause(requester);
}

void HUDTop::unpause(SceneNode requester, CurrencyType currency_type)
{
	if (WidgetCurrency* const widget = get_widget(currency_type)) widget->unpause(requester);
}

void HUDTop::pause_all_widgets(SceneNode requester)
{
	for (const auto& widget : m_widgets_currency)
		if (requester && QuibHelper::is_active(widget)) widget->pause(requester);
}

void HUDTop::unpause_all_widgets(SceneNode requester)
{
	for (const auto& widget : m_widgets_currency)
		if (QuibHelper::is_active(widget)) widget->unpause(requester);
}

void HUDTop::pull_to_foreground(CurrencyType currency_type)
{
	// The lift lasts until restore_parent(), or until the routine after a refresh() finds that
	// UIManager does not request the type.
	if (WidgetCurrency* const widget = get_widget(currency_type))
		widget->pull_to_foreground(/*disable_collision=*/true);
}

void HUDTop::restore_parent(CurrencyType currency_type)
{
	if (WidgetCurrency* const widget = get_widget(currency_type)) widget->restore_parent();
}

// ---- The shop buttons

void HUDTop::show_shop(const Arguments& arguments, const WidgetButton* button)
{
	if (!ProductManager::IsShopUnlocked() || is_shop_open()) return;
	// Recorded only when the shop really opens. From then on on_timer_changed() plays no more
	// pulses, since the player has found the button; the warning still plays.
	if (button == m_widget_button_currency_premium.get()) m_is_currency_premium_clicked = true;
	ScreenManager::show<ScreenShop>(arguments);
}

void HUDTop::show_shop_locked(const engine::Ref<WidgetButton>& button)
{
	// The message names the level at which the shop opens and appears at the button that was
	// tapped.
	show_flyoff_text(
	    engine::Texts::format("ERROR_LEVEL_LOCKED", {ProductManager::PlayerLevelRequirementShop()}),
	    button.get());
}

void HUDTop::on_currency_premium_click()
{
	show_shop({ProductTypeIAP::CurrencyPremium_08900_USD050, UISource::HUDTopButtonCurrencyPremium},
	          m_widget_button_currency_premium.get());
}

void HUDTop::on_currency_soft_click()
{
	show_shop({ProductType::CurrencySoft, UISource::HUDTopButtonCurrencySoft},
	          m_widget_button_currency_soft.get());
}

void HUDTop::on_currency_treat_click()
{
	show_shop({UISource::HUDTopButtonCurrencyTreat}, m_widget_button_currency_treat.get());
}

// ---- Income

void HUDTop::set_profit_per_minute()
{
	// The manager works per second: 2.5 per second is shown as 150 per minute. Zeros are trimmed
	// at 999,999 per minute but no longer at 1,000,000.
	const double amount = ProfitManager::ProfitPerSecond() * 60;
	UIHelper::set_profit_per_minute(m_label_profit_per_minute, LineageManager::ActiveCurrencySoft(), amount,
	                                0, m_double_precision, /*trim_zeros=*/amount < PROFIT_TRIMMED_BELOW);
}

void HUDTop::update_precision()
{
	m_double_precision = UIManager::NumberFormat() == NumberFormat::Scientific ? 5 : 10;
}

void HUDTop::on_number_format_change()
{
	// Has to come first, because set_profit_per_minute() passes on the precision that is set here.
	update_precision();
	set_profit_per_minute();
}

void HUDTop::on_profit_boost_click()
{
	PopupManager::show<PopupProfitBoost>({UISource::HUDTopButtonProfitBoost});
}

void HUDTop::on_profit_per_second__click()
{
	const auto set_line = [](const Label& label, const char* key, double amount) {
		UIHelper::set_loc(label, key, {StringHelper::to_string(amount)});
	};
	const double total = ProfitManager::ProfitPerSecond() * 60;
	const double base = ProfitManager::ProfitPerSecondNoTimedBonus() * 60;
	set_line(m_label_profit_per_minute_base, "LABEL_PROFIT_PER_MINUTE_BASE", base);
	// The bonus is the difference, so the lines add up: 3 per second in total and 2 without timed
	// bonuses give 180, 120 and a bonus of 60. The figures are taken at the tap and are not
	// updated by set_profit_per_minute().
	set_line(m_label_profit_per_minute_bonus, "LABEL_PROFIT_PER_MINUTE_BONUS", total - base);
	set_line(m_label_profit_per_minute_verbose, "LABEL_PROFIT_PER_MINUTE_VERBOSE", total);
	if (m_widget_profit_per_second) m_widget_profit_per_second->show();
}

void HUDTop::on_press_listener()
{
	// Runs on every press, but a panel that is still moving is left alone, so a press during its
	// entrance does not close it.
	if (m_widget_profit_per_second && m_widget_profit_per_second->IsIdle())
		m_widget_profit_per_second->dismiss();
}

// ---- Status displays

void HUDTop::refresh_currency_premium_sale()
{
	// The requirements are checked first, so that the availability read on the next line reflects
	// them.
	CurrencyPremiumSale::check_requirements();
	if (!CurrencyPremiumSale::IsAvailable()) return hide_currency_premium_sale();
	// The shop hides the display but not the sale: the timer below keeps running.
	set_active(m_display_currency_premium_sale, !is_shop_open());
	start_timer(m_label_timer_currency_premium_sale);
}

void HUDTop::hide_currency_premium_sale()
{
	set_active(m_display_currency_premium_sale, false);
	UIHelper::reset(m_tweens_currency_premium_sale_pulse, /*is_relative=*/false);
	UIHelper::reset(m_tweens_currency_premium_sale_warning, /*is_relative=*/false);
	// Without this reset the next sale would play neither pulse nor warning, because
	// on_timer_changed() returns early while the flag is set.
	m_is_currency_premium_warning = false;
	stop_timer(m_label_timer_currency_premium_sale);
}

double HUDTop::get_timer_seconds(Label label)
{
	return label == m_label_timer_currency_premium_sale ? CurrencyPremiumSale::SecondsRemaining() : 0;
}

void HUDTop::on_timer_changed(Label label, double seconds)
{
	// Once the warning has started there is nothing left to do on each tick, and the end of the
	// sale arrives through on_timer_complete().
	if (label != m_label_timer_currency_premium_sale || m_is_currency_premium_warning) return;
	if (!CurrencyPremiumSale::IsAvailable()) return hide_currency_premium_sale();
	// With 901 seconds left a pulse may still play; with 899 the warning starts and the flag keeps
	// it from starting again. Pulses need more than 30 seconds between them and stop for good once
	// the player has used the button.
	if (seconds < SALE_SECONDS_WARNING) {
		m_is_currency_premium_warning = true;
		UIHelper::play(m_tweens_currency_premium_sale_warning);
	} else if (!m_is_currency_premium_clicked &&
	           Main::CurrentTime() - m_time_currency_premium_pulsed > SALE_SECONDS_BETWEEN_PULSES) {
		m_time_currency_premium_pulsed = Main::CurrentTime();
		UIHelper::play(m_tweens_currency_premium_sale_pulse);
	}
}

void HUDTop::on_timer_complete(Label label)
{
	// Refreshing instead of just hiding checks the requirements again, so a sale that is available
	// at this moment gets its display and timer back.
	if (label == m_label_timer_currency_premium_sale) refresh_currency_premium_sale();
}

void HUDTop::refresh_profit_boost()
{
	// The two displays are independent: one tells that a boost can be had, the other that one is
	// running for the active lineage.
	set_active(m_display_profit_boost, ProfitBoostManager::IsAvailable());
	set_active(m_display_profit_boost_active,
	           ProfitBoostManager::is_active(LineageManager::ActiveLineageType()));
}

void HUDTop::refresh_lucky_event()
{
	const double coefficient = LuckyEventManager::get_coefficient(LuckyEventType::AnimalProfit);
	// A coefficient of 1 leaves profits unchanged, so the display needs more than that; 2 shows it
	// with "x2". The label is set even while the display is hidden.
	set_active(m_display_lucky_event, coefficient > 1);
	UIHelper::set_value(m_label_lucky_event, engine::format("x{0}", StringHelper::to_string(coefficient)));
}

void HUDTop::refresh_video_event()
{
	set_active(m_display_video_event, VideoEventManager::FeatureState() == FeatureState::Active);
}

void HUDTop::toggle_tournament_display(bool is_visible)
{
	// A running tournament is shown only while the player is in the lineage it belongs to.
	set_active(m_display_tournament,
	           is_visible && TournamentManager::FeatureState() == FeatureState::Active &&
	               TournamentManager::ActiveLineageType() == LineageManager::ActiveLineageType());
}

// ---- Life cycle

void HUDTop::on_show_start()
{
	UIBase::on_show_start();
	// These start hidden and appear when their refresh method finds a reason. The tournament
	// display is not in the list; the routine started by refresh() sets it.
	for (const Display& display :
	     {m_display_currency_premium_sale, m_display_lucky_event, m_display_profit_boost,
	      m_display_profit_boost_active, m_display_video_event})
		set_active(display, false);
	// Ties the soft counter to the currency of the active lineage. This happens only when the bar
	// is shown, so a change of lineage while it stays up does not pass through here.
	if (WidgetCurrency* const widget = get_widget(CurrencyType::Soft))
		widget->change_currency_type(LineageManager::ActiveCurrencySoft());
	update_precision();
}

void HUDTop::on_main_unpause_listener()
{
	// The sale or a boost may have run out during the pause, so everything is read again.
	UIBase::on_main_unpause_listener();
	refresh();
}

void HUDTop::add_listeners()
{
	UIBase::add_listeners();
	// Methods without parameters can serve several events, because they read the current state
	// instead of taking it from the event. The handlers for objectives, queue, modes and purchases
	// are in hud_top_widgets.cpp.
	listen<&HUDTop::refresh_currency_premium_sale>(CurrencyPremiumSale::on_currency_premium_sale_start_event);
	listen<&HUDTop::on_egg_objective_changed_listener>(EggManager::on_egg_objective_changed_event);
	listen<&HUDTop::on_habitat_objective_changed_listener>(
	    HabitatManager::on_habitat_objective_changed_event);
	listen<&HUDTop::on_queue_candy_changed_listener>(QueueManager::on_queue_candy_changed_event);
	listen<&HUDTop::on_queue_egg_changed_listener>(QueueManager::on_queue_egg_changed_event);
	listen<&HUDTop::on_product_candy_purchased_listener>(ProductCandy::on_product_candy_purchased_event);
	listen<&HUDTop::on_feed_mode_listener>(ScreenHabitat::on_screen_habitat_feed_mode_event);
	listen<&HUDTop::on_move_mode_listener>(ScreenHabitat::on_screen_habitat_move_mode_event);
	listen<&HUDTop::refresh_lucky_event>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&HUDTop::refresh_lucky_event>(LuckyEventManager::on_lucky_event_complete_event);
	listen<&HUDTop::refresh_lucky_event>(LuckyEventManager::on_lucky_event_paused_event);
	listen<&HUDTop::refresh_lucky_event>(LuckyEventManager::on_lucky_event_unpaused_event);
	// A popup can request counters, so both its arrival and its departure rerun the routine that
	// lifts them or puts them back.
	listen<&HUDTop::refresh>(PopupBase::on_popup_show_event);
	listen<&HUDTop::refresh>(PopupBase::on_popup_dismiss_event);
	// Screens that appear use their own listener, which marks tweens to be skipped before it
	// refreshes; screens that leave refresh directly.
	listen<&HUDTop::on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&HUDTop::refresh>(ScreenBase::on_screen_dismiss_event);
	listen<&HUDTop::refresh_profit_boost>(ProfitBoostManager::on_profit_boost_activated_event);
	listen<&HUDTop::refresh_profit_boost>(ProfitBoostManager::on_profit_boost_expired_event);
	listen<&HUDTop::set_profit_per_minute>(ProfitManager::on_profit_per_second_changed_event);
	listen<&HUDTop::refresh_video_event>(VideoEventManager::on_video_event_state_changed_event);
	listen<&HUDTop::on_press_listener>(engine::UITouch::on_press_event());
	listen<&HUDTop::on_number_format_change>(UIManager::on_number_format_changed_event);
}

} // namespace game

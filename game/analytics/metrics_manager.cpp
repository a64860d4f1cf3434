/*
 * Sends analytics events, and holds them back until the manager has been set up. setup()
 * subscribes the listeners, fills the currency key tables, raises the initialized flag and starts
 * two routines: one drains the queue of early events, the other counts down to a regular heartbeat
 * event. Purchase helpers collect their values in a MetricData and hand the finished event to
 * track_event(), which adds the session length, refreshes the global values and passes the event
 * to Metrics. The queue, the flag and the routine slots are static state shared by these steps.
 */
#include "game/analytics/metrics_manager.h"

#include "engine/values/format.h"
#include "framework/ads/adapters/tapjoy_adapter.h"
#include "framework/services/metrics/apps_flyer.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/session/network_state_manager.h"
#include "game/analytics/metric_data.h"
#include "game/analytics/metrics_vocabulary.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/save/saved.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/product_standard.h"
#include "game/shop/products/real_money/product_iap.h"
#include "game/text/number_texts.h"
#include "game/util/enum_helper.h"
#include "game/util/enum_list.h"

#include <utility>

namespace game {

using namespace MetricsVocabulary;
using hadrix::CoroutineHelper;
using hadrix::MetricEventData;
using hadrix::Metrics;
using StringHelper::to_metric;

MetricsManager::CurrencyKeys MetricsManager::DATA_KEY_CURRENCY_SOFT_PPS = {{CurrencyType::Soft, "PPS_SOFT"}};

static Saved<float> s_heartbeat_seconds_remaining{MetricsManager::SAVE_KEY_HEARTBEAT_SECONDS_REMAINING,
                                                  MetricsManager::HEARTBEAT_RATE,
                                                  {0, MetricsManager::HEARTBEAT_RATE}};

void MetricsManager::setup()
{
	add_listeners();
	setup_currency_keys();
	// The flag goes up before the queue routine starts: while it is down, track_event() would put
	// an event taken from the queue straight back at the end, and the queue would never empty.
	s_metrics_initialized = true;
	start_coroutine(queue_routine(), s_coroutine_queue);
	start_coroutine(heartbeat_routine(), s_coroutine_heartbeat);
}

void MetricsManager::add_listeners()
{
	// Dropping the old subscriptions first keeps a repeated setup() from subscribing the same
	// handlers twice, which would report one game event as two.
	remove_listeners();
	add_gameplay_listeners();
	add_purchase_listeners();
	add_interface_listeners();
	add_service_listeners();
}

void MetricsManager::setup_currency_keys()
{
	// The pairs hold references, so keys[type] below writes into the static maps themselves and
	// not into copies.
	const std::pair<CurrencyKeys&, const char*> tables[] = {
	    {DATA_KEY_CURRENCY_ACQUIRED, "Currency_Acquired_{0}"},
	    {DATA_KEY_CURRENCY_ACQUIRED_LEVEL, "Currency_AcquiredLevel_{0}"},
	    {DATA_KEY_CURRENCY_CURRENT, "Currency_Current_{0}"},
	    {DATA_KEY_CURRENCY_SPENT, "Currency_Spent_{0}"},
	    {DATA_KEY_CURRENCY_SPENT_LEVEL, "Currency_SpentLevel_{0}"},
	};
	for (const CurrencyType type : EnumList::all<CurrencyType>()) {
		const std::string& save_key = Statistics::get_save_key_currency_acquired(type);
		// A type without a save key for its acquired total gets no key in the five tables here;
		// the padding after the loop gives it NO_KEY instead.
		if (save_key.empty() || save_key == NO_KEY) continue;
		for (const auto& [keys, pattern] : tables) keys[type] = engine::format(pattern, type);
	}
	for (const auto& [keys, pattern] : tables) EnumHelper::pad_missing_enums(keys, std::string(NO_KEY));
	EnumHelper::pad_missing_enums(DATA_KEY_CURRENCY_SOFT_PPS, std::string(NO_KEY));
}

bool MetricsManager::is_active(engine::RoutineHandle routine)
{
	// A null handle is refused first, because it could otherwise equal a slot that holds no
	// routine.
	return routine && (routine == s_coroutine_queue || routine == s_coroutine_heartbeat);
}

// ---- Sending

void MetricsManager::track_event(MetricEventData event)
{
	// A queued event is stored as it came. Its session length and the global values are added when
	// it is sent, so they describe that later moment. Events tracked after setup() go out at once,
	// even ahead of older ones still waiting in the queue.
	if (!s_metrics_initialized) return s_event_queue.push_back(std::move(event));
	event.AdditionalData.set(DATA_KEY_CURRENT_SESSION_LENGTH, to_metric(Main::SecondsCurrentSession()));
	set_global_data();
	Metrics::track_event_normal(std::move(event));
}

void MetricsManager::set_global_data()
{
	const auto add = [](const char* key, auto number) {
		Metrics::add_global_event_data(key, to_metric(number));
	};
	add(GLOBAL_KEY_CURRENT_CURRENCY_PREMIUM, CurrencyManager::get_amount(CurrencyType::Premium));
	add(GLOBAL_KEY_CURRENT_CURRENCY_SOFT, CurrencyManager::get_amount(CurrencyType::Soft));
	add(GLOBAL_KEY_CURRENT_PLAYER_LEVEL, PlayerManager::Level());
	add(GLOBAL_KEY_CURRENT_XP, CurrencyManager::get_amount(CurrencyType::XP));
	add(GLOBAL_KEY_NUM_ANIMALS_ACQUIRED, AnimalManager::NumAnimals());
}

void MetricsManager::set_user_attributes()
{
	Metrics::set_user_attributes(
	    MetricData()
	        .set(ATTRIBUTE_KEY_CURRENCY_PREMIUM_CHEATER, CurrencyManager::IsCurrencyPremiumCheater())
	        .set_padded(ATTRIBUTE_KEY_CURRENT_PLAYER_LEVEL, PlayerManager::Level())
	        .set(ATTRIBUTE_KEY_HIGHEST_IAP_USD, ProductManager::HighestIAPUSD())
	        .set(ATTRIBUTE_KEY_TIME_CHEATER, Main::IsTimeCheater())
	        .set(ATTRIBUTE_KEY_TOTAL_IAP_USD, ProductManager::TotalIAPUSD())
	        .Map());
}

void MetricsManager::send_cpe_event(const std::string& event_id)
{
	// The three checks come before either call, so both services are told of an id or neither is.
	// An id unknown to the offerwall is therefore not sent to the attribution service either.
	if (event_id.empty() || !hadrix::NetworkStateManager::isConnected() ||
	    !hadrix::TapjoyAdapter::is_action_valid(event_id))
		return;
	hadrix::AppsFlyer::track_event(event_id);
	hadrix::TapjoyAdapter::action_complete(event_id);
}

engine::Routine MetricsManager::queue_routine()
{
	co_await CoroutineHelper::WAIT_FOR_SECONDS_01;
	while (!s_event_queue.empty()) {
		co_await CoroutineHelper::WAIT_FOR_SECONDS_01;
		// While the game is paused the event stays at the front and is tried again after the next
		// wait, so the order is kept.
		if (Main::IsPaused()) continue;
		MetricEventData event = std::move(s_event_queue.front());
		s_event_queue.pop_front();
		track_event(std::move(event));
	}
}

// ---- The heartbeat

float MetricsManager::HeartbeatSecondsRemaining() { return s_heartbeat_seconds_remaining; }
void MetricsManager::set_HeartbeatSecondsRemaining(float seconds) { s_heartbeat_seconds_remaining = seconds; }

static void track_heartbeat()
{
	MetricData data;
	data.set_padded(DATA_KEY_CURRENT_QUICK_BUY, CandyManager::QuickBuy())
	    .set_padded(DATA_KEY_NUM_CANDY_PURCHASE, Statistics::NumPurchaseCandy())
	    .append_sound_data();
	MetricsManager::track_event(
	    MetricEventData(DATA_KEY_HEARTBEAT, SUBTYPE_GAMEPLAY, SUBTYPE_PROGRESSION, data.Map()));
}

engine::Routine MetricsManager::heartbeat_routine()
{
	while (true) {
		co_await WAIT_FOR_HEARTBEAT;
		if (Main::IsPaused()) continue;
		// Time is counted in polls, and a poll that finds the game paused counts nothing. From
		// 600, nineteen polls leave 600 - 19 * 30 = 30; the twentieth gives 0, so the event is due
		// and the countdown returns to 600.
		const float remaining = HeartbeatSecondsRemaining() - HEARTBEAT_POLL_RATE;
		// The negated test also takes NaN as due, which puts the countdown back to 600 instead of
		// keeping NaN.
		const bool is_due = !(remaining > 0);
		set_HeartbeatSecondsRemaining(is_due ? HEARTBEAT_RATE : remaining);
		if (is_due) track_heartbeat();
	}
}

// ---- Purchases

void MetricsManager::track_product_purchased(const ProductStandard& product, const CurrencyDelta& price,
                                             PurchaseType purchase_type, const ValidationBehavior* source)
{
	MetricData data;
	track_product_purchased(data, product, price, purchase_type, source);
}

void MetricsManager::track_product_purchased(MetricData& data, const ProductStandard& product,
                                             const CurrencyDelta& price, PurchaseType purchase_type,
                                             const ValidationBehavior* source)
{
	// Returns before data is touched, so a caller that passes no source finds its data unchanged.
	if (!source) return;
	data.set(DATA_KEY_PRICE, price.Amount())
	    .set(DATA_KEY_PRODUCT_TYPE, product.ProductType())
	    .set(DATA_KEY_PURCHASE_TYPE, purchase_type)
	    .set(DATA_KEY_SOURCE, price.CurrencySource())
	    .set(DATA_KEY_UNIQUE_ID, product.UniqueID())
	    .append_currency_data(price.CurrencyType(), CurrencyStatisticType::Current)
	    .append_ui_data(source);
	const auto track_spent = [&](const CurrencyDelta& paid) {
		MetricEventData event(DATA_KEY_SPENT, SUBTYPE_CURRENCY, EnumHelper::get_string(paid.CurrencyType()),
		                      data.Map(), paid.Amount());
		// The value has to be read here, before the event is moved into track_event().
		data.set(DATA_KEY_VALUE, *event.ValueToString())
		    .set(DATA_KEY_CURRENT_SESSION_LENGTH, Main::SecondsCurrentSession());
		track_event(std::move(event));
	};
	// An empty receipt means one event for the price itself. With a price of 50 and a receipt of
	// 30 and 20, two events go out with the values 30 and 20, each under its own currency type,
	// while DATA_KEY_PRICE is 50 in both.
	if (product.CurrencyPremiumReceipt().empty()) return track_spent(price);
	for (const CurrencyDelta& paid : product.CurrencyPremiumReceipt()) track_spent(paid);
}

void MetricsManager::track_product_iap_purchased(const ProductIAP& product, const ValidationBehavior* source)
{
	track_product_iap_purchased({}, product, source);
}

// Takes data by value, so unlike in track_product_purchased() the keys added here do not reach the
// caller's object.
void MetricsManager::track_product_iap_purchased(MetricData data, const ProductIAP& product,
                                                 const ValidationBehavior* source)
{
	if (!source) return;
	data.set(DATA_KEY_PRICE_TIER_TARGET, ProductManager::PriceTierTarget())
	    .set(DATA_KEY_PRODUCT_TYPE, product.ProductTypeIAP())
	    .append_sale_data()
	    .append_ui_data(source);
	set_user_attributes();
	track_event(MetricEventData(DATA_KEY_EARNED, SUBTYPE_CURRENCY,
	                            EnumHelper::get_string(CurrencyType::PremiumIAP), data.Map(),
	                            product.get_amount()));
}

std::optional<engine::ValueMap> MetricsManager::get_product_data(const ValidationBehavior* source)
{
	if (!source) return std::nullopt;
	return MetricData().append_ui_data(source).Map();
}

} // namespace game

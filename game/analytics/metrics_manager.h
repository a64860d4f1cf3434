// Turns what happens in the game into analytics events.
#pragma once

#include "engine/values/value.h"
#include "framework/services/metrics/metric_event_data.h"
#include "game/base/manager_singleton.h"
#include "game/util/ptr.h"

#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace game {

class CurrencyDelta;
class MetricData;
class ProductIAP;
class ProductStandard;
class RewardDefinition;
enum class CurrencyType : int32_t;
enum class PurchaseType : int32_t;

// Features do not call it: it listens to their events (see metrics_manager_gameplay.cpp and its siblings). It
// is set up after every other manager, so its listeners see the state that theirs left, and it misses the
// game events that are raised during start-up.
class MetricsManager : public ManagerSingleton<MetricsManager> {
	COMPONENT(MetricsManager, ManagerSingleton<MetricsManager>)

	static constexpr float HEARTBEAT_RATE = 600;     // seconds of unpaused play between heartbeat events
	static constexpr float HEARTBEAT_POLL_RATE = 30; // seconds
	static constexpr engine::Wait WAIT_FOR_HEARTBEAT{engine::Wait::Update, HEARTBEAT_POLL_RATE};
	static constexpr const char* SAVE_KEY_HEARTBEAT_SECONDS_REMAINING =
	    "GameMetrics::HeartbeatSecondsRemaining";

	static void setup(); // may be called repeatedly
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }
	static bool is_active(engine::RoutineHandle routine); // whether it is the running queue or heartbeat

	// Adds the session length, refreshes the global values and sends the event. Events tracked before setup()
	// are queued, and sent afterwards at one a second.
	static void track_event(hadrix::MetricEventData event);
	static void set_global_data();
	static void set_user_attributes();
	// Reports to the attribution service and the offerwall. Does nothing while offline, or if the offerwall
	// has no action for the id.
	static void send_cpe_event(const std::string& event_id);

	static float HeartbeatSecondsRemaining();
	static void set_HeartbeatSecondsRemaining(float seconds);

	// ---- Purchases. `source` is the interface piece that started one; without it nothing is sent.
	// Sends one "Spent" event for each premium bucket that paid, or one for a price in another currency.
	static void track_product_purchased(const ProductStandard& product, const CurrencyDelta& price,
	                                    PurchaseType purchase_type, const ValidationBehavior* source);
	// The events begin with `data`, which afterwards holds all the keys of the last one.
	static void track_product_purchased(MetricData& data, const ProductStandard& product,
	                                    const CurrencyDelta& price, PurchaseType purchase_type,
	                                    const ValidationBehavior* source);
	static void track_product_iap_purchased(const ProductIAP& product, const ValidationBehavior* source);
	static void track_product_iap_purchased(MetricData data, const ProductIAP& product,
	                                        const ValidationBehavior* source);
	// Returns the extra data for the store's own purchase event, or nullopt for a null source.
	static std::optional<engine::ValueMap> get_product_data(const ValidationBehavior* source);

	// Returns the player's state for customer support, as lines of "key:value".
	static std::string get_game_info();

	// ---- The data keys of each currency, filled by setup()
	using CurrencyKeys = std::map<CurrencyType, std::string>;
	static constexpr const char* NO_KEY = "NULL";
	static inline CurrencyKeys DATA_KEY_CURRENCY_ACQUIRED;
	static inline CurrencyKeys DATA_KEY_CURRENCY_ACQUIRED_LEVEL;
	static inline CurrencyKeys DATA_KEY_CURRENCY_CURRENT;
	static inline CurrencyKeys DATA_KEY_CURRENCY_SPENT;
	static inline CurrencyKeys DATA_KEY_CURRENCY_SPENT_LEVEL;
	static CurrencyKeys DATA_KEY_CURRENCY_SOFT_PPS;

	// ---- Listeners that are not subscribed to any event
	static void on_daily_rewards_collected_listener(const std::vector<Ptr<RewardDefinition>>& definitions);
	static void on_unit_test_start_listener() { remove_listeners(); }

private:
	// The catalogue: which game event becomes which analytics event. Reports depend on the names, the keys
	// and the order of the keys.
	static void add_gameplay_listeners();
	static void add_purchase_listeners();
	static void add_interface_listeners();
	static void add_service_listeners();

	static void setup_currency_keys();
	static engine::Routine queue_routine();
	static engine::Routine heartbeat_routine();

	static inline std::deque<hadrix::MetricEventData> s_event_queue;
	static inline bool s_metrics_initialized = false;
	static inline engine::RoutineSlot s_coroutine_queue;
	static inline engine::RoutineSlot s_coroutine_heartbeat;
};

} // namespace game

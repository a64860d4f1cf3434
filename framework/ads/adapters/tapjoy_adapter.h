// The adapter of the offerwall network.
#pragma once

#include "engine/core/routine.h"
#include "framework/accounts/user_ids.h"
#include "framework/ads/ad_interfaces.h"
#include "framework/ads/ad_wrapper_base.h"
#include "framework/ads/adapters/heartbeat.h"
#include "framework/services/metrics/metric_event_data.h"

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform {
struct OfferPlacement;
}

namespace hadrix {

// Opens the wall once its content is ready. A heartbeat asks for the player's balance at the network, spends
// whatever it finds and grants that as a reward.
class TapjoyAdapter : public AdWrapperBase, public IOfferwall {
	RECORD(TapjoyAdapter, AdWrapperBase)
	using Text = const std::string&;
	static constexpr const char* ADAPTER_IDENTIFIER = "Tapjoy";
	// The first three keys are followed by "::" and the advertiser id.
	static constexpr const char* PENDING_SPEND_SAVE_KEY = "TapjoyAdapter::PendingSpend";
	static constexpr const char* LIFETIME_TAPJOY_POINTS_SAVE_KEY = "TapjoyAdapter::LifeTimeTapjoyPoints";
	static constexpr const char* LIFETIME_TAPJOY_POINTS_AWARDED_SAVE_KEY =
	    "TapjoyAdapter::LifeTimeTapjoyPointsAwarded";
	static constexpr const char* TAPJOY_QUEUED_PPE_EVENTS_SAVE_KEY = "TapjoyAdapter::QueuedPPEEvents";
	// In seconds.
	static constexpr double CONNECTION_TIMEOUT = 10;
	static constexpr double SPEND_POINT_TIMEOUT = 10;
	static constexpr double BALANCE_TIMEOUT = 10;
	static constexpr double CONTENT_READY_COOLDOWN = 1;
	static constexpr double CONTENT_READY_TIMEOUT = 20;

	std::string get_identity() const override { return ADAPTER_IDENTIFIER; }
	void initialize() override;
	void shutdown() override;

	void start() override;
	void show(Text placement_alias, Text placement_id) override;
	void cache(Text placement_alias, Text placement_id) override;
	bool has_cached(Text placement_id) override;

	static bool IsConnected();
	static bool HasOffers(); // false once the player has completed every offer on the wall
	static std::string SupportURL();
	static bool HasStarted() { return s_has_started; } // the balance heartbeat has been started
	static bool IsViewShowing() { return s_is_view_showing; }
	static void on_level_change(int32_t level);

	// Points for which a spend was sent and which have not been granted yet.
	int32_t LifeTimeTapjoyPoints() const { return m_lifetime_tapjoy_points; }
	void set_LifeTimeTapjoyPoints(int32_t points);
	int32_t LifeTimeTapjoyPointsAwarded() const { return m_lifetime_tapjoy_points_awarded; }
	void set_LifeTimeTapjoyPointsAwarded(int32_t points);
	// What this device has awarded to that advertiser id. It is on disk before the reward is raised, so a
	// game that lost a reward because it could not save can tell how much is missing.
	static int32_t get_points_awarded(Text advertiser_id);

	// Pay-per-engagement actions: things done in this game that are offers on the walls of other games. The
	// app ids map their keys to the network's ids. Actions are queued, across runs, until there is a
	// connection.
	static void setup_ppe_action_ids();
	static bool is_action_valid(Text action_key);
	static void action_complete(Text action_key);
	static void send_completed_actions();

	bool m_client_side_rewarding_enabled = true;
	std::vector<float> m_get_tap_points_heartbeat_seconds = DEFAULT_HEARTBEAT_SECONDS;
	UserIDType m_user_id_type = UserIDType::AdvertiserID; // INVALID gives the network no id

	FIELDS(m_client_side_rewarding_enabled, m_get_tap_points_heartbeat_seconds, m_user_id_type)

private:
	using Placement = std::shared_ptr<platform::OfferPlacement>;
	struct Spend {
		int32_t amount;
		double time_sent; // seconds since the program started
	};

	static double now(); // seconds since the program started

	// The connection, event details and metrics (tapjoy_adapter.cpp).
	static void connect();
	engine::Routine connect_to_tapjoy_routine();
	void on_connect_succeeded_listener();
	void on_connect_failed_listener();
	void on_user_id_changed_listener(UserIDType type);
	static engine::ValueMap details_of(Text placement_alias, Text placement_id);
	engine::ValueMap current_details() const;
	static void raise(const AdDetailsEvent& event, const engine::ValueMap& details);
	void refresh_additional_data(engine::ValueMap data = {});
	void track(const char* event_name, MetricEventValue value = {}) const;
	void track_placement(const char* event_name, Text placement_name) const;

	// The wall (tapjoy_adapter_wall.cpp).
	Placement get_placement(Text placement_id);
	void request_content(const Placement& placement);
	engine::Routine show_when_content_available_routine(Placement placement);
	void raise_with_action(const AdDetailsEvent& event, engine::ValueMap details, const char* action);
	void fail(engine::ValueMap details, const char* error_code,
	          const std::optional<std::string>& sdk_error = {});
	void on_content_ready_listener(const Placement& placement);
	void on_request_failed_listener(const Placement& placement, Text error);
	void on_view_opened_listener(const Placement& placement);
	void on_view_closed_listener(const Placement& placement);

	// The points (tapjoy_adapter_points.cpp).
	void stop_points();
	engine::Routine tap_points_heartbeat_routine();
	void request_balance();
	void load_lifetime_total();
	void on_advertiser_id_obtained_listener(Text advertiser_id);
	void on_balance_listener(Text currency, int32_t balance);
	void on_balance_failed_listener(Text error);
	void on_spent_listener(Text currency, int32_t balance);
	void on_spend_failed_listener(Text error);
	void on_earned_listener(Text currency, int32_t amount);
	int32_t get_spendable_points(int32_t balance);
	void set_pending_spend(std::optional<Spend> spend);
	void take_back_pending_spend();
	void grant_points(int32_t points);
	engine::ValueMap reward_details(int32_t points) const;

	bool m_connected_to_tapjoy_once = false;
	int32_t m_connection_failures = 0;
	std::string m_additional_data_string; // diagnostic JSON that every metric of this adapter carries

	bool m_waiting_on_content_to_show = false;
	std::map<std::string, double> m_request_start_times; // of the pending content requests, by placement name
	std::map<std::string, Placement> m_offerwall_placements;
	std::string m_current_placement_alias;
	std::string m_current_placement_id;

	bool m_start_called = false;
	std::optional<double> m_balance_requested; // when, until the answer; in seconds since the program started
	bool m_spending_points = false;            // a spend was sent since the heartbeat's last step
	std::optional<Spend> m_pending_spend;      // the spend that awaits its reply
	size_t m_heartbeat_index = 5;
	float m_heartbeat_elapsed = 0; // seconds of heartbeat waits since the wall was last requested
	int32_t m_lifetime_tapjoy_points = 0;
	int32_t m_lifetime_tapjoy_points_awarded = 0;
	std::string m_lifetime_tapjoy_points_save_key; // empty until the advertiser id is known
	std::string m_lifetime_tapjoy_points_awarded_save_key;
	std::string m_pending_spend_save_key;

	static inline std::optional<std::map<std::string, std::string>> s_action_ids;
	static inline bool s_has_started = false;
	static inline bool s_is_view_showing = false;
};

} // namespace hadrix

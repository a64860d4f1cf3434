// The single entry point for analytics events and user attributes.
#pragma once

#include "engine/core/function.h"
#include "engine/values/enum.h"
#include "framework/services/metrics/metric_event_data.h"

#include <memory>
#include <string>
#include <vector>

namespace hadrix {

class MetricsAdapterBase;

ENUM(MetricsLevel, None = 0, Debug = 10, Low = 20, Normal = 30, High = 40, Vital = 50)

//	Metrics::track_event(MetricEventData("Hadrix:Ads:Banner:Pressed"), MetricsLevel::Normal);
// Events are queued until all adapters have started, then numbered and sent to each adapter. Events below
// MetricsLevel(), which defaults to Normal, are dropped.
class Metrics {
public:
	static constexpr const char* ATTRIBUTE_KEY_PLATFORM = "platform";
	static constexpr const char* ATTRIBUTE_KEY_CURRENT_VERSION = "current_version";
	static constexpr const char* ATTRIBUTE_KEY_FIRST_RUN_VERSION = "first_run_version";
	static constexpr const char* ATTRIBUTE_KEY_AD_TRACKING = "ad_tracking_enabled";
	static constexpr const char* ATTRIBUTE_KEY_ENGINE_USER_ID = "engine_user_id";
	static constexpr const char* SAVE_KEY_FIRST_RUN_VERSION_ATTRIBUTE = "HX.Leanplum.FirstRunVersion";
	static constexpr const char* SAVE_KEY_SEQUENCE_ID_NUMBER = "Hadrix.Metrics.SequenceIDNumber";
	static constexpr const char* SAVE_KEY_APP_INSTALLED = "Hadrix.Metrics.AppInstalled";
	static constexpr const char* OFFLINE_DISABLED_PARAMETER_REPLACEMENT_VALUE = "ParameterOffline";
	static constexpr size_t MOST_WAITING_EVENTS = 1000; // queue limit; the oldest events are dropped

	// Starts the adapters. Later calls do nothing.
	static void initialize(const std::string& advertising_id, bool is_new_player, bool is_test_mode,
	                       engine::ValueMap attributes = {},
	                       const std::vector<MetricEventData>& disabled_events = {},
	                       const std::vector<std::string>& offline_parameters = {});
	static bool Initialized(); // all adapters have started
	// Calls the listener once when all adapters have started; immediately if they already have.
	static void add_OnInitializedEvent(std::function<void()> listener, engine::AnyRef owner = {});
	static void remove_OnInitializedEvent(engine::AnyRef owner);

	static void track_event(MetricEventData event, hadrix::MetricsLevel level, bool was_queued = false,
	                        bool force_ignore_blacklisted_parameters = false);
	static void track_event_debug(MetricEventData event, bool force_ignore_blacklisted_parameters = false);
	static void track_event_low(MetricEventData event, bool force_ignore_blacklisted_parameters = false);
	static void track_event_normal(MetricEventData event, bool force_ignore_blacklisted_parameters = false);
	static void track_event_high(MetricEventData event, bool force_ignore_blacklisted_parameters = false);
	static void track_event_vital(MetricEventData event, bool force_ignore_blacklisted_parameters = false);

	static void set_user_attributes(const engine::ValueMap& attributes);
	static void set_user_id(const std::string& user_id);
	static void advance_to_state(const std::string& state_name, const std::string& info,
	                             const engine::ValueMap& parameters);

	// Data that the adapters add to every event.
	static void add_global_event_data(const std::string& key, engine::Value value);
	static void remove_global_event_data(const std::string& key);
	static const engine::ValueMap& GlobalEventData();
	static const std::string& GlobalEventDataJsonString(); // empty if there is no global data

	static void disable_metric_event(const std::vector<MetricEventData>& events);
	// The values of these parameters are replaced by "ParameterOffline" while the device has a network but no
	// internet connection.
	static void disable_parameter_when_offline(const std::vector<std::string>& keys);
	static const std::vector<std::string>& OfflineParameterBlacklist();

	static hadrix::MetricsLevel MetricsLevel();
	static void set_MetricsLevel(hadrix::MetricsLevel level);
	static const std::vector<std::shared_ptr<MetricsAdapterBase>>& MetricsAdapters();
	static int32_t SequenceID(); // the next event number; persists across runs

	// Formats any value as indented, multi-line JSON.
	static std::string object_to_formatted_json_string(const engine::Value& value, const std::string& indent);

private:
	static void on_adapter_init_finished(const std::string& adapter_name);
	static void finish_initialization();
};

} // namespace hadrix

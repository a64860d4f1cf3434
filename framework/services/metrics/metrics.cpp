#include "framework/services/metrics/metrics.h"

#include "engine/content/templates.h"
#include "engine/system/preferences.h"
#include "engine/values/number_text.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/file_logger.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/services/metrics/metrics_adapter_config.h"
#include "framework/services/metrics/metrics_keys.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/session_manager.h"

#include <algorithm>
#include <deque>

namespace hadrix {

using engine::Preferences;

namespace {

constexpr const char* VERBOSE_EVENT_DATA = "HX.Metrics.verbose_event_data";
constexpr const char* FILE_LOG = "Hadrix.Metrics.FileLog";

struct WaitingEvent {
	MetricEventData event;
	MetricsLevel level;
};

struct State {
	bool is_starting = false, is_initialized = false;
	WaitingCallbacks<> on_initialized;
	MetricsLevel level = MetricsLevel::Normal;
	std::deque<WaitingEvent> uninitialized_events;
	std::vector<MetricEventData> disabled_metrics;
	std::vector<std::string> offline_parameters_blacklist;
	engine::ValueMap global_event_data;
	std::optional<std::string> global_event_data_json; // cache; nullopt when stale
	std::optional<int32_t> sequence_id;
};
State& state()
{
	static State& s_state = *new State;
	return s_state;
}

template<class T> void add_each_once(std::vector<T>& to, const std::vector<T>& items)
{
	for (const T& item : items)
		if (std::ranges::find(to, item) == to.end()) to.push_back(item);
}

float first_run_version(float current_version)
{
	if (!Preferences::has(Metrics::SAVE_KEY_FIRST_RUN_VERSION_ATTRIBUTE)) {
		Preferences::set_float(Metrics::SAVE_KEY_FIRST_RUN_VERSION_ATTRIBUTE, current_version);
		Preferences::flush();
	}
	return Preferences::get_float(Metrics::SAVE_KEY_FIRST_RUN_VERSION_ATTRIBUTE);
}

void add_core_attributes(engine::ValueMap& attributes)
{
	const AppInfo* const app = AppInfo::Instance();
	const float version = app ? app->Version() : 0;
	attributes.set(Metrics::ATTRIBUTE_KEY_FIRST_RUN_VERSION, first_run_version(version));
	attributes.set(Metrics::ATTRIBUTE_KEY_CURRENT_VERSION, version);
	attributes.set(Metrics::ATTRIBUTE_KEY_PLATFORM, "GooglePlay"); // the store of Android devices
	attributes.set(Metrics::ATTRIBUTE_KEY_AD_TRACKING, UserIDs::IsAdTrackingEnabled());
	attributes.set(Metrics::ATTRIBUTE_KEY_ENGINE_USER_ID, UserIDs::EngineUserID());
	for (const auto& [name, id] : UserIDs::get_all_device_ids()) attributes.set(name, id);
}

// Offline means that the device has a network but no internet connection.
bool is_offline()
{
	return !NetworkStateManager::isConnected() &&
	       DeviceUtilities::get_current_network_type() != DeviceUtilities::NetworkType::Invalid;
}

void hide_offline_parameters(MetricEventData& event)
{
	if (state().offline_parameters_blacklist.empty() || !is_offline()) return;
	for (const std::string& key : state().offline_parameters_blacklist)
		if (engine::Value* const value = event.AdditionalData.find(key))
			*value = Metrics::OFFLINE_DISABLED_PARAMETER_REPLACEMENT_VALUE;
}

bool is_wanted(const MetricEventData& event, MetricsLevel level)
{
	const State& s = state();
	return !event.EventName.empty() && level != MetricsLevel::None && s.level != MetricsLevel::None &&
	       level >= s.level && std::ranges::find(s.disabled_metrics, event) == s.disabled_metrics.end();
}

} // namespace

void Metrics::initialize(const std::string& advertising_id, bool is_new_player, bool is_test_mode,
                         engine::ValueMap attributes, const std::vector<MetricEventData>& disabled_events,
                         const std::vector<std::string>& offline_parameters)
{
	if (std::exchange(state().is_starting, true)) return;
	DebugManager::set_per_system_logging_level(VERBOSE_EVENT_DATA, LogLevel::LogNone);
	disable_metric_event(disabled_events);
	disable_parameter_when_offline(offline_parameters);
	add_core_attributes(attributes);
	if (MetricsAdapters().empty()) return finish_initialization();
	for (const auto& adapter : MetricsAdapters()) {
		adapter->OnInitFinishedEvent.add<&Metrics::on_adapter_init_finished>();
		adapter->init(advertising_id, is_new_player, attributes, is_test_mode);
	}
}

bool Metrics::Initialized() { return state().is_initialized; }

void Metrics::on_adapter_init_finished(const std::string&)
{
	if (!Initialized() && std::ranges::all_of(MetricsAdapters(), &MetricsAdapterBase::IsInitialized))
		finish_initialization();
}

void Metrics::finish_initialization()
{
	state().is_initialized = true;
	if (!Preferences::has(SAVE_KEY_APP_INSTALLED)) {
		Preferences::set_int(SAVE_KEY_APP_INSTALLED, 1);
		Preferences::flush();
		track_event_normal(MetricEventData(MetricsKeys::EVENT_APP_ADDED));
	}
	state().on_initialized();
	for (WaitingEvent& waiting : std::exchange(state().uninitialized_events, {}))
		track_event(std::move(waiting.event), waiting.level, /*was_queued=*/true,
		            /*force_ignore_blacklisted_parameters=*/true);
}

void Metrics::add_OnInitializedEvent(std::function<void()> listener, engine::AnyRef owner)
{
	if (Initialized()) return listener();
	state().on_initialized.add(std::move(listener), owner);
}

void Metrics::remove_OnInitializedEvent(engine::AnyRef owner) { state().on_initialized.remove(owner); }

void Metrics::track_event(MetricEventData event, hadrix::MetricsLevel level, bool was_queued,
                          bool force_ignore_blacklisted_parameters)
{
	if (!Initialized()) {
		auto& waiting = state().uninitialized_events;
		if (waiting.size() == MOST_WAITING_EVENTS) waiting.pop_front();
		waiting.push_back({std::move(event), level});
		return;
	}
	if (!is_wanted(event, level)) return;
	if (!force_ignore_blacklisted_parameters) hide_offline_parameters(event);
	event.AdditionalData.set(MetricsKeys::PARAM_TIME_IN_APP,
	                         engine::number_text(SessionManager::TotalSecondsInGame()));
	event.AdditionalData.set(MetricsKeys::PARAM_SEQUENCE_ID, engine::number_text(SequenceID()));
	if (QAToolkit::Instance().IsAvailable()) FileLogger::log(event.ToString(), FILE_LOG);
	for (const auto& adapter : MetricsAdapters())
		if (!was_queued || adapter->AcceptsQueuedEvents()) adapter->track_event(event);
}

void Metrics::track_event_debug(MetricEventData event, bool force_ignore_blacklisted_parameters)
{
	track_event(std::move(event), hadrix::MetricsLevel::Debug, /*was_queued=*/false,
	            force_ignore_blacklisted_parameters);
}
void Metrics::track_event_low(MetricEventData event, bool force_ignore_blacklisted_parameters)
{
	track_event(std::move(event), hadrix::MetricsLevel::Low, /*was_queued=*/false,
	            force_ignore_blacklisted_parameters);
}
void Metrics::track_event_normal(MetricEventData event, bool force_ignore_blacklisted_parameters)
{
	track_event(std::move(event), hadrix::MetricsLevel::Normal, /*was_queued=*/false,
	            force_ignore_blacklisted_parameters);
}
void Metrics::track_event_high(MetricEventData event, bool force_ignore_blacklisted_parameters)
{
	track_event(std::move(event), hadrix::MetricsLevel::High, /*was_queued=*/false,
	            force_ignore_blacklisted_parameters);
}
void Metrics::track_event_vital(MetricEventData event, bool force_ignore_blacklisted_parameters)
{
	track_event(std::move(event), hadrix::MetricsLevel::Vital, /*was_queued=*/false,
	            force_ignore_blacklisted_parameters);
}

void Metrics::set_user_attributes(const engine::ValueMap& attributes)
{
	for (const auto& adapter : MetricsAdapters()) adapter->set_user_attribute(attributes);
}
void Metrics::set_user_id(const std::string& user_id)
{
	for (const auto& adapter : MetricsAdapters()) adapter->set_user_id(user_id);
}
void Metrics::advance_to_state(const std::string& state_name, const std::string& info,
                               const engine::ValueMap& parameters)
{
	for (const auto& adapter : MetricsAdapters()) adapter->advance_to_state(state_name, info, parameters);
}

void Metrics::add_global_event_data(const std::string& key, engine::Value value)
{
	if (std::ranges::find(MetricsKeys::RESERVED_KEYS, key) != std::end(MetricsKeys::RESERVED_KEYS)) return;
	state().global_event_data.set(key, std::move(value));
	state().global_event_data_json.reset();
}
void Metrics::remove_global_event_data(const std::string& key)
{
	if (state().global_event_data.erase(key)) state().global_event_data_json.reset();
}
const engine::ValueMap& Metrics::GlobalEventData() { return state().global_event_data; }
const std::string& Metrics::GlobalEventDataJsonString()
{
	auto& json = state().global_event_data_json;
	if (!json)
		json = GlobalEventData().empty() ? "" : JSONUtility::encode_json(GlobalEventData()).value_or("");
	return *json;
}

void Metrics::disable_metric_event(const std::vector<MetricEventData>& events)
{
	add_each_once(state().disabled_metrics, events);
}
void Metrics::disable_parameter_when_offline(const std::vector<std::string>& keys)
{
	add_each_once(state().offline_parameters_blacklist, keys);
}
const std::vector<std::string>& Metrics::OfflineParameterBlacklist()
{
	return state().offline_parameters_blacklist;
}

MetricsLevel Metrics::MetricsLevel() { return state().level; }
void Metrics::set_MetricsLevel(hadrix::MetricsLevel level) { state().level = level; }

const std::vector<std::shared_ptr<MetricsAdapterBase>>& Metrics::MetricsAdapters()
{
	static const auto s_config = engine::load_record<MetricsAdapterConfig>(MetricsAdapterConfig::PATH);
	static const std::vector<std::shared_ptr<MetricsAdapterBase>> s_none;
	return s_config ? s_config->m_metrics_adapters : s_none;
}

int32_t Metrics::SequenceID()
{
	std::optional<int32_t>& id = state().sequence_id;
	id = id.value_or(Preferences::get_int(SAVE_KEY_SEQUENCE_ID_NUMBER)) + 1;
	Preferences::set_int(SAVE_KEY_SEQUENCE_ID_NUMBER, *id);
	return *id;
}

std::string Metrics::object_to_formatted_json_string(const engine::Value& value, const std::string& indent)
{
	const std::string deeper = indent + "  ";
	std::string text;
	const auto add = [&](const std::string& name, const engine::Value& element) {
		text +=
		    (text.empty() ? "" : ",\n") + deeper + name + object_to_formatted_json_string(element, deeper);
	};
	if (const auto* list = value.get_if<engine::ValueList>()) {
		for (const engine::Value& element : *list) add("", element);
		return "[\n" + text + "\n" + indent + "]";
	}
	if (const auto* map = value.get_if<engine::ValueMap>()) {
		for (const auto& [key, element] : *map) add("\"" + key + "\": ", element);
		return "{\n" + text + "\n" + indent + "}";
	}
	if (value.kind() == engine::Value::Text) return "\"" + value.text() + "\"";
	if (const bool* truth = value.get_if<bool>()) return *truth ? "true" : "false";
	return value.is_nothing() ? "null" : value.text();
}

} // namespace hadrix

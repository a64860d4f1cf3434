/*
 * Connects the program to the platform plugin. Calls go out through plugin(), with maps first
 * reduced to the value kinds that the service accepts. News comes back through two callback
 * objects that set atomic flags for other code to poll. Remote values arrive as JSON text, which
 * get_current_variable_values() decodes into a map.
 */
#include "framework/services/variables/qv_leanplum.h"

#include "engine/core/log.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "platform/leanplum/qv_leanplum_android.h"

namespace hadrix {

namespace {

// Runs on a service thread, so it touches nothing but an atomic flag.
struct OnSystemInitialized final : platform::QVLeanplumAndroidCallback {
	void on_system_initialized_event() override { QVLeanplum::IsInitialized = true; }
};
struct OnVariablesUpdated final : platform::QVLeanplumABTestAndroidCallback {
	void on_variables_updated_event() override { QVLeanplum::HasNewVariableValues = true; }
};

platform::QVLeanplumAndroid& plugin() { return platform::QVLeanplumAndroid::instance(); }

// Kinds that are not listed reach the default and are dropped by plugin_map(), so a kind added to
// engine::Value is not sent until it is listed here.
bool is_taken(const engine::Value& value)
{
	switch (value.kind()) {
	case engine::Value::Text:
	case engine::Value::Int32:
	case engine::Value::Double:
	case engine::Value::Float:
	case engine::Value::Bool: return true;
	default: return false;
	}
}

// Drops entries with an empty key or a value that the service does not accept.
engine::ValueMap plugin_map(const engine::ValueMap& map)
{
	engine::ValueMap taken;
	for (const auto& [key, value] : map)
		if (!key.empty() && is_taken(value)) taken.set(key, value);
	return taken;
}
// An absent map stays absent, while a present one stays present even if filtering empties it.
QVLeanplum::Parameters plugin_map(const QVLeanplum::Parameters& map)
{
	return map ? QVLeanplum::Parameters(plugin_map(*map)) : std::nullopt;
}

} // namespace

void QVLeanplum::init(const std::string& app_id, const std::string& production_type_key,
                      bool is_development_build, const std::string& app_version, const std::string& device_id,
                      const std::string& user_id, const engine::ValueMap& attributes)
{
	if (app_id.empty() || production_type_key.empty() || app_version.empty() || device_id.empty())
		return engine::log_error(
		    "QVLeanplum: init: An app id, a key, a version or a device id is missing: there "
		    "will be no metrics and no remote values.");
	plugin().init(app_id, production_type_key, is_development_build, app_version, device_id, user_id,
	              plugin_map(attributes), std::make_shared<OnSystemInitialized>());
}

void QVLeanplum::set_user_id(const std::string& user_id) { plugin().set_user_id(user_id); }
void QVLeanplum::set_user_attributes(const engine::ValueMap& attributes)
{
	if (!attributes.empty()) plugin().set_user_attributes(plugin_map(attributes));
}
void QVLeanplum::advance_to_state(const std::string& state_name, const std::string& state_info,
                                  const Parameters& parameters)
{
	plugin().advance_to_state(state_name, state_info, plugin_map(parameters));
}
void QVLeanplum::set_pause_state(bool is_paused) { plugin().set_pause_state(is_paused); }

void QVLeanplum::init_variables(const engine::ValueMap& defaults)
{
	// Registers the callback that sets HasNewVariableValues when an update arrives.
	plugin().init_variables(plugin_map(defaults), std::make_shared<OnVariablesUpdated>());
}
void QVLeanplum::set_variable_download_network_timeout(int32_t start_seconds, int32_t download_seconds)
{
	plugin().set_variable_download_network_timeout(start_seconds, download_seconds);
}
void QVLeanplum::request_new_values_from_server() { plugin().request_new_values_from_server(); }

engine::ValueMap QVLeanplum::get_current_variable_values()
{
	HasNewVariableValues = false; // cleared first, so that values arriving meanwhile set it again
	const std::string json = plugin().get_current_variable_values();
	const std::optional<engine::ValueMap> values = MiniJsonExtensions::dictionary_from_json(json);
	// Empty text counts as no values and is not an error. Other text can fail in two ways: [1,2]
	// is valid JSON but not an object, so just the first sentence is logged, while broken JSON
	// also gets the snippet near the mistake.
	if (!values && !json.empty()) {
		// Both JSONUtility calls describe the latest decode, so no other decode may come between
		// that one and these.
		const bool is_json = JSONUtility::LastDecodeSuccessful();
		engine::log_error("The remote values are ignored: they are not a JSON object" +
		                  (is_json ? "" : ". The mistake is near: " + JSONUtility::get_last_error_snippet()));
	}
	// A failed decode also gives an empty map, so callers can tell it from a lack of values only
	// by the log.
	return values.value_or(engine::ValueMap{});
}

void QVLeanplum::track_event(const std::string& event_name, double value, const engine::ValueMap& parameters)
{
	plugin().track_event(event_name, value, plugin_map(parameters));
}

} // namespace hadrix

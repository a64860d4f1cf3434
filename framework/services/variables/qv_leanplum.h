// Wrapper around the plugin of the analytics and remote values service.
#pragma once

#include "engine/values/value.h"

#include <atomic>
#include <optional>
#include <string>

namespace hadrix {

class QVLeanplum {
public:
	using Parameters = std::optional<engine::ValueMap>;

	// Both flags are set on a service thread; callers poll them.
	static inline std::atomic<bool> IsInitialized = false;
	static inline std::atomic<bool> HasNewVariableValues = false; // cleared when the values are read

	// If any string other than user_id is empty, this reports the problem and the service does not start.
	static void init(const std::string& app_id, const std::string& production_type_key,
	                 bool is_development_build, const std::string& app_version, const std::string& device_id,
	                 const std::string& user_id, const engine::ValueMap& attributes);
	static void set_user_id(const std::string& user_id);
	static void set_user_attributes(const engine::ValueMap& attributes); // an empty map is not sent
	static void advance_to_state(const std::string& state_name, const std::string& state_info,
	                             const Parameters& parameters);
	static void set_pause_state(bool is_paused);
	static void init_variables(const engine::ValueMap& defaults);
	static void set_variable_download_network_timeout(int32_t start_seconds, int32_t download_seconds);
	static void request_new_values_from_server();
	static engine::ValueMap get_current_variable_values();
	static void track_event(const std::string& event_name, double value, const engine::ValueMap& parameters);
};

} // namespace hadrix

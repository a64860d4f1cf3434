// Plugin interface of the analytics and remote values service.
#pragma once

#include "engine/values/value.h"
#include "platform/plugin.h"

#include <optional>
#include <string>

namespace platform {

// Both callback interfaces are called on a service thread.
class QVLeanplumAndroidCallback {
public:
	virtual ~QVLeanplumAndroidCallback() = default;
	virtual void on_system_initialized_event() = 0;
};
class QVLeanplumABTestAndroidCallback {
public:
	virtual ~QVLeanplumABTestAndroidCallback() = default;
	virtual void on_variables_updated_event() = 0;
};

class QVLeanplumAndroid : public Plugin<QVLeanplumAndroid> {
public:
	using Parameters = std::optional<engine::ValueMap>;
	static std::unique_ptr<QVLeanplumAndroid> make_desktop();

	virtual void init(const std::string& app_id, const std::string& production_type_key,
	                  bool is_development_build, const std::string& app_version, const std::string& device_id,
	                  const std::string& user_id, const Parameters& attributes,
	                  std::shared_ptr<QVLeanplumAndroidCallback> callback) = 0;
	virtual void set_user_id(const std::string& user_id) = 0;
	virtual void set_user_attributes(const engine::ValueMap& attributes) = 0;
	virtual void advance_to_state(const std::string& state_name, const std::string& state_info,
	                              const Parameters& parameters) = 0;
	virtual void set_pause_state(bool is_paused) = 0;
	virtual void init_variables(const engine::ValueMap& defaults,
	                            std::shared_ptr<QVLeanplumABTestAndroidCallback> callback) = 0;
	virtual void set_variable_download_network_timeout(int32_t start_timeout, int32_t download_timeout) = 0;
	virtual void request_new_values_from_server() = 0;
	virtual std::string get_current_variable_values() = 0; // the text of a JSON object, by remote key
	virtual void track_event(const std::string& event_name, double value,
	                         const engine::ValueMap& parameters) = 0;
};

} // namespace platform

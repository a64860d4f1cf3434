#include "engine/content/resources.h"
#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/system/job_queue.h"
#include "platform/event_file.h"
#include "platform/leanplum/festival_rotation.h"
#include "platform/leanplum/qv_leanplum_android.h"
#include "platform/recorder.h"

namespace platform {

namespace {

constexpr const char* PLUGIN = "QVLeanplumAndroid";
constexpr const char* VALUES_FILE = "remote_values.json";

engine::Value value(const QVLeanplumAndroid::Parameters& parameters)
{
	return parameters ? engine::Value(*parameters) : engine::Value();
}

std::string with_festivals(std::string values)
{
	const auto rotation = FestivalRotation::IsServed ? FestivalRotation::load() : std::nullopt;
	return rotation ? rotation->add_to(std::move(values), engine::Date::utc_now()) : values;
}

// Writes events to a file and reads remote values from a file.
class DesktopLeanplum final : public QVLeanplumAndroid {
public:
	void init(const std::string& app_id, const std::string& production_type_key, bool is_development_build,
	          const std::string& app_version, const std::string& device_id, const std::string& user_id,
	          const Parameters& attributes, std::shared_ptr<QVLeanplumAndroidCallback> callback) override
	{
		record(PLUGIN, "init",
		       {app_id, production_type_key, is_development_build, app_version, device_id, user_id,
		        value(attributes)});
		m_is_started = true;
		report(std::move(callback));
	}
	void set_user_id(const std::string& user_id) override { take("set_user_id", {user_id}); }
	void set_user_attributes(const engine::ValueMap& attributes) override
	{
		take("set_user_attributes", {attributes});
	}
	void advance_to_state(const std::string& state_name, const std::string& state_info,
	                      const Parameters& parameters) override
	{
		take("advance_to_state", {state_name, state_info, value(parameters)});
	}
	void set_pause_state(bool is_paused) override { take("set_pause_state", {is_paused}); }
	void init_variables(const engine::ValueMap& defaults,
	                    std::shared_ptr<QVLeanplumABTestAndroidCallback> callback) override
	{
		record(PLUGIN, "init_variables", {defaults});
		m_on_variables = std::move(callback);
		if (m_is_started) report(nullptr);
	}
	void set_variable_download_network_timeout(int32_t start_timeout, int32_t download_timeout) override
	{
		record(PLUGIN, "set_variable_download_network_timeout", {start_timeout, download_timeout});
	}
	void request_new_values_from_server() override
	{
		record(PLUGIN, "request_new_values_from_server");
		if (m_is_started) report(nullptr);
	}
	std::string get_current_variable_values() override
	{
		record(PLUGIN, "get_current_variable_values");
		if (auto values = engine::load_text(VALUES_FILE)) return with_festivals(*std::move(values));
		engine::log_error(std::string("There is no file ") + VALUES_FILE + ": most features stay off.");
		return "{}";
	}
	void track_event(const std::string& event_name, double value, const engine::ValueMap& parameters) override
	{
		take("track_event", {event_name, value, parameters});
	}

private:
	static void take(const char* method, engine::ValueList arguments)
	{
		write_event("Leanplum", method, arguments);
		record(PLUGIN, method, std::move(arguments));
	}
	// Calls back on a service thread, or on this one if no other can be started: first that the service has
	// started, then that values are available.
	void report(std::shared_ptr<QVLeanplumAndroidCallback> on_started)
	{
		engine::JobQueue& queue = engine::JobQueue::of<DesktopLeanplum>();
		queue.add([on_started = std::move(on_started), on_variables = m_on_variables] {
			if (on_started) on_started->on_system_initialized_event();
			if (on_variables) on_variables->on_variables_updated_event();
		});
		if (engine::is_lockstep()) queue.finish();
	}

	bool m_is_started = false;
	std::shared_ptr<QVLeanplumABTestAndroidCallback> m_on_variables;
};

} // namespace

std::unique_ptr<QVLeanplumAndroid> QVLeanplumAndroid::make_desktop()
{
	return std::make_unique<DesktopLeanplum>();
}

} // namespace platform

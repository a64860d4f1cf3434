#include "framework/device/crash_detection_manager.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/system/files.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/metrics/metrics_keys.h"

#include <optional>
#include <tuple>

namespace hadrix {

void CrashDetectionManager::initialize()
{
	if (!s_marker_path.empty()) return;
	s_marker_path = DeviceUtilities::get_internal_storage_path() + "/" + MARKER_FILE_NAME;
	const std::optional<std::string> unsafe_actions = engine::read_file(s_marker_path);
	s_did_last_session_crash = unsafe_actions.has_value();

	engine::Loop& loop = engine::Loop::current();
	on_pause_listener(loop.is_paused());
	loop.on_pause_event.add<&on_pause_listener>(); // quitting pauses first

	if (!s_did_last_session_crash) return;
	if (!unsafe_actions->empty())
		engine::log_warning("Potentially unsafe actions before the last crash:\n" + *unsafe_actions);
	Metrics::track_event_normal(MetricEventData(MetricsKeysCrashDetection::EVENT_PROBLEM_DETECTED));
}

void CrashDetectionManager::on_pause_listener(bool is_paused)
{
	if (is_paused)
		engine::delete_recursively(s_marker_path);
	else if (!engine::replace_file(s_marker_path, ""))
		engine::log_warning("The crash marker could not be written: " + s_marker_path);
}

void CrashDetectionManager::log_potentially_unsafe_action(const std::string& system_name,
                                                          const std::string& text)
{
	if (engine::file_exists(s_marker_path))
		std::ignore = engine::append_to_file(s_marker_path, system_name + ": " + text + "\n");
}

} // namespace hadrix

// The device's own log.
#pragma once

#include "platform/plugin.h"

#include <cstdint>
#include <string>
#include <vector>

namespace platform {

class QVNativeLoggerAndroidCallback {
public:
	virtual ~QVNativeLoggerAndroidCallback() = default;
	// Reports a usage error of the logger as a JSON object. May be called on any thread.
	virtual void native_logic_error_log_callback(const std::string& native_log_json) = 0;
};

// Levels are 0 none, 1 verbose, 2 debug, 3 warning, 4 error.
class NativeLogger : public Plugin<NativeLogger> {
public:
	static std::unique_ptr<NativeLogger> make_desktop();

	virtual void initialize(std::shared_ptr<QVNativeLoggerAndroidCallback> callback) = 0;
	virtual void set_log_level(int32_t level) = 0;
	virtual void log_msg_from_game(int32_t level, const std::string& system, const std::string& message) = 0;
	virtual void log_raw(int32_t level, const std::string& message, const std::string& tag) = 0;
	// log_levels holds one decimal level per system id. An id may begin or end with the wildcard "*".
	virtual void update_system_statuses(const std::vector<std::string>& system_ids,
	                                    const std::vector<std::string>& log_levels) = 0;
	virtual void fatal_assert(const std::string& message) = 0;
};

} // namespace platform

// The way to the device's own log, and back.
#pragma once

#include "engine/core/function.h"
#include "engine/core/routine.h"
#include "framework/runtime/log_level.h"

#include <map>
#include <string>

namespace hadrix {

class LoggerUtilities {
public:
	static constexpr const char* MAILBOX_NAME = "NativeLoggerCallbackMailbox";

	static void initialize(); // makes the mailbox: from then on the callbacks below run
	// From any thread; runs on the main thread, in order, once a frame.
	static void add_pending_callback(std::function<void()> callback);

	static void set_log_level(LogLevel level);
	static void log_msg(LogLevel level, const std::string& system, const std::string& message);
	static void log_raw(const std::string& message, const std::string& tag, LogLevel level);
	static void update_system_statuses(const std::map<std::string, LogLevel>& systems);
	static void fatal_assert(const std::string& message);
	static void(assert)(bool test_value, const std::string& error_message = {});

private:
	static engine::Routine relay_on_main_thread();
};

} // namespace hadrix

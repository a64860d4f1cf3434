#include "engine/system/job_queue.h"
#include "platform/native_logger/native_logger.h"
#include "platform/recorder.h"

#include <cstdio>

namespace platform {

namespace {

constexpr const char* PLUGIN = "NativeLogger";
constexpr int32_t ERROR = 4;

engine::ValueList values(const std::vector<std::string>& texts) { return {texts.begin(), texts.end()}; }

// Writes to standard error. What comes here has passed the game's own filters; errors are always written.
class DesktopNativeLogger final : public NativeLogger {
public:
	void initialize(std::shared_ptr<QVNativeLoggerAndroidCallback> callback) override
	{
		record(PLUGIN, "initialize");
		m_callback = std::move(callback);
	}
	void set_log_level(int32_t level) override
	{
		record(PLUGIN, "set_log_level", {level});
		m_level = level;
	}
	void log_msg_from_game(int32_t level, const std::string& system, const std::string& message) override
	{
		record(PLUGIN, "log_msg_from_game", {level, system, message});
		write(level, system + ": " + message);
	}
	void log_raw(int32_t level, const std::string& message, const std::string& tag) override
	{
		record(PLUGIN, "log_raw", {level, message, tag});
		write(level, message);
	}
	void update_system_statuses(const std::vector<std::string>& system_ids,
	                            const std::vector<std::string>& log_levels) override
	{
		record(PLUGIN, "update_system_statuses", {values(system_ids), values(log_levels)});
	}
	void fatal_assert(const std::string& message) override
	{
		record(PLUGIN, "fatal_assert", {message});
		write(ERROR, "fatal assertion: " + message);
	}

private:
	void write(int32_t level, const std::string& line)
	{
		static constexpr const char* NAMES[] = {"verbose", "debug", "warning", "error"};
		if (level < 1 || level > ERROR) return report_unknown_level(level);
		if (level == ERROR || (m_level != 0 && level >= m_level))
			std::fprintf(stderr, "[%s] %s\n", NAMES[level - 1], line.c_str());
	}
	void report_unknown_level(int32_t level)
	{
		if (!m_callback) return;
		engine::JobQueue::of<DesktopNativeLogger>().add([callback = m_callback, level] {
			callback->native_logic_error_log_callback("{\"QV_ERROR_MESSAGE\":\"A line of the unknown level " +
			                                          std::to_string(level) +
			                                          " was not written.\", \"QV_LOG_LEVEL\":4, "
			                                          "\"QV_SYSTEM_IDENTIFIER\":\"NativeLogger\"}");
		});
	}

	int32_t m_level = 0;
	std::shared_ptr<QVNativeLoggerAndroidCallback> m_callback;
};

} // namespace

std::unique_ptr<NativeLogger> NativeLogger::make_desktop() { return std::make_unique<DesktopNativeLogger>(); }

} // namespace platform

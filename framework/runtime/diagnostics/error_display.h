// Writes errors to a log file and, for developers, shows them on screen.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/core/log.h"
#include "engine/core/routine.h"
#include "framework/runtime/collections/circular_buffer.h"
#include "framework/runtime/diagnostics/log_level.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/runtime/lifecycle/singleton.h"

#include <exception>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

class ErrorDisplayDrawer;

struct ErrorDisplayMessage {
	engine::LogKind LogType = engine::LogKind::Message;
	std::string Text;
	bool IsDevLog = false; // from the engine's log
	bool IsWhitelisted = false;
	int32_t Count = 1;
	std::string Time;

	std::string full_text() const; // the text with its log type
};

// Collects reports from the engine log, the framework log and the UI, and writes them to a file. Debug builds
// also list them on screen; dismissed messages move to a history of HISTORY_CAPACITY entries.
class ErrorDisplay : public Singleton<ErrorDisplay>, public engine::Living {
public:
	using Message = ErrorDisplayMessage;
	using Kind = engine::LogKind;
	static constexpr const char* SYSTEM_IDENTIFIER = "Hadrix.ErrorDisplay";
	static constexpr const char* LOG_FILE_NAME = "Hadrix.ErrorDisplay";
	static constexpr const char* NULL_MESSAGE = "NULL_MESSAGE";
	static constexpr const char* DISMISSABLE_DELAY_ERROR_ROUTINE_NAME = "ErrorDisplayErrorDismissable";
	static constexpr const char* DISMISSABLE_DELAY_WARNING_ROUTINE_NAME = "ErrorDisplayWarningDismissable";
	static constexpr int32_t HISTORY_CAPACITY = 200;

	// Later calls do nothing. The predicate returns true for messages that the application considers
	// harmless.
	void initialize(std::function<bool(const std::string&)> is_whitelisted_function);

	// Logs a caught exception and its nested causes. Returns false if the pointer is null.
	//	ErrorDisplay::Instance().log_exception(std::current_exception());
	bool log_exception(const std::exception_ptr& exception, engine::Site site = engine::Site::current());
	static engine::LogKind get_log_type(LogLevel log_level);

	// Raised for each message that is added to the displayed list.
	static inline engine::Event<const Message&> on_error_enqueue_event;
	bool SilentModeActive = false; // new messages go to the history only, not to the file or the screen
	bool IndexLocked = true;       // a new message does not change which one is shown
	bool WarningDismissable = false;
	bool ErrorDismissable = false;

	// ---- Displayed and dismissed messages, oldest first
	bool HasMessages() const { return !m_displayed_messages.empty(); }
	int32_t NumMessages() const { return int32_t(m_displayed_messages.size()); }
	const std::vector<Message>& DisplayedMessages() const { return m_displayed_messages; }
	int32_t CurrentMessageIndex() const { return m_current_text_index; }
	bool ForcedDisplay() const { return m_forced_display_error.has_value(); }
	std::vector<Message> DismissedMessages() const { return m_dismissed_messages.ToArray(); }

	void force_show_message(Message message); // shown instead of the list until the next touch
	void dismiss_current();
	void dismiss_all(); // only messages whose dismiss delay has elapsed
	void cycle_displayed_text(int32_t index_shift);
	void clear_dismissed();

	// ---- Saving the displayed and dismissed messages to a file
	static std::string SaveFileDirectory();
	static std::string SaveFileName() { return std::string(SYSTEM_IDENTIFIER) + ".txt"; }
	static std::string SaveFilePath() { return SaveFileDirectory() + "/" + SaveFileName(); }
	void save_to_file(const std::string& file_name = {});

private:
	void handle_log(const std::string& message, const std::string& stack_trace, Kind log_type);
	void on_debug_log_listener(LogLevel log_level, const std::string& message);
	void on_event_delegate_exception_listener(const std::string& exception);
	void on_engine_quit_listener();
	static StatusReport::Status on_request_status_listener();

	void debug_display_error(Kind log_type, const std::string& error_message, bool is_dev_log);
	bool is_whitelisted(const std::string& message) const;
	Message* get_duplicate_message(const std::string& text);
	void add_dismissed(const Message& error);
	void update_current_display_text();
	void load_drawer();
	void restart_dismissible_delay(Kind log_type);
	engine::Routine dismissible_delay_routine(Kind log_type);

	std::function<bool(const std::string&)> m_custom_is_white_listed_function;
	std::vector<Message> m_displayed_messages;
	CircularBuffer<Message> m_dismissed_messages{HISTORY_CAPACITY};
	std::optional<Message> m_forced_display_error;
	int32_t m_current_text_index = 0;
	engine::Ref<ErrorDisplayDrawer> m_drawer_instance;
	bool m_is_initialized = false;
};

} // namespace hadrix

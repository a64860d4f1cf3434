#include "framework/runtime/diagnostics/error_display.h"

#include "engine/core/content_folder.h"
#include "engine/core/guarded.h"
#include "engine/objects/callback_list.h"
#include "engine/system/files.h"
#include "engine/system/languages.h"
#include "engine/values/utf8.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/error_display_drawer.h"
#include "framework/runtime/diagnostics/error_display_options.h"
#include "framework/runtime/diagnostics/exception_extensions.h"
#include "framework/runtime/diagnostics/file_logger.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/scene/persistent_object.h"

#include <algorithm>

namespace hadrix {

static const std::string FILE_IO_SEPARATOR(75, '=');

static ErrorDisplayOptions& options() { return ErrorDisplayOptions::Instance(); }

std::string ErrorDisplayMessage::full_text() const
{
	return (IsWhitelisted ? "WHITELISTED: " : "") + std::string(IsDevLog ? "ENGINE: " : "") + Text;
}

void ErrorDisplay::initialize(std::function<bool(const std::string&)> is_whitelisted_function)
{
	if (m_is_initialized) return;
	m_is_initialized = true;
	m_custom_is_white_listed_function = std::move(is_whitelisted_function);
	if (options().TargetEngineLogs) engine::on_log_event().add<&ErrorDisplay::handle_log>(this);
	if (options().TargetDebugManagerLogs)
		DebugManager::OnLogEvent.add<&ErrorDisplay::on_debug_log_listener>(this);
	if (options().TargetToolkitExceptions)
		engine::CallbackList::on_failure_event().add<&ErrorDisplay::on_event_delegate_exception_listener>(
		    this);
	if (options().AutoOutputToFile) {
		FileLogger::set_log_rotation_type(LOG_FILE_NAME, /*manual=*/false);
		FileLogger::log("\n" + FILE_IO_SEPARATOR + "\nNew Session\n" + FILE_IO_SEPARATOR + "\n",
		                LOG_FILE_NAME);
	}
	EngineEventManager::Instance().on_engine_quit_event.add<&ErrorDisplay::on_engine_quit_listener>(this);
	if (DebugManager::IsDebugBuild()) load_drawer();
	StatusReport::subscribe(StatusReport::provider<&ErrorDisplay::on_request_status_listener>());
}

void ErrorDisplay::on_engine_quit_listener()
{
	engine::on_log_event().remove<&ErrorDisplay::handle_log>(this);
	DebugManager::OnLogEvent.remove<&ErrorDisplay::on_debug_log_listener>(this);
	engine::CallbackList::on_failure_event().remove<&ErrorDisplay::on_event_delegate_exception_listener>(
	    this);
	EngineEventManager::Instance().on_engine_quit_event.remove<&ErrorDisplay::on_engine_quit_listener>(this);
}

void ErrorDisplay::load_drawer()
{
	persistent_component(m_drawer_instance, std::string(ErrorDisplayDrawer::CLASS_NAME));
}

StatusReport::Status ErrorDisplay::on_request_status_listener()
{
	return {DebugManager::HADRIX_IDENTIFIER, SYSTEM_IDENTIFIER, "", {FileLogger::get_log(LOG_FILE_NAME)}};
}

// ---- Sources

// Strips build and install paths.
static std::string format_message(std::string message, const std::string& stack_trace)
{
	if (!stack_trace.empty()) message += "\n\n" + stack_trace;
	static const std::pair<std::string, std::string> s_message_format_strings[] = {
	    {"\\", "/"},
	    {"//", "/"},
	    {"C:/", ""},
	    {"P4Depot/", ""},
	    {"(at Assets/", "(at "},
	    {engine::content_folder(), ""}};
	for (const auto& [find, replacement] : s_message_format_strings)
		engine::replace_all(message, find, replacement);
	return message;
}

void ErrorDisplay::handle_log(const std::string& message, const std::string& stack_trace, Kind log_type)
{
	if (log_type != Kind::Message)
		debug_display_error(log_type, format_message(message.empty() ? NULL_MESSAGE : message, stack_trace),
		                    /*is_dev_log=*/true);
}

engine::LogKind ErrorDisplay::get_log_type(LogLevel log_level)
{
	if (log_level == LogLevel::LogWarning) return Kind::Warning;
	return log_level == LogLevel::LogError ? Kind::Error : Kind::Message;
}

void ErrorDisplay::on_debug_log_listener(LogLevel log_level, const std::string& message)
{
	if (log_level < LogLevel::LogWarning) return;
	debug_display_error(get_log_type(log_level), format_message(message.empty() ? NULL_MESSAGE : message, {}),
	                    /*is_dev_log=*/false);
}

void ErrorDisplay::on_event_delegate_exception_listener(const std::string& exception)
{
	log_exception(std::make_exception_ptr(std::runtime_error(exception)));
}

bool ErrorDisplay::log_exception(const std::exception_ptr& exception, engine::Site site)
{
	if (!exception) return false;
	std::string text = engine::failure_text(exception);
	for (std::exception_ptr inner = exception; (inner = ExceptionExtensions::get_inner_exception(inner));)
		text += "\n" + engine::failure_text(inner);
	engine::log(Kind::Exception, text, "  " + engine::describe(site) + "\n");
	return true;
}

void ErrorDisplay::debug_display_error(Kind log_type, const std::string& error_message, bool is_dev_log)
{
	const engine::Date now = QVDateTime::Now();
	const Message message{log_type,
	                      error_message.empty() ? NULL_MESSAGE : error_message,
	                      is_dev_log,
	                      is_whitelisted(error_message),
	                      1,
	                      engine::player_date(now, engine::DateLength::Short) + "_" +
	                          engine::player_time(now, engine::DateLength::Short)};
	if (UnitTestManager::IsUnitTestingActive() || SilentModeActive) return add_dismissed(message);

	const bool is_warning = log_type == Kind::Warning;
	if (options().AutoOutputToFile && (!is_warning || options().OutputWarningsToFile))
		FileLogger::log(message.full_text() + "\n\n" + FILE_IO_SEPARATOR + "\n\n", LOG_FILE_NAME);
	if (!DebugManager::IsDebugBuild()) return;
	if (!options().ShowDuplicateMessages)
		if (Message* const earlier = get_duplicate_message(message.Text)) {
			++earlier->Count;
			return;
		}
	if (message.IsWhitelisted || (is_warning && !options().ShowWarnings)) return add_dismissed(message);

	m_displayed_messages.push_back(message);
	if (!IndexLocked || NumMessages() == 1) m_current_text_index = NumMessages() - 1;
	update_current_display_text();
	restart_dismissible_delay(log_type);
	on_error_enqueue_event(message);
}

bool ErrorDisplay::is_whitelisted(const std::string& message) const
{
	if (m_custom_is_white_listed_function && m_custom_is_white_listed_function(message)) return true;
	return std::ranges::any_of(options().Whitelist, [&](const std::string& entry) {
		return !entry.empty() && message.find(entry) != message.npos;
	});
}

// ---- Duplicates and history

ErrorDisplay::Message* ErrorDisplay::get_duplicate_message(const std::string& text)
{
	for (int32_t i = 0; i < m_dismissed_messages.Count(); ++i)
		if (m_dismissed_messages[i].Text == text) return &m_dismissed_messages[i];
	const auto listed = std::ranges::find(m_displayed_messages, text, &Message::Text);
	return listed == m_displayed_messages.end() ? nullptr : &*listed;
}

void ErrorDisplay::add_dismissed(const Message& error)
{
	for (int32_t i = m_dismissed_messages.Count(); i-- > 0;)
		if (m_dismissed_messages[i].Text == error.Text) {
			++m_dismissed_messages[i].Count;
			return;
		}
	m_dismissed_messages.Add(error);
}

void ErrorDisplay::clear_dismissed() { m_dismissed_messages = CircularBuffer<Message>(HISTORY_CAPACITY); }

// ---- What is shown

void ErrorDisplay::update_current_display_text()
{
	const Message* shown = m_forced_display_error ? &*m_forced_display_error : nullptr;
	if (!shown && HasMessages()) {
		m_current_text_index = std::clamp(m_current_text_index, 0, NumMessages() - 1);
		shown = &m_displayed_messages[size_t(m_current_text_index)];
	}
	if (!m_drawer_instance) return;
	std::string text = shown ? shown->full_text() : std::string();
	engine::replace_all(text, "\n", "\n\n");
	m_drawer_instance->set_current_display(text, shown ? shown->LogType : Kind::Message);
}

void ErrorDisplay::force_show_message(Message message)
{
	m_forced_display_error = std::move(message);
	update_current_display_text();
}

void ErrorDisplay::cycle_displayed_text(int32_t index_shift)
{
	if (m_forced_display_error)
		m_forced_display_error.reset();
	else
		m_current_text_index =
		    std::clamp(m_current_text_index + index_shift, 0, std::max(NumMessages() - 1, 0));
	update_current_display_text();
}

void ErrorDisplay::dismiss_current()
{
	if (m_forced_display_error)
		m_forced_display_error.reset();
	else {
		if (!HasMessages()) return;
		const auto shown = m_displayed_messages.begin() + m_current_text_index;
		if (shown->LogType == Kind::Error && !ErrorDismissable) return;
		if (shown->LogType == Kind::Warning && !WarningDismissable) return;
		add_dismissed(*shown);
		m_displayed_messages.erase(shown);
		m_current_text_index = std::min(m_current_text_index, NumMessages()) - 1;
	}
	update_current_display_text();
}

void ErrorDisplay::dismiss_all()
{
	if (m_forced_display_error)
		m_forced_display_error.reset();
	else {
		const auto is_dismissable = [this](const Message& message) {
			return message.LogType == Kind::Warning ? WarningDismissable : ErrorDismissable;
		};
		for (const Message& message : m_displayed_messages)
			if (is_dismissable(message)) add_dismissed(message);
		std::erase_if(m_displayed_messages, is_dismissable);
		m_current_text_index = std::max(NumMessages() - 1, 0);
	}
	update_current_display_text();
}

// ---- Dismiss delay, restarted by each new message of the same kind

void ErrorDisplay::restart_dismissible_delay(Kind log_type)
{
	const char* const name = log_type == Kind::Warning ? DISMISSABLE_DELAY_WARNING_ROUTINE_NAME
	                                                   : DISMISSABLE_DELAY_ERROR_ROUTINE_NAME;
	CoroutineManager::Instance().stop_coroutine(this, name);
	CoroutineManager::Instance().start_coroutine(this, name, dismissible_delay_routine(log_type));
}

engine::Routine ErrorDisplay::dismissible_delay_routine(Kind log_type)
{
	const bool is_warning = log_type == Kind::Warning;
	bool& is_dismissable = is_warning ? WarningDismissable : ErrorDismissable;
	const float delay = is_warning ? options().WarningDismissibleDelay : options().ErrorDismissibleDelay;
	is_dismissable = false;
	if (delay < 0) co_return;
	co_await engine::after(delay);
	is_dismissable = true;
}

// ---- Snapshot

std::string ErrorDisplay::SaveFileDirectory() { return DeviceUtilities::get_internal_storage_path(); }

void ErrorDisplay::save_to_file(const std::string& file_name)
{
	const std::vector<Message> dismissed = DismissedMessages();
	if (!HasMessages() && dismissed.empty()) return;
	std::string text;
	const auto add = [&text](const char* title, const std::vector<Message>& messages) {
		text += std::string(title) + "\n";
		for (const Message& message : messages)
			text += FILE_IO_SEPARATOR + "\n" + message.Time + " [x" + std::to_string(message.Count) + "]\n" +
			        message.Text + "\n\n";
	};
	add("Current", m_displayed_messages);
	add("Previous", dismissed);
	if (!engine::replace_file(SaveFileDirectory() + "/" + (file_name.empty() ? SaveFileName() : file_name),
	                          text))
		DebugManager::log_warning(SYSTEM_IDENTIFIER, "The snapshot of the messages could not be written.");
}

} // namespace hadrix

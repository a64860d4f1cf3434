// The engine's log: standard error, and a stream that others can read on the main thread.
#pragma once

#include <string>
#include <string_view>

namespace engine {

template<class... A> class Event;

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Message = 3, Exception = 4 };

// From any thread. What other threads write reaches the stream at the start of the next frame.
void log(LogKind kind, std::string text, std::string trace = {});
inline void log_error(std::string text) { log(LogKind::Error, std::move(text)); }
inline void log_warning(std::string text) { log(LogKind::Warning, std::move(text)); }
inline void log_message(std::string text) { log(LogKind::Message, std::move(text)); }

// Each message with its trace and kind, on the main thread. A listener that logs is not called for that again.
Event<const std::string& /*text*/, const std::string& /*trace*/, LogKind>& on_log_event();

} // namespace engine

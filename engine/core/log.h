// The engine's log. Everything goes to an event on the main thread and, except for plain messages outside a
// developer build, to standard error.
#pragma once

#include <source_location>
#include <string>
#include <string_view>

namespace engine {

template<class... A> class Event;

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Message = 3, Exception = 4 };

// Logging is thread-safe. Messages from other threads reach on_log_event() at the start of the next frame.
using Site = std::source_location;
void log(LogKind kind, std::string text, std::string trace = {}, Site site = Site::current());
inline void log_error(std::string text, Site site = Site::current())
{
	log(LogKind::Error, std::move(text), {}, site);
}
inline void log_warning(std::string text, Site site = Site::current())
{
	log(LogKind::Warning, std::move(text), {}, site);
}
inline void log_message(std::string text, Site site = Site::current())
{
	log(LogKind::Message, std::move(text), {}, site);
}

// Sets whether messages of this kind get their source location as a trace when they have none. Off by
// default.
void set_traced(LogKind kind, bool is_traced);
std::string describe(const Site& site); // "hadrix::Metrics::track_event in metrics.cpp:12"

// Raised on the main thread for each message. Not raised again for messages that a listener logs.
Event<const std::string& /*text*/, const std::string& /*trace*/, LogKind>& on_log_event();

} // namespace engine

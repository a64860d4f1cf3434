// The engine's log: standard error, and a stream that others can read on the main thread.
#pragma once

#include <source_location>
#include <string>
#include <string_view>

namespace engine {

template<class... A> class Event;

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Message = 3, Exception = 4 };

// From any thread. What other threads write reaches the stream at the start of the next frame.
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

// Whether messages of that kind that come without a trace tell where they were written. None do at first.
void set_traced(LogKind kind, bool is_traced);
std::string describe(const Site& site); // "hadrix::Metrics::track_event in metrics.cpp:12"

// Each message with its trace and kind, on the main thread. A listener that logs is not called for that
// again.
Event<const std::string& /*text*/, const std::string& /*trace*/, LogKind>& on_log_event();

} // namespace engine

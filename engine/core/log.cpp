/*
 * Writes messages to standard error on the calling thread, then raises the log event on the main
 * thread: at once when already there, otherwise as posted work. Source places become short traces
 * for the kinds that ask for them.
 */
#include "engine/core/log.h"

#include "engine/core/developer_build.h"
#include "engine/core/event.h"
#include "engine/core/main_thread.h"
#include "engine/values/utf8.h"

#include <atomic>
#include <cstdio>

namespace engine {

Event<const std::string&, const std::string&, LogKind>& on_log_event()
{
	static auto& event = *new Event<const std::string&, const std::string&, LogKind>;
	return event;
}

static void tell(const std::string& text, const std::string& trace, LogKind kind)
{
	static bool s_is_telling = false;
	// A listener that logs or throws comes back here through log(); dropping that inner call
	// prevents endless recursion.
	if (s_is_telling) return;
	s_is_telling = true;
	on_log_event()(text, trace, kind);
	s_is_telling = false;
}

static std::atomic<bool> s_is_traced[5];
void set_traced(LogKind kind, bool is_traced) { s_is_traced[int(kind)] = is_traced; }

// The compiler names a function with all its types: "void hadrix::Metrics::track_event(const std::string &)".
std::string describe(const Site& site)
{
	std::string name = site.function_name();
	// This goes first, since its parenthesis would otherwise be taken for the start of the
	// parameters below.
	replace_all(name, "(anonymous namespace)::", "");
	name.resize(std::min(name.find('('), name.size()));
	const std::string_view file = site.file_name();
	// When the name has no space, rfind gives npos and adding 1 wraps to 0, which keeps the whole
	// name.
	return name.substr(name.rfind(' ') + 1) + " in " + std::string(file.substr(file.rfind('/') + 1)) + ":" +
	       std::to_string(site.line());
}

void log(LogKind kind, std::string text, std::string trace, Site site)
{
	if (trace.empty() && s_is_traced[int(kind)]) trace = "  " + describe(site) + "\n";
	static constexpr const char* NAMES[] = {"error: ", "assertion: ", "warning: ", "", "exception: "};
	if (kind != LogKind::Message || is_developer_build())
		std::fprintf(stderr, "%s%s\n%s", NAMES[int(kind)], text.c_str(), trace.c_str());
	if (is_main_thread()) return tell(text, trace, kind);
	call_on_main_thread([=] { tell(text, trace, kind); });
}

} // namespace engine

#include "engine/core/log.h"

#include "engine/core/event.h"
#include "engine/core/main_thread.h"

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
	if (s_is_telling) return;
	s_is_telling = true;
	on_log_event()(text, trace, kind);
	s_is_telling = false;
}

void log(LogKind kind, std::string text, std::string trace)
{
	static constexpr const char* NAMES[] = {"error: ", "assertion: ", "warning: ", "", "exception: "};
	std::fprintf(stderr, "%s%s\n%s", NAMES[int(kind)], text.c_str(), trace.c_str());
	if (is_main_thread()) return tell(text, trace, kind);
	call_on_main_thread([=] { tell(text, trace, kind); });
}

} // namespace engine

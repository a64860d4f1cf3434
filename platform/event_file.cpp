#include "platform/event_file.h"

#include "engine/core/date.h"
#include "engine/system/files.h"

#include <cstdlib>
#include <string_view>

namespace platform {

void write_event(const std::string& service, const char* method, const engine::ValueList& arguments)
{
	static const char* const s_setting = std::getenv("TALLOWICK_EVENTS");
	if (!s_are_events_written || (s_setting && std::string_view(s_setting) == "off")) return;
	std::string line = engine::Date::utc_now().text() + " " + method;
	for (const engine::Value& argument : arguments) line += " " + argument.text();
	if (!engine::append_to_file(engine::data_folder() + "/FileLogs/" + service + ".txt", line + "\n"))
		s_are_events_written = false; // stop writing after a failure, such as a full disk
}

} // namespace platform

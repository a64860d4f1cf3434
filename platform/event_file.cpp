#include "platform/event_file.h"

#include "engine/system/disk_queue.h"
#include "engine/system/files.h"
#include "engine/values/date.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <string_view>
#include <utility>

namespace platform {

namespace {

constexpr size_t MOST_WAITING_LINES = 10'000; // If the disk stalls, further lines are dropped.

struct Line {
	std::string path; // without the extension
	std::string text;
};

std::atomic<bool> s_has_failed = false; // Writing stops after a failure, such as a full disk.

void put_on_disk(const Line& line)
{
	const std::string file = line.path + ".txt";
	const int64_t size = engine::file_size(file);
	const bool is_full = size > 0 && size + int64_t(line.text.size()) > EVENT_FILE_MAX_BYTES;
	if ((is_full && !engine::move_file(file, line.path + "Prev.txt")) ||
	    !engine::append_to_file(file, line.text))
		s_has_failed = true;
}

} // namespace

void write_event(const std::string& service, const char* method, const engine::ValueList& arguments)
{
	static const char* const s_setting = std::getenv("TALLOWICK_EVENTS");
	if (!s_are_events_written || s_has_failed || (s_setting && std::string_view(s_setting) == "off")) return;
	std::string text = engine::Date::utc_now().text() + " " + method;
	for (const engine::Value& argument : arguments) text += " " + argument.text();
	std::ranges::replace(text, '\n', ' '); // Nested data arrives as indented JSON.
	Line line{engine::data_folder() + "/FileLogs/" + service, std::move(text) + "\n"};
	if (engine::DiskQueue::num_waiting() < MOST_WAITING_LINES)
		engine::DiskQueue::add([line = std::move(line)] { put_on_disk(line); });
}

} // namespace platform

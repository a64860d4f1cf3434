#include "platform/event_file.h"

#include "engine/core/date.h"
#include "engine/core/main_thread.h"
#include "engine/system/files.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

namespace platform {

namespace {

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
	if ((is_full && !engine::move_file(file, line.path + ".old.txt")) ||
	    !engine::append_to_file(file, line.text))
		s_has_failed = true;
}

// Writes lines in order, on a thread that runs only while there are any.
class Writer {
public:
	static constexpr size_t MOST_WAITING_LINES = 10'000; // If the disk stalls, further lines are dropped.

	// Never destroyed, because services may still report while other static objects are.
	static Writer& current()
	{
		static Writer& s_writer = *new Writer;
		return s_writer;
	}

	void write(Line line)
	{
		const std::lock_guard lock(m_mutex);
		if (m_lines.size() < MOST_WAITING_LINES) m_lines.push_back(std::move(line));
		if (m_is_running) return;
		std::thread([this] { run(); }).detach();
		m_is_running = true;
	}

	void finish()
	{
		std::unique_lock lock(m_mutex);
		m_finished.wait(lock, [this] { return !m_is_running; });
	}

private:
	Writer() { std::atexit(&finish_writing_events); }

	void run()
	{
		std::unique_lock lock(m_mutex);
		while (!m_lines.empty()) {
			const std::vector<Line> lines = std::exchange(m_lines, {});
			lock.unlock();
			for (const Line& line : lines) put_on_disk(line);
			lock.lock();
		}
		m_is_running = false;
		m_finished.notify_all();
	}

	std::mutex m_mutex;
	std::condition_variable m_finished;
	std::vector<Line> m_lines;
	bool m_is_running = false;
};

} // namespace

void write_event(const std::string& service, const char* method, const engine::ValueList& arguments)
{
	static const char* const s_setting = std::getenv("TALLOWICK_EVENTS");
	if (!s_are_events_written || s_has_failed || (s_setting && std::string_view(s_setting) == "off")) return;
	std::string text = engine::Date::utc_now().text() + " " + method;
	for (const engine::Value& argument : arguments) text += " " + argument.text();
	std::ranges::replace(text, '\n', ' '); // Nested data arrives as indented JSON.
	Line line{engine::data_folder() + "/FileLogs/" + service, std::move(text) + "\n"};
	if (engine::is_lockstep()) return put_on_disk(line);
	Writer::current().write(std::move(line));
}

void finish_writing_events() { Writer::current().finish(); }

} // namespace platform

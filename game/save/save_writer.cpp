#include "game/save/save_writer.h"

#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/system/files.h"

#include <cerrno>
#include <system_error>
#include <thread>
#include <utility>

namespace game {

// Never destroyed, because its thread may outlive main(). An interrupted write leaves the old save intact.
SaveWriter& SaveWriter::current()
{
	static SaveWriter& s_writer = *new SaveWriter;
	return s_writer;
}

std::string SaveWriter::take_buffer()
{
	const std::lock_guard lock(m_mutex);
	return std::exchange(m_buffer, {});
}

void SaveWriter::write(Save save)
{
	std::unique_lock lock(m_mutex);
	m_next = std::move(save);
	m_callbacks_covered = m_callbacks.size();
	if (!m_is_running) {
		std::thread([this] { run(); }).detach(); // run() waits for the lock.
		m_is_running = true;
	}
	lock.unlock();
	if (engine::is_lockstep()) finish();
}

bool SaveWriter::finish()
{
	std::unique_lock lock(m_mutex);
	m_finished.wait(lock, [this] { return !m_is_running; });
	return !m_is_failed;
}

bool SaveWriter::take_failure()
{
	const std::lock_guard lock(m_mutex);
	return std::exchange(m_is_failure_new, false);
}

void SaveWriter::call_when_next_is_written(std::function<void()> callback)
{
	const std::lock_guard lock(m_mutex);
	m_callbacks.push_back(std::move(callback));
}

void SaveWriter::run()
{
	std::unique_lock lock(m_mutex);
	while (m_next) {
		Save save = *std::exchange(m_next, {});
		const size_t covered = m_callbacks_covered;
		lock.unlock();
		const bool is_written = put_on_disk(save);
		lock.lock();
		m_buffer = std::move(save.content);
		m_is_failed = m_is_failure_new = !is_written;
		if (!is_written) continue;
		for (size_t i = 0; i < covered; ++i) engine::call_on_main_thread(std::move(m_callbacks[i]));
		m_callbacks.erase(m_callbacks.begin(), m_callbacks.begin() + ptrdiff_t(covered));
		m_callbacks_covered -= covered;
	}
	m_is_running = false;
	m_finished.notify_all();
}

// While or after the new file fails to be written, the newest save is at previous_path, where loading looks
// too.
bool SaveWriter::put_on_disk(const Save& save)
{
	const auto report = [](const std::string& path) {
		engine::log_error("Can't write " + path + ": " + std::system_category().message(errno));
	};
	engine::move_file(save.path, save.previous_path);
	const bool is_written = engine::replace_file(save.path, save.content);
	if (!is_written) report(save.path);
	if (!save.copy_path.empty() && !engine::replace_file(save.copy_path, save.content))
		report(save.copy_path);
	return is_written;
}

} // namespace game

#include "game/save/save_writer.h"

#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/system/files.h"
#include "engine/system/job_queue.h"
#include "engine/values/date.h"

#include <cerrno>
#include <system_error>
#include <utility>

namespace game {

static engine::JobQueue& queue() { return engine::JobQueue::of<SaveWriter>(); }

// Never destroyed, because the queue may still use it after main().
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
	{
		const std::lock_guard lock(m_mutex);
		m_next = std::move(save);
		m_callbacks_covered = m_callbacks.size();
	}
	queue().add([this] { write_next(); });
	if (engine::is_lockstep()) finish();
}

bool SaveWriter::finish()
{
	queue().finish();
	return failure() == 0;
}

bool SaveWriter::take_failure()
{
	const std::lock_guard lock(m_mutex);
	return std::exchange(m_is_failure_new, false);
}

int SaveWriter::failure()
{
	const std::lock_guard lock(m_mutex);
	return m_failure;
}

void SaveWriter::keep_old(std::string_view reason)
{
	const std::lock_guard lock(m_mutex);
	m_kept_ending = engine::Date::utc_now().text(".yyyyMMdd-HHmmss.") + std::string(reason);
}

void SaveWriter::call_when_next_is_written(std::function<void()> callback)
{
	const std::lock_guard lock(m_mutex);
	m_callbacks.push_back(std::move(callback));
}

void SaveWriter::write_next()
{
	std::unique_lock lock(m_mutex);
	if (!m_next) return; // It was replaced by a newer save, which has been written.
	Save save = *std::exchange(m_next, {});
	const size_t covered = m_callbacks_covered;
	const std::string kept_ending = m_kept_ending;
	lock.unlock();
	const int failure = put_on_disk(save, kept_ending);
	lock.lock();
	m_buffer = std::move(save.content);
	m_failure = failure;
	m_is_failure_new = failure != 0;
	if (failure != 0) return;
	for (size_t i = 0; i < covered; ++i) engine::call_on_main_thread(std::move(m_callbacks[i]));
	m_callbacks.erase(m_callbacks.begin(), m_callbacks.begin() + ptrdiff_t(covered));
	m_callbacks_covered -= covered;
}

// Returns 0, or the cause of a failure, which it reports.
static int replace_or_report(const std::string& path, std::string_view content)
{
	if (engine::replace_file(path, content)) return 0;
	const int failure = errno;
	engine::log_error("Can't write " + path + ": " + std::system_category().message(failure));
	return failure;
}

// Copies the save that was loaded: the newest, or the previous one where that is missing.
static int keep(const SaveWriter::Save& save, const std::string& kept_ending)
{
	const std::string kept_path = save.path + kept_ending;
	if (kept_ending.empty() || engine::file_exists(kept_path)) return 0;
	std::optional<std::string> old = engine::read_file(save.path);
	if (!old) old = engine::read_file(save.previous_path);
	if (!old) return 0;
	const int failure = replace_or_report(kept_path, *old);
	if (failure == 0) engine::log_warning("The old save was kept as " + kept_path);
	return failure;
}

// While or after the new file fails to be written, the newest save is at previous_path, where loading looks
// too.
int SaveWriter::put_on_disk(const Save& save, const std::string& kept_ending)
{
	if (const int failure = keep(save, kept_ending)) return failure;
	engine::move_file(save.path, save.previous_path);
	const int failure = replace_or_report(save.path, save.content);
	if (!save.copy_path.empty()) replace_or_report(save.copy_path, save.content);
	return failure;
}

} // namespace game

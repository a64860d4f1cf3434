#include "engine/system/job_queue.h"

#include "engine/core/guarded.h"
#include "engine/core/log.h"

#include <cstdlib>
#include <system_error>
#include <thread>
#include <utility>

namespace engine {

JobQueue::JobQueue(void (*at_exit)()) { std::atexit(at_exit); }

void JobQueue::add(std::function<void()> job)
{
	std::unique_lock lock(m_mutex);
	m_jobs.push_back(std::move(job));
	if (std::exchange(m_is_running, true)) return;
	lock.unlock();
	try {
		std::thread(&JobQueue::run_jobs, this).detach();
	} catch (const std::system_error&) { // No thread can be started.
		run_jobs();
	}
}

void JobQueue::run_jobs()
{
	std::unique_lock lock(m_mutex);
	while (!m_jobs.empty()) {
		std::function<void()> job = std::move(m_jobs.front());
		m_jobs.pop_front();
		lock.unlock();
		try {
			job();
		} catch (...) {
			log_error("A background job failed: " + failure_text());
		}
		job = nullptr; // before locking: destructors of what it holds may use the queue
		lock.lock();
	}
	m_is_running = false;
	m_finished.notify_all();
}

void JobQueue::finish()
{
	std::unique_lock lock(m_mutex);
	m_finished.wait(lock, [this] { return !m_is_running; });
}

size_t JobQueue::num_waiting()
{
	const std::lock_guard lock(m_mutex);
	return m_jobs.size();
}

} // namespace engine

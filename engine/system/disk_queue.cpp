#include "engine/system/disk_queue.h"

#include "engine/core/log.h"
#include "engine/core/main_thread.h"

#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <exception>
#include <mutex>
#include <string>
#include <thread>
#include <utility>

namespace engine {

namespace {

struct Queue {
	Queue() { std::atexit(&DiskQueue::finish); }

	std::mutex mutex;
	std::condition_variable finished;
	std::deque<std::function<void()>> jobs;
	bool is_running = false; // The thread exists only while there are jobs.
};

// Never destroyed, because destructors of other static objects may still add jobs.
Queue& queue()
{
	static Queue& s_queue = *new Queue;
	return s_queue;
}

void run_jobs()
{
	Queue& q = queue();
	std::unique_lock lock(q.mutex);
	while (!q.jobs.empty()) {
		const std::function<void()> job = std::move(q.jobs.front());
		q.jobs.pop_front();
		lock.unlock();
		try {
			job();
		} catch (const std::exception& failure) {
			log_error(std::string("A background write failed: ") + failure.what());
		}
		lock.lock();
	}
	q.is_running = false;
	q.finished.notify_all();
}

} // namespace

void DiskQueue::add(std::function<void()> job)
{
	if (is_lockstep()) {
		finish();
		return job();
	}
	Queue& q = queue();
	const std::lock_guard lock(q.mutex);
	q.jobs.push_back(std::move(job));
	if (q.is_running) return;
	std::thread(&run_jobs).detach(); // begins once the lock is free
	q.is_running = true;
}

void DiskQueue::finish()
{
	Queue& q = queue();
	std::unique_lock lock(q.mutex);
	q.finished.wait(lock, [&] { return !q.is_running; });
}

size_t DiskQueue::num_waiting()
{
	const std::lock_guard lock(queue().mutex);
	return queue().jobs.size();
}

} // namespace engine

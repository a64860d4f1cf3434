// Runs jobs one at a time, in the order in which they were added, on a background thread.
#pragma once

#include "engine/core/function.h"

#include <condition_variable>
#include <cstddef>
#include <deque>
#include <mutex>

namespace engine {

// The thread exists only while there are jobs. Any thread may call these operations, but a job must not wait
// for its own queue. A job that throws is logged, and the next one runs.
class JobQueue {
public:
	// Returns the queue that belongs to `Owner`. It is finished when the program exits but never destroyed,
	// because destructors of static objects may still add jobs.
	template<class Owner> static JobQueue& of()
	{
		static JobQueue& s_queue = *new JobQueue([] { of<Owner>().finish(); });
		return s_queue;
	}

	// If no thread can be started, the job runs before this returns. So the caller must hold no lock that a
	// job takes.
	void add(std::function<void()> job);
	void finish();        // blocks until all jobs have run
	size_t num_waiting(); // jobs that have not begun

private:
	explicit JobQueue(void (*at_exit)());
	void run_jobs();

	std::mutex m_mutex;
	std::condition_variable m_finished;
	std::deque<std::function<void()>> m_jobs;
	bool m_is_running = false;
};

} // namespace engine

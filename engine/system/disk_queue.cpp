#include "engine/system/disk_queue.h"

#include "engine/core/main_thread.h"
#include "engine/system/job_queue.h"

#include <utility>

namespace engine {

void DiskQueue::add(std::function<void()> job)
{
	if (!is_lockstep()) return JobQueue::of<DiskQueue>().add(std::move(job));
	finish();
	job();
}

void DiskQueue::finish() { JobQueue::of<DiskQueue>().finish(); }

size_t DiskQueue::num_waiting() { return JobQueue::of<DiskQueue>().num_waiting(); }

} // namespace engine

// Runs the routines that components host.
#pragma once

#include "engine/core/routine.h"

#include <memory>
#include <vector>

namespace engine {

class Scheduler {
public:
	Scheduler();
	~Scheduler();

	// Sets `handle` before the first step, which may already finish the routine. A routine may stop itself,
	// its slot or its host; its coroutine frame is destroyed after the current step.
	void start(Component* host, Routine routine, RoutineHandle& handle);
	static bool accepts(Component* host); // reports and rejects a host that is inactive or being destroyed
	void stop(RoutineHandle routine);
	void stop_all(Component* host);
	bool is_running(RoutineHandle routine) const { return find(routine) != nullptr; }
	bool is_hosted_by(RoutineHandle routine, const Component* host) const;
	void run_due(Wait::Phase phase);
	size_t count() const { return m_runs.size(); } // for diagnostics

private:
	struct Run;
	Run* find(RoutineHandle routine) const;
	void step(Run& run);
	void end(Run& run);

	std::vector<std::unique_ptr<Run>> m_runs; // in starting order
	uint64_t m_last_number = 0;
	bool m_has_ended_runs = false;
};

} // namespace engine

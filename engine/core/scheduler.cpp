#include "engine/core/scheduler.h"

#include "engine/core/guarded.h"
#include "engine/core/loop.h"
#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"

#include <algorithm>
#include <optional>

namespace engine {

struct Scheduler::Run {
	uint64_t number;
	Component* host;
	std::optional<Routine> routine; // until it is over
	uint64_t waiting_since = 0;     // frame
	double due = 0;
	Wait::Phase phase = Wait::Update;
	bool is_stepping = false, is_over = false;
};

Scheduler::Scheduler() = default;
Scheduler::~Scheduler() = default;

bool Scheduler::accepts(Component* host)
{
	if (!host) return false;
	if (!host->m_is_torn_down && host->object().active_in_hierarchy()) return true;
	report(host, "cannot start a routine while inactive");
	return false;
}

void Scheduler::start(Component* host, Routine routine, RoutineHandle& handle)
{
	if (!accepts(host)) return;
	Run& run = *m_runs.emplace_back(new Run{++m_last_number, host, std::move(routine)});
	++host->m_routines;
	handle.m_run = run.number;
	step(run);
}

void Scheduler::step(Run& run)
{
	run.is_stepping = true;
	bool goes_on = false;
	guarded(run.host, [&] {
		goes_on = run.routine->step(run.is_over);
		if (!goes_on) run.routine->rethrow_failure();
	});
	run.is_stepping = false;
	if (!goes_on || run.is_over) return end(run);
	const Wait wait = run.routine->wait();
	run.waiting_since = Loop::current().time().frame;
	run.due = Loop::current().time().now + wait.seconds;
	run.phase = wait.phase;
}

void Scheduler::end(Run& run)
{
	if (!std::exchange(run.is_over, true)) --run.host->m_routines;
	m_has_ended_runs = true;
	if (!run.is_stepping) run.routine.reset(); // releases what it holds
}

Scheduler::Run* Scheduler::find(RoutineHandle routine) const
{
	const auto at = std::ranges::lower_bound(m_runs, routine.m_run, {}, [](auto& r) { return r->number; });
	return at != m_runs.end() && (*at)->number == routine.m_run && !(*at)->is_over ? at->get() : nullptr;
}

bool Scheduler::is_hosted_by(RoutineHandle routine, const Component* host) const
{
	const Run* run = find(routine);
	return run && run->host == host;
}

void Scheduler::stop(RoutineHandle routine)
{
	if (Run* run = find(routine)) end(*run);
}

void Scheduler::stop_all(Component* host)
{
	for (size_t i = 0, count = m_runs.size(); i < count && host->m_routines > 0; ++i)
		if (m_runs[i]->host == host && !m_runs[i]->is_over) end(*m_runs[i]);
}

void Scheduler::run_due(Wait::Phase phase)
{
	const uint64_t frame = Loop::current().time().frame;
	const double now =
	    Loop::current().time().now + 0.001;      // frames of 0.01 s add up to a little less than 0.3 s
	const size_t started_before = m_runs.size(); // routines started below have already had their first step
	for (size_t i = 0; i < started_before; ++i) {
		Run& run = *m_runs[i];
		if (run.is_over) continue;
		const bool is_due =
		    run.phase == phase && now >= run.due && (phase != Wait::Update || run.waiting_since < frame);
		if (is_due || run.routine->is_orphaned()) step(run);
	}
	if (std::exchange(m_has_ended_runs, false))
		std::erase_if(m_runs, [](const auto& run) { return run->is_over; });
}

} // namespace engine

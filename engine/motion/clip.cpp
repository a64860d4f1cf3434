#include "engine/motion/clip.h"

#include "engine/objects/scene_object.h"

#include <algorithm>

namespace engine {

void AnimationClip::call_between(float from, float to)
{
	std::vector<const AnimationMoment*> due;
	for (const AnimationMoment& moment : m_moments)
		if (from < to ? moment.time > from && moment.time <= to : moment.time < from && moment.time >= to)
			due.push_back(&moment);
	std::ranges::stable_sort(
	    due, [&](const auto* a, const auto* b) { return from < to ? a->time < b->time : a->time > b->time; });
	std::vector<CallbackList> calls; // copied, because the callbacks may change the clip
	for (const AnimationMoment* moment : due) calls.push_back(moment->calls);
	for (CallbackList& call : calls) call();
}

} // namespace engine

// One alternative of a component that keeps choosing at random what to play next.
#pragma once

#include "engine/objects/class.h"
#include "game/util/weighted_object.h"

#include <vector>

namespace game {

class RandomBranch : public engine::Record, public IWeightedObject {
	RECORD(RandomBranch, engine::Record)
	FIELDS(m_weight, m_loops_min, m_can_repeat)

	int32_t LoopMin() const { return m_loops_min; }
	bool CanRepeat() const { return m_can_repeat; }
	int32_t LoopsRemaining() const { return m_loops_remaining; }
	void set_LoopsRemaining(int32_t loops) { m_loops_remaining = loops; }
	int32_t Weight() const override { return m_cached_weight; }
	void set_Weight(int32_t weight) { m_cached_weight = weight; }
	void cache_weight() override { m_cached_weight = m_weight; }

	// Draws by weight, leaving out the current branch unless it can repeat. Returns null if no candidate has
	// a weight.
	template<class Branch> static Branch* draw_next(std::vector<Branch>& branches, const Branch* current)
	{
		std::vector<Branch*> candidates;
		for (Branch& branch : branches)
			if (&branch != current || branch.CanRepeat()) candidates.push_back(&branch);
		return WeightedObjectHelper::get_random_weighted_entry(candidates);
	}

private:
	int32_t m_weight = 0;
	int32_t m_loops_min = 0;   // extra passes before the next draw
	bool m_can_repeat = false; // may be drawn again right after itself
	int32_t m_loops_remaining = 0;
	int32_t m_cached_weight = 0;
};

} // namespace game

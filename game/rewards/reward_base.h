// One reward that can be granted exactly once.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/class.h"
#include "game/enums/reward_source.h"
#include "game/enums/tier_type.h"
#include "game/util/ptr.h"
#include "game/util/sortable.h"

#include <vector>

namespace game {

class RewardDefinition;

// The base of the kinds in reward_kinds.h; RewardManager makes them from definitions. Whatever is random
// about a reward is drawn when the record is made. Records are never saved, and must be held by a Ptr.
class RewardBase : public engine::Record, public ISortable, public std::enable_shared_from_this<RewardBase> {
	RECORD(RewardBase, engine::Record)

	RewardBase(Ptr<RewardDefinition> definition, game::RewardSource source)
	    : RewardBase(std::move(definition), 1, source)
	{}
	RewardBase(Ptr<RewardDefinition> definition, double amount, game::RewardSource source);

	const Ptr<RewardDefinition>& Definition() const { return m_definition; } // May be null.
	game::TierType TierType() const;
	std::string UniqueID() const;
	virtual std::string DisplayName() const;
	virtual double Amount() const { return m_amount; }
	void set_Amount(double amount) { m_amount = amount; }
	game::RewardSource RewardSource() const { return m_reward_source; }
	void set_RewardSource(game::RewardSource source) { m_reward_source = source; }
	bool IsQuest() const { return m_reward_source == game::RewardSource::Quest; }

	bool IsClaimed() const { return m_is_claimed; }
	virtual bool is_claimable() const; // Never for the source Preview.
	bool claim();                      // Returns true if the reward was granted by this call.
	static inline engine::Event<const Ptr<RewardBase>&> on_reward_claimed_event;

	virtual bool is_compatible(const RewardBase& reward) const; // Whether merge would take it.
	virtual bool merge(const RewardBase& reward);               // Adds its amount to this one's.

	int32_t SortOrder() const override;
	int32_t get_sort_int(SortType type) const override
	{
		return type == SortType::SortOrder ? SortOrder() : 0;
	}
	std::string get_sort_string(SortType type) const override;

protected:
	virtual bool grant() { return true; } // Returns false if nothing could be granted.
	virtual int32_t default_sort_order() const { return INT32_MAX; }

private:
	Ptr<RewardDefinition> m_definition;
	double m_amount;
	game::RewardSource m_reward_source;
	bool m_is_claimed = false;
};

using Rewards = std::vector<Ptr<RewardBase>>;

} // namespace game

// Rewards that the player receives together.
#pragma once

#include "game/rewards/reward_base.h"

namespace game {

class RewardEgg;
enum class CurrencyType : int32_t;
enum class EggType : int32_t;

// Making a bundle merges compatible records, adds the running festival's share and sorts for display. A
// bundle is claimed at most once, is never saved, and must be held by a Ptr.
class RewardBundle : public engine::Record, public std::enable_shared_from_this<RewardBundle> {
	RECORD(RewardBundle, engine::Record)

	explicit RewardBundle(const Ptr<RewardBase>& reward) : RewardBundle(game::Rewards{reward}) {}
	explicit RewardBundle(const game::Rewards& rewards); // Takes the highest tier among them.
	RewardBundle(game::TierType tier_type, game::Rewards rewards);

	const game::Rewards& Rewards() const { return m_rewards; }
	int32_t NumRewards() const { return int32_t(m_rewards.size()); }
	game::RewardSource RewardSource() const { return m_reward_source; } // Invalid if the records differ.
	game::TierType TierType() const { return m_tier_type; }
	std::string DisplayName() const; // That of the only record, else that of the tier.

	// These return null if there is no such record.
	Ptr<RewardBase> get_reward(int32_t index) const;
	Ptr<RewardEgg> get_reward(EggType egg_type) const;
	template<class T> Ptr<T> get_reward() const
	{
		for (const Ptr<RewardBase>& reward : m_rewards)
			if (Ptr<T> found = std::dynamic_pointer_cast<T>(reward)) return found;
		return nullptr;
	}
	template<class T> bool contains() const { return bool(get_reward<T>()); }
	bool contains(CurrencyType currency_type) const;
	bool contains(const Ptr<RewardBase>& reward) const;

	// These ignore a reward whose source differs from the bundle's.
	void add(const Ptr<RewardBase>& reward);
	void add(CurrencyType currency_type, double amount, game::RewardSource source);

	bool IsClaimed() const { return m_is_claimed; }
	// Claims every record. The bundle counts as claimed even if a record refuses.
	bool claim();
	static inline engine::Event<const Ptr<RewardBundle>&> on_reward_bundle_claimed_event;

	// Set when the rewards screen starts to show it. A bundle may be claimed before it is presented.
	bool IsPresented() const { return m_is_presented; }
	void set_IsPresented(bool is_presented) { m_is_presented = is_presented; }

private:
	game::Rewards m_rewards;
	game::RewardSource m_reward_source = game::RewardSource::Invalid;
	game::TierType m_tier_type;
	bool m_is_claimed = false;
	bool m_is_presented = false;
};

} // namespace game

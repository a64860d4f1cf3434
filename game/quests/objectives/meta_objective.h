// A track of objectives, each with a reward, and a final reward for all of them.
#pragma once

#include "game/quests/objectives/meta_objective_definition.h"
#include "game/save/save_object_base.h"

namespace game {

class RewardBundle;
class RewardEgg;
enum class EggType : int32_t;

// Progress is read from the wallet; only which rewards were claimed is saved. Every objective measures the
// same balance over its own stretch, from its prerequisite to its goal, so one gain can complete several.
class MetaObjective : public SaveObjectBase, public ISortable {
public:
	using Objective = Ptr<ObjectiveDefinition>;

	explicit MetaObjective(Ptr<MetaObjectiveDefinition> definition);
	std::string_view SaveKeyBase() const override { return {}; }
	void assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex = {}) override;
	void cache_save_keys(const std::string& crumb) override;
	void destroy() override;

	// ---- The definition's values. Without a definition these return Invalid, 0 or an empty value.
	game::CurrencyType CurrencyType() const;
	double Delay() const { return m_definition ? m_definition->Delay() : 0; }
	double Prerequisite() const { return m_definition ? m_definition->Prerequisite() : 0; }
	std::string DisplayName() const { return m_definition ? m_definition->DisplayName() : ""; }
	std::string UniqueID() const { return m_definition ? m_definition->UniqueID() : ""; }
	const std::vector<Objective>& Objectives() const;
	int32_t NumObjectives() const { return int32_t(Objectives().size()); }
	game::RewardSource RewardSource() const;

	// ---- Unlocking
	double TimeAvailable() const; // Seconds of the game clock.
	double SecondsRemaining() const;
	bool IsUnlocked() const;
	bool IsLocked() const { return !IsUnlocked(); }

	// ---- One objective. For one that is not of this track these return -1, false, null or an empty key.
	double get_progress(const Objective& objective) const; // The balance, at most the goal.
	double get_progress_preview(const Objective& objective, double delta) const; // May pass the goal.
	float get_progress_percent(const Objective& objective) const
	{
		return get_progress_percent_preview(objective, 0);
	}
	float get_progress_percent_preview(const Objective& objective, double delta) const;
	bool is_reward_ready(const Objective& objective) const;
	bool is_reward_claimed(const Objective& objective) const;
	Ptr<RewardBundle> get_rewards(const Objective& objective);
	std::string get_save_key_is_reward_claimed(const Objective& objective) const;
	bool claim_reward(const Objective& objective);
	bool claim_reward(const Objective& objective, std::string& message); // The message is always empty.
	void reset_reward(const Objective& objective);                       // Lets its reward be earned again.
	void skip(const Objective& objective); // Raises the balance to the goal and forfeits the reward.

	// ---- The whole track. Once the final reward is claimed, all objectives count as reached.
	int32_t get_progress() const; // The number of objectives reached.
	float get_progress_percent() const;
	bool is_every_sub_reward_claimed() const;
	int32_t get_num_rewards_ready() const;
	const Ptr<RewardBundle>& Rewards();
	Ptr<RewardEgg> get_reward(EggType egg_type); // Returns that egg of the final reward, or null.
	void redraw_rewards(); // The next use builds the bundles anew, as when the level of their candies rises.
	bool IsRewardReady() const { return !IsRewardClaimed() && get_progress_percent() >= 1; }
	bool IsRewardClaimed() const { return is_claimed(m_save_key_is_reward_claimed); }
	void set_IsRewardClaimed(bool is_claimed) { set_claimed(m_save_key_is_reward_claimed, is_claimed); }
	bool claim_reward(); // The caller must test whether it is ready.
	bool claim_reward(std::string& message);

	int32_t SortOrder() const override { return m_definition ? m_definition->SortOrder() : INT32_MAX; }
	int32_t get_sort_int(SortType type) const override
	{
		return type == SortType::SortOrder ? SortOrder() : 0;
	}
	std::string get_sort_string(SortType type) const override
	{
		return type == SortType::DisplayName ? DisplayName() : "";
	}

private:
	static bool is_claimed(const std::string& save_key);
	static void set_claimed(const std::string& save_key, bool is_claimed);
	static bool claim(Ptr<RewardBundle> bundle, std::string save_key);
	int32_t index_of(const Objective& objective) const; // -1 for null or an objective of another track
	void build_reward_bundles();
	Ptr<RewardBundle> create_rewards(const Objective& objective) const;

	Ptr<MetaObjectiveDefinition> m_definition;
	Ptr<RewardBundle> m_reward_bundle;
	std::vector<Ptr<RewardBundle>> m_reward_bundles; // By objective; built on first use.
	std::string m_save_key_is_reward_claimed;
	std::vector<std::string> m_save_keys_is_reward_claimed; // By objective.
};

} // namespace game

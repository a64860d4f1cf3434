// Turns definitions, texts, pools and tiers into rewards.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/rewards/reward_base.h"
#include "game/rewards/reward_blacklist.h"
#include "game/rewards/reward_definition.h"
#include "game/rewards/reward_pool.h"

namespace game {

class RewardBundle;
class RewardCurrency;
enum class AssetBundleType : int32_t;

// Holds one authored pool for each tier. Every factory returns null where it finds nothing to make.
class RewardManager : public ManagerSingleton<RewardManager> {
	COMPONENT(RewardManager, ManagerSingleton<RewardManager>)
	FIELDS(m_reward_pools)

	// What an exchange for a video needs: rewards claimed, player level, and seconds since the last purchase,
	// offerwall or video.
	static constexpr int32_t MIN_INCENT_NUM = 7;
	static constexpr int32_t VIDEO_LEVEL_REQUIREMENT = 5;
	static constexpr double VIDEO_COOLDOWN = 86400;

	// ---- Records
	static Ptr<RewardBase> create_reward(const Ptr<RewardDefinition>& definition, RewardSource source);
	template<class T>
	static Ptr<T> create_reward(const Ptr<RewardDefinition>& definition, RewardSource source)
	{
		return std::dynamic_pointer_cast<T>(create_reward(definition, source));
	}
	// These two draw a definition of the currency from the tier's pool, or from the first pool that has one.
	static Ptr<RewardCurrency> create_reward(TierType tier_type, CurrencyType currency_type,
	                                         RewardSource source);
	static Ptr<RewardCurrency> create_reward(CurrencyType currency_type, RewardSource source);
	static Ptr<RewardBase> create_reward_random(TierType tier_type, RewardSource source,
	                                            const RewardBlacklist& blacklist = {});

	// ---- Bundles
	// A plain RewardDefinition gives a random bundle of its tier.
	static Ptr<RewardBundle> create_rewards(const Ptr<RewardDefinition>& definition, RewardSource source);
	static Ptr<RewardBundle> create_rewards(const RewardDefinitions& definitions,
	                                        RewardSource source); // Bronze
	static Ptr<RewardBundle> create_rewards(TierType tier_type, const RewardDefinitions& definitions,
	                                        RewardSource source);
	// These two grant the whole pool.
	static Ptr<RewardBundle> create_rewards(const Ptr<RewardPool>& pool);
	static Ptr<RewardBundle> create_rewards(const Ptr<RewardPool>& pool, RewardSource source);
	static Ptr<RewardBundle> create_rewards_random(TierType tier_type, RewardSource source,
	                                               const RewardBlacklist& blacklist = {});
	static Ptr<RewardBundle> create_rewards_random(TierType tier_type, const Ptr<RewardPool>& pool,
	                                               RewardSource source);
	// Merges compatible records and sorts them, unless one of them is claimed. Null entries are dropped.
	static Rewards consolidate(Rewards rewards);

	// ---- Definitions as text: "Soft,1200-1225", "Candy,A:8,L:-2", "Rare,Animal", "Bronze,Basic_01_02,Box".
	// A: is the amount, L: the level delta, W: the weight and S: the sort order. Lists are joined with "|".
	static Ptr<RewardDefinition> parse_definition(const std::string& text);
	static Ptr<RewardDefinition> parse_definition(const std::vector<std::string>& tokens);
	static RewardDefinitions parse_definitions(const std::string& text); // also takes a remote variable
	static RewardDefinitions parse_definitions(const std::vector<std::string>& texts, int32_t offset);
	// Looks the id up in the pools, and parses it as a text if none has it.
	static Ptr<RewardDefinition> get_definition(const std::string& unique_id);

	// ---- Pools
	static Ptr<RewardPool> get_pool(TierType tier_type);
	static int32_t
	get_num_rewards(TierType tier_type); // How many a draw yields: Wood 1 to Platinum 6, else 0.
	static std::string get_probability_info(TierType tier_type, bool hide_zero_weights);
	static double get_amount_initial(CurrencyType currency_type, TierType tier_type);

	// ---- Whether the player has a use for it now. Lists must not be empty.
	static bool is_available(const RewardDefinition* definition);
	static bool is_available(const RewardDefinitions& definitions);
	static bool is_available(AnimalType animal_type);
	static bool is_available(CurrencyType currency_type);

	// ---- Exchanging a currency reward for a random other reward of its tier
	static bool IsIncentAvailable();
	static Ptr<RewardBase> create_reward_exchange(const Ptr<RewardCurrency>& reward, RewardSource source);
	// Returns null unless a video may be offered for this reward.
	static Ptr<RewardBase> create_reward_exchange_incent(const Ptr<RewardCurrency>& reward,
	                                                     RewardSource source);
	static int32_t NumRewardsExchanged();
	static void set_NumRewardsExchanged(int32_t count);

	// ---- Content bundles. Only animals need one. Null and empty arguments are not on disk.
	static bool is_available_on_disk(const Ptr<RewardDefinition>& definition);
	static bool is_available_on_disk(const RewardDefinitions& definitions);
	static bool is_available_on_disk(const Ptr<RewardBase>& reward);
	static bool is_available_on_disk(const Rewards& rewards);
	static bool is_available_on_disk(const Ptr<RewardBundle>& bundle);
	static bool is_available_on_disk(const Ptr<RewardPool>& pool);
	static AssetBundleType get_asset_bundle_type(const Ptr<RewardDefinition>& definition);
	static AssetBundleType get_asset_bundle_type(const Ptr<RewardBase>& reward);
	static std::vector<AssetBundleType> get_asset_bundle_types(const RewardDefinitions& definitions);
	static std::vector<AssetBundleType> get_asset_bundle_types(const Rewards& rewards);
	static std::vector<AssetBundleType> get_asset_bundle_types(const Ptr<RewardBundle>& bundle);
	static std::vector<AssetBundleType> get_asset_bundle_types(const Ptr<RewardPool>& pool);

private:
	std::vector<Ptr<RewardPool>> m_reward_pools;
};

} // namespace game

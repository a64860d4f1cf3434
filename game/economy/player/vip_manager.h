// The benefits of paying players.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/economy/player/vip_level.h"
#include "game/rewards/reward_definition_kinds.h"

namespace game {

class Currency;
class ProductCurrencyPremium;
class RewardCurrency;
enum class CurrencySource : int32_t;
enum class IncentType : int32_t;
enum class PurchaseType : int32_t;

// VIP points (the currency VIP) decide the level, which never falls. Its benefits apply while VIP time runs,
// and always at the top level. The currency VIPTime, in hours, is turned into running time as it arrives.
class VIPManager : public ManagerSingleton<VIPManager> {
	COMPONENT(VIPManager, ManagerSingleton<VIPManager>)
	FIELDS(m_levels, m_incent_rewards)

	static constexpr int32_t VIDEO_LEVEL_REQUIREMENT = 5; // player level
	static constexpr double VIDEO_COOLDOWN = 86400; // The video needs a purchase or an ad this recently.

	static void setup();

	// ---- The level
	static int32_t Level();
	static void set_Level(int32_t level); // Ignores a level outside the table.
	static int32_t MaxLevel();
	static bool IsMaxLevel() { return Level() == MaxLevel(); }
	static const VIPLevel* CurrentLevel() { return get_level(Level()); } // Null without a table.
	static bool IsNewLevel() { return s_is_new_level; } // Reached, and not yet seen on the VIP screen.
	static void set_IsNewLevel(bool is_new) { s_is_new_level = is_new; }
	static double Progress();                  // towards the next level, from 0 to 1
	static int32_t RequiredPoints();           // between this level and the next
	static bool IsUnlocked() { return false; } // Purchases do not advertise their VIP points.

	// ---- The time, in seconds of the game clock
	static double EndTime();
	static double SecondsRemaining(); // Negative once it has run out; a year at the top level.

	// ---- The benefits that apply now
	static double CoefficientCurrencyPremium() { return 0; } // This benefit is switched off.
	static double CoefficientOfflineProfit();
	static int32_t NumRewardKey();
	static double SecondsLuckyEvent();

	// ---- The values of any level; 0 outside the table
	static int32_t get_required_points(int32_t level);
	static double get_coefficient_currency_premium(int32_t level);
	static double get_coefficient_offline_profit(int32_t level);
	static int32_t get_num_reward_keys(int32_t level);
	static double get_seconds_lucky_event(int32_t level);

	// ---- Free points or time for a video
	static bool IsIncentAvailable();
	static Ptr<RewardCurrency> create_reward(IncentType); // Null unless the video is available.

private:
	static const VIPLevel* get_level(int32_t level);
	static void add_listeners();
	static void on_currency_vip_changed_listener();
	static void on_currency_vip_time_changed_listener(Currency&, double hours, CurrencySource source);
	static void on_product_currency_premium_purchased_listener(ProductCurrencyPremium& product, PurchaseType,
	                                                           ValidationBehavior*);

	static inline bool s_is_new_level = false;

	std::vector<VIPLevel> m_levels; // Indexed by level; level 0 is a player without VIP.
	std::vector<Ptr<RewardDefinitionCurrency>> m_incent_rewards;
};

} // namespace game

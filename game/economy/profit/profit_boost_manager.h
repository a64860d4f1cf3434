// Boosts that multiply the profit of a lineage's animals for some hours.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/lineage_type.h"
#include "game/enums/profit_boost_bonus_state.h"
#include "game/enums/profit_boost_source.h"

namespace game {

class CurrencyDelta;
class ProfitBoostBonus;
class TimedEffect;
enum class IncentType : int32_t;
enum class TierType : int32_t;

// Keeps each lineage's boost, its two upgrades and its daily counts, and offers a bonus for one day in every
// 3 to 7. Callers take the price before they activate or upgrade. For the lineage Invalid every getter
// returns 0, false, null or Invalid, and every setter does nothing. Times are seconds of the game clock.
class ProfitBoostManager : public ManagerSingleton<ProfitBoostManager> {
	COMPONENT(ProfitBoostManager, ManagerSingleton<ProfitBoostManager>)

	static constexpr double PROFIT_BOOST_WARNING_TIME = 300;
	static constexpr double MULTIPLIER_BASE = 2;
	static constexpr float UPGRADE_MULTIPLIER_INCREMENT = 0.1f;
	static constexpr double UPGRADE_DURATION_BASE = 14400;
	static constexpr double UPGRADE_DURATION_INCREMENT = 600;
	static constexpr int32_t UPGRADE_DURATION_PRICE = 5; // Prices are in premium currency.
	static constexpr int32_t UPGRADE_DURATION_PRICE_INCREMENT = 1;
	static constexpr int32_t UPGRADE_DURATION_MAX_PRICE = 10;
	static constexpr int32_t UPGRADE_DURATION_MAX_LEVEL = 999;
	static constexpr int32_t UPGRADE_MULTIPLIER_PRICE = 5;
	static constexpr int32_t UPGRADE_MULTIPLIER_PRICE_INCREMENT = 1;
	static constexpr int32_t UPGRADE_MULTIPLIER_MAX_PRICE = 10;
	static constexpr int32_t UPGRADE_MULTIPLIER_MAX_LEVEL = 999;
	static constexpr int32_t UPGRADE_LEVEL_REQUIREMENT = 999; // player level
	static constexpr float BONUS_COOLDOWN_DAYS_MIN = 3;
	static constexpr float BONUS_COOLDOWN_DAYS_MAX = 7;
	static constexpr int32_t MAX_ADDITIONS = 1; // These four are per game day.
	static constexpr int32_t MAX_PURCHASES = 6;
	static constexpr int32_t MAX_TOKENS = 6;
	static constexpr int32_t MAX_VIDEOS = 6;

	static void setup();
	static bool IsAvailable() { return false; } // The top bar shows no boost button.

	// ---- The boost
	static void activate_boost(LineageType lineage_type, ProfitBoostSource source); // or extends it
	static CurrencyDelta get_activation_price(); // A token if the player holds one, else premium currency.
	static TimedEffect* ActiveProfitBoost() { return get_profit_bonus(); }
	static TimedEffect* get_profit_bonus(); // of the active lineage
	static TimedEffect* get_profit_bonus(LineageType lineage_type);
	static double get_seconds_remaining(LineageType lineage_type);
	static double get_time_end(LineageType lineage_type);
	static bool is_active(LineageType lineage_type) { return get_seconds_remaining(lineage_type) > 0; }
	static bool is_expiring(LineageType lineage_type);
	// True from an activation until the expired event has been raised.
	static bool get_boost_is_valid(LineageType lineage_type);
	static void set_boost_is_valid(LineageType lineage_type, bool is_valid);

	// ---- The duration upgrade
	static double get_duration(LineageType lineage_type);
	static double get_duration_next(LineageType lineage_type);
	static double get_duration_by_level(int32_t level);
	static CurrencyDelta get_duration_upgrade_price(LineageType lineage_type);
	static int32_t get_upgrade_level_duration(LineageType lineage_type);
	static void set_upgrade_level_duration(LineageType lineage_type, int32_t level);
	static bool is_upgrade_duration_max(LineageType lineage_type);
	static void upgrade_duration(LineageType lineage_type);

	// ---- The multiplier upgrade
	static double get_multiplier(LineageType lineage_type, bool include_bonus);
	static double get_multiplier_next(LineageType lineage_type); // without the bonus
	static double get_multiplier_by_level(LineageType lineage_type, int32_t level, bool include_bonus);
	static CurrencyDelta get_multiplier_upgrade_price(LineageType lineage_type);
	static int32_t get_upgrade_level_multiplier(LineageType lineage_type);
	static void set_upgrade_level_multiplier(LineageType lineage_type, int32_t level);
	static bool is_upgrade_multiplier_max(LineageType lineage_type);
	static void upgrade_multiplier(LineageType lineage_type);

	// ---- Today's activations. An addition is one that extended a running boost.
	static int32_t get_num_additions_done(LineageType lineage_type);
	static int32_t get_num_purchases_made(LineageType lineage_type);
	static int32_t get_num_tokens_used(LineageType lineage_type);
	static int32_t get_num_videos_watched(LineageType lineage_type);
	static int32_t get_num_additions_remaining(LineageType lineage_type);
	static int32_t get_num_purchases_remaining(LineageType lineage_type);
	static int32_t get_num_tokens_remaining(LineageType lineage_type);
	static int32_t get_num_videos_remaining(LineageType lineage_type);
	static double TimeDailyReset();
	static void check_daily_reset();

	// ---- The bonus
	static const game::ProfitBoostBonus* ProfitBoostBonus();                // The one on offer, or null.
	static ProfitBoostBonusState get_bonus_state(LineageType lineage_type); // Invalid without an offer
	static void set_bonus_state(LineageType lineage_type, ProfitBoostBonusState state);
	// The offered tier while the lineage can use it or is using it, else Invalid.
	static TierType get_bonus_tier(LineageType lineage_type);
	static double TimeBonusAvailable();
	static double SecondsUntilBonusAvailable();
	static double SecondsRemainingBonus();
	static void set_DebugBonusTierType(TierType tier_type); // Forces the tier of the next selection.

	static inline engine::Event<LineageType, ProfitBoostSource> on_profit_boost_activated_event;
	static inline engine::Event<LineageType> on_profit_boost_expired_event;
	static inline engine::Event<LineageType> on_profit_boost_upgraded_event;
	static inline engine::Event<> on_profit_boost_bonus_available_event;
	static inline engine::Event<> on_profit_boost_bonus_expired_event;

private:
	static void add_listeners();
	static void on_incent_complete_listener(IncentType incent_type, int32_t points);
	static void on_main_unpause_listener();
	static void on_product_currency_premium_purchased_listener();

	static void clamp_time();
	static engine::Routine expiry_routine();
	static void expire_profit_boost(LineageType lineage_type);

	static void select_bonus();
	static void expire_bonus(bool increment_time);
	static void schedule_bonus_change();

	static inline engine::RoutineSlot s_coroutine_expiry;
	static inline engine::RoutineSlot s_wait_to_expire_bonus;
	static inline engine::RoutineSlot s_wait_to_select_bonus;
};

} // namespace game

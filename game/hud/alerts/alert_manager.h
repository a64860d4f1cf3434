// Counts what waits for the player, for the badges on tabs, buttons and shop entries.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/base/saved_time.h"
#include "game/enums/alert_type.h"
#include "game/enums/suppression_type.h"
#include "game/util/ptr.h"

#include <map>
#include <string>
#include <vector>

namespace game {

class CandyDefinition;
class Currency;
class Quest;
class RewardBase;
class ScreenBase;
enum class CurrencySource : int32_t;
enum class IncentType : int32_t;
enum class TierType : int32_t;

struct AlertEnums {
	static inline const std::vector<AlertType> EMPTY_ALERT_TYPE;
};

// Keeps one count for each alert type. Listeners and a slow poll recompute the counts from the state of the
// features. A suppressed type stays at 0: for the rest of the session, or until a saved cooldown ends.
class AlertManager : public ManagerSingleton<AlertManager> {
	COMPONENT(AlertManager, ManagerSingleton<AlertManager>)
	FIELDS(m_cooldown_suppress_product_pack, m_cooldown_suppress_tapjoy_incent,
	       m_cooldown_suppress_video_incent, m_currency_premium_threshold_tapjoy)

	using AlertTypes = std::vector<AlertType>;

	static constexpr float POLL_RATE = 2; // seconds
	static constexpr engine::Wait WAIT_FOR_POLL{engine::Wait::Update, POLL_RATE};
	static constexpr const char* SAVE_KEY_TIME_END_SUPPRESS = "AlertManager::TimeEndSuppress{0}";
	static constexpr const char* SAVE_KEY_DATE_TAPJOY_INCENT = "AlertManager::DateTapjoyIncent"; // reserved

	static void setup();
	static void refresh();
	static void update_alerts();

	// ---- Counts
	static void set_active(AlertType type, int32_t count);
	static void set_active(AlertType type, bool is_active) { set_active(type, int32_t(is_active)); }
	static int32_t get_num_active(AlertType type);
	static bool is_active(AlertType type) { return get_num_active(type) > 0; }
	static AlertType get_active(const AlertTypes& types); // the first active one, or Invalid
	static bool is_any_active(const AlertTypes& types) { return get_active(types) != AlertType::Invalid; }
	static inline engine::Event<AlertType, int32_t /*count*/> on_alert_active_event; // raised on a change

	// ---- Suppression
	static void suppress(AlertType type, SuppressionType suppression);
	static void suppress(const AlertTypes& types, SuppressionType suppression);
	static void release(AlertType type, SuppressionType suppression); // does not recompute the count
	static bool is_suppressed(AlertType type);
	static bool is_on_cooldown(AlertType type) { return get_suppress_seconds_remaining(type) > 0; }
	static double get_suppress_seconds_remaining(AlertType type);
	// Crates of a suppressed tier are left out of the Reward count.
	static void set_reward_suppressed(TierType tier_type, bool is_suppressed);
	static bool is_reward_suppressed(TierType tier_type);

private:
	static void add_listeners();
	static engine::Routine poll_coroutine();
	static SavedTime suppression_end(AlertType type);

	// ---- The rules, in alert_manager_rules.cpp
	static void update_achievements();
	static void update_animal_gacha();
	static void update_facebook();
	static void update_festival();
	static void update_fortune_wheel();
	static void update_offerwall_points();
	static void update_products();
	static void update_product_animal();
	static void update_product_candy();
	static void update_product_pack();
	static void update_profit_boost();
	static void update_quest();
	static void update_queue_candy();
	static void update_queue_egg();
	static void update_quick_buy_increment(int32_t level_previous, int32_t level);
	static void update_reward();
	static void update_tapjoy_incent();
	static void update_tournament();
	static void update_video_event();
	static void update_video_incent();
	static void update_vip();

	// ---- Listeners, in alert_manager_listeners.cpp
	static void on_currency_reward_key_changed_listener(Currency& currency, double change, CurrencySource);
	static void on_currency_vip_changed_listener();
	static void on_habitat_acquired_listener();
	static void on_incent_displayed_listener(IncentType type);
	static void on_points_changed_listener(IncentType type);
	static void on_video_conditions_changed_listener(IncentType type);
	static void on_quest_progress_listener(const Ptr<Quest>& quest);
	static void on_reward_claimed_listener(const Ptr<RewardBase>& reward);
	static void on_screen_show_listener(ScreenBase* screen);
	static void on_ui_incent_listener(IncentType type);

	double m_cooldown_suppress_product_pack = 0;    // seconds
	double m_cooldown_suppress_tapjoy_incent = 0;   // seconds
	double m_cooldown_suppress_video_incent = 0;    // seconds
	double m_currency_premium_threshold_tapjoy = 0; // TapjoyIncent shows below this premium balance

	static inline std::map<AlertType, int32_t> s_alerts;
	static inline std::map<AlertType, bool> s_is_suppressed_session;
	static inline std::map<AlertType, double> s_cooldowns_suppress; // seconds
	static inline std::map<AlertType, std::string> s_save_keys_time_end_suppress;
	static inline std::map<TierType, bool> s_is_suppressed_reward;
	static inline Ptr<CandyDefinition> s_candy_definition_video_free; // the one last seen
	static inline engine::RoutineSlot s_coroutine_poll;
};

} // namespace game

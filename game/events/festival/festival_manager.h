// Runs the festivals: events of a few days with their own currency, tracks of rewards, perk and decorations.
#pragma once

#include "engine/core/event.h"
#include "engine/values/date.h"
#include "game/base/manager_singleton.h"
#include "game/enums/feature_state.h"
#include "game/enums/festival_type.h"
#include "game/enums/loc_key_type.h"
#include "game/enums/tier_type.h"
#include "game/events/festival/festival_definition.h"
#include "game/util/ptr.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

class Animal;
class CandyDefinition;
class CurrencyDelta;
class Egg;
class LuckyEvent;
class MetaObjective;
class ProductBase;
class ProductStandard;
class RewardBase;
class RewardBundle;

// At most one festival is current: a new player's initial one, then the first entry of the remote schedule
// that has not ended. It goes through Preview, Active and, while rewards wait, Concluding. Its end wipes its
// currency and its claims.
class FestivalManager : public ManagerSingleton<FestivalManager> {
	COMPONENT(FestivalManager, ManagerSingleton<FestivalManager>)
	FIELDS(m_definitions)

	using Definitions = std::vector<Ptr<FestivalDefinition>>;
	using MetaObjectives = std::vector<Ptr<MetaObjective>>;

	static constexpr double SECONDS_EXPIRING = 172800; // countdowns change color below this

	// Not raised when a festival ends, unless the next one has already reached its preview.
	static inline engine::Event<> on_festival_state_changed_event;
	static inline engine::Event<> on_festival_ended_event; // The next one is current by then, if any.
	// Raised whenever the perk that applies changes, so at the end of a festival too.
	static inline engine::Event<> on_perk_changed_event;
	// Raised only when more rewards are ready than before.
	static inline engine::Event<bool /*is a track's final reward ready*/> on_festival_reward_available_event;
	static inline engine::Event<> on_num_rewards_ready_changed_event;

	static void setup();
	static void refresh();
	static void check_asset_bundles();

	// ---- State. It is Invalid below the unlock level and while content is missing.
	static game::FeatureState FeatureState();
	static bool IsActive() { return FeatureState() == game::FeatureState::Active; }
	static bool IsConcluding() { return FeatureState() == game::FeatureState::Concluding; }
	static bool IsPreview() { return FeatureState() == game::FeatureState::Preview; }
	static bool IsUnlocked();
	static int32_t PlayerLevelRequirement();
	static bool IsWaitingForAssetBundle() { return s_is_waiting_for_asset_bundle; }

	// ---- Time
	static engine::Date DateActive() { return s_dates.active; }
	static double TimeActive() { return s_time_active; } // DateActive() in seconds of the game clock
	// Until the end of the state, locked or not. Returns a year if there is no such date ahead.
	static double SecondsRemaining();
	// SecondsRemaining() for labels: 0 instead of the year, and 0 while the state is Invalid.
	static double SecondsCountdown();
	// The distance to the start of a state, also once it has passed. Invalid stands for the end.
	static double get_seconds_until_state(game::FeatureState state);

	// ---- The current festival. Without one these return Invalid, null or a fallback.
	static FestivalType ActiveFestivalType();
	static AnimalType ActiveAnimalType();
	static Ptr<PerkDefinition> ActivePerk(); // in any state; PerkManager applies it only while Active
	static std::string get_loc_key(LocKeyType type);
	static Ptr<DecorationDefinition> get_definition(DecorationType type);
	static std::string get_sprite_name(DecorationType type);
	static const Definitions& get_definitions() { return Data()->m_definitions; }

	// ---- Saved values
	static bool IsInitialComplete();
	static void set_IsInitialComplete(bool is_complete);
	static FestivalType CachedFestivalType(); // the festival whose balance and claims the save holds
	static engine::Date CachedDateActive();
	static engine::Date CachedDateEnd();

	// ---- Tracks
	static const MetaObjectives& get_meta_objectives() { return s_meta_objectives; } // entries may be null
	// Returns whether the festival takes currency and a step asks for more than the player has.
	static bool can_use_currency();
	static int32_t NumRewardsReady() { return s_num_rewards_ready; }
	static const Ptr<MetaObjective>& ActiveMetaObjective() { return s_active_meta_objective; } // may be null
	static const Ptr<ObjectiveDefinition>& ActiveObjective() { return s_active_objective; }    // may be null
	// For analytics: returns the goal of the step that pays the bundle, or the sum of a track's goals for its
	// final reward. `objective_index` becomes track + step / 10, or -1 for any other bundle.
	static double get_currency_festival_required(const Ptr<RewardBundle>& bundle, float& objective_index);

	// ---- Festival currency for one action, whatever the state. Only a positive result is an amount; null
	// arguments and a missing festival give 0.
	static double get_currency_festival_per_animal(const Ptr<Animal>& animal);
	static double get_currency_festival_per_animal(Rarity rarity);
	static double get_currency_festival_per_animal_evolve(const Ptr<Animal>& animal);
	static double get_currency_festival_per_animal_evolve(Rarity rarity);
	static double get_currency_festival_per_animal_gacha(TierType tier_type);
	static double get_currency_festival_per_candy(const Ptr<CandyDefinition>& definition);
	static double get_currency_festival_per_candy(int32_t level_delta);
	static double get_currency_festival_per_currency_premium(const CurrencyDelta& price);
	static double get_currency_festival_per_currency_premium(double amount);
	static double get_currency_festival_per_egg_hatch(const Ptr<Egg>& egg);
	static double get_currency_festival_per_egg_hatch(EggType egg_type);
	static double get_currency_festival_per_fortune_wheel(bool is_jackpot);
	static double get_currency_festival_per_lucky_event(const Ptr<LuckyEvent>& lucky_event);
	static double get_currency_festival_per_lucky_event(LuckyEventType type);
	static double get_currency_festival_per_merge_combo(int32_t length);
	static double get_currency_festival_per_product(const ProductBase* product); // at its current price
	static double get_currency_festival_per_product(const ProductStandard* product,
	                                                const CurrencyDelta& price);
	static double get_currency_festival_per_reward_bundle(TierType tier_type);

private:
	struct Dates {
		engine::Date preview;
		engine::Date active;
		engine::Date concluding;
		engine::Date end;
	};

	static void add_listeners();
	static void add_currency_listeners();
	static void on_asset_bundles_changed_listener();
	static void on_currency_festival_changed_listener();
	static void on_player_level_changed_listener();
	static void on_reward_claimed_listener(const Ptr<RewardBase>& reward);

	static void set_definition();
	static void set_definition_initial();
	static void set_definition(FestivalType type, engine::Date date_active);
	static std::optional<Dates> get_dates(const FestivalDefinition& definition, engine::Date date_active);
	static void cache_festival(FestivalType type, const Dates& dates);
	static void clear_definition();
	static void clear_data();
	static void advance_festival();
	static void update_state();
	static void wait_to_update_state(double seconds);
	static void wait_to_advance_festival();

	static void setup_meta_objectives();
	static void count_num_rewards_ready();
	static void set_meta_objective_in_progress();

	static inline Ptr<FestivalDefinition> s_definition;
	static inline MetaObjectives s_meta_objectives;
	static inline Ptr<MetaObjective> s_active_meta_objective;
	static inline Ptr<ObjectiveDefinition> s_active_objective;
	static inline game::FeatureState s_feature_state = game::FeatureState::Invalid; // from the dates alone
	static inline game::FeatureState s_feature_state_previous = game::FeatureState::Invalid; // last announced
	static inline FestivalType s_festival_type_initial = FestivalType::Invalid;
	static Dates s_dates;
	static inline double s_time_active = 0;
	static inline int32_t s_num_rewards_ready = 0;
	static inline bool s_is_waiting_for_asset_bundle = false;
	static inline engine::RoutineSlot s_wait_to_advance_festival;
	static inline engine::RoutineSlot s_wait_to_update_state;

	Definitions m_definitions;
};

} // namespace game

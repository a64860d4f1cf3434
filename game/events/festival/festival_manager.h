// Runs the seasonal festivals.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/feature_state.h"
#include "game/enums/festival_type.h"
#include "game/enums/loc_key_type.h"
#include "game/enums/tier_type.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class PerkDefinition;
class ProductBase;
class Egg;

// Placeholder: the festival schedule, state and rewards are not implemented.
class FestivalManager : public ManagerSingleton<FestivalManager> {
	COMPONENT(FestivalManager, ManagerSingleton<FestivalManager>)
	static void setup() {}
	static void refresh() {}
	static game::FeatureState FeatureState() { return game::FeatureState::Invalid; }
	static bool IsActive() { return FeatureState() == game::FeatureState::Active; }
	static FestivalType ActiveFestivalType() { return FestivalType::Invalid; }
	static std::string get_loc_key(LocKeyType type)
	{
		return type == LocKeyType::Title ? "TITLE_FESTIVALS" : "";
	}
	static double get_currency_festival_per_product(const ProductBase*) { return 0; }
	static inline engine::Event<> on_festival_state_changed_event;
	static double get_currency_festival_per_egg_hatch(const std::shared_ptr<Egg>&) { return 0; }
	static double get_currency_festival_per_animal(const Ptr<Animal>&) { return 0; }
	static double get_currency_festival_per_animal_evolve(const Ptr<Animal>&) { return 0; }
	static double get_currency_festival_per_animal_gacha(TierType) { return 0; }
	static double TimeActive() { return 0; }
	static double get_currency_festival_per_fortune_wheel(bool /*is_jackpot*/) { return 0; }
	static double get_currency_festival_per_reward_bundle(TierType) { return 0; }
	static int32_t PlayerLevelRequirement() { return INT32_MAX; }      // Placeholder: no level unlocks it.
	static std::shared_ptr<PerkDefinition> ActivePerk() { return {}; } // Placeholder: no festival runs.
	static bool IsUnlocked() { return false; }
	static double SecondsRemaining() { return 0; }
	static int32_t NumRewardsReady() { return 0; }
	static inline engine::Event<> on_festival_reward_available_event;
};

} // namespace game

// Runs the animal gacha, a random draw of animals.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/enums/rarity.h"
#include "game/enums/tier_type.h"

namespace game {

// Placeholder: the gacha's animal pool and spins are not implemented.
class AnimalGachaManager : public ManagerSingleton<AnimalGachaManager> {
	COMPONENT(AnimalGachaManager, ManagerSingleton<AnimalGachaManager>)
	static void setup() {}
	static void refresh() {}
	static bool IsUnlocked() { return false; }
	static Rarity get_rarity_min(TierType) { return Rarity::Invalid; }
	static int32_t PlayerLevelRequirement() { return INT32_MAX; } // Placeholder: no level unlocks it.
};

} // namespace game

// Lasting advantages.
#pragma once

#include "game/enums/perk_type.h"
#include "game/enums/product_type.h"

namespace game {

class Animal;
class Egg;
enum class AnimalCategory : int32_t;
enum class AnimalType : int32_t;
enum class RewardSource : int32_t;
enum class TierType : int32_t;

class PerkManager {
public:
	static void setup() {}
	static double get_total_value(PerkType, ProductType) { return 0; }
	static double get_total_value(PerkType) { return 0; }
	// Placeholder: no perk is ever active.
	static double get_total_value(PerkType, const Animal&) { return 0; }
	static double get_total_value(PerkType, AnimalCategory) { return 0; }
	static double get_total_value(PerkType, AnimalType) { return 0; }
	static double get_total_value(PerkType, const Egg&) { return 0; }
	static double get_total_value(PerkType, TierType, RewardSource) { return 0; }
};

} // namespace game

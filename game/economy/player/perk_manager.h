// Tells the game's rules how the running festival's perk changes them.
#pragma once

#include "game/enums/perk_type.h"

#include <span>

namespace game {

class Animal;
class Egg;
class PerkDefinition;
struct PerkMetaData;
enum class AnimalCategory : int32_t;
enum class AnimalType : int32_t;
enum class LineageType : int32_t;
enum class LuckyEventType : int32_t;
enum class ProductType : int32_t;
enum class RewardSource : int32_t;
enum class TierType : int32_t;

// A total is 0 when no perk applies; each caller applies any other total in its own way. Nothing is saved.
class PerkManager {
public:
	struct Total {
		double additive = 0;
		double coefficient = 1;
		double value() const;
		bool is_active() const { return additive != 0 || coefficient != 1; }
	};

	static void setup();

	static double get_total_value(const PerkMetaData& query);
	static double get_total_value(PerkType type);
	static double get_total_value(PerkType type, const Animal& animal);
	static double get_total_value(PerkType type, AnimalCategory animal_category);
	static double get_total_value(PerkType type, AnimalType animal_type);
	static double get_total_value(PerkType type, const Egg& egg);
	static double get_total_value(PerkType type, LineageType lineage_type);
	static double get_total_value(PerkType type, LuckyEventType lucky_event_type);
	static double get_total_value(PerkType type, ProductType product_type);
	static double get_total_value(PerkType type, TierType tier_type);
	static double get_total_value(PerkType type, TierType tier_type, RewardSource reward_source);

	static bool is_active(const PerkMetaData& query);
	static bool is_active(PerkType type);
	static bool is_active(PerkType type, LuckyEventType lucky_event_type);
	static bool is_active(PerkType type, ProductType product_type);
	static bool is_any_active(std::span<const PerkType> types);

	// Combines those of the given perks that match the query. Null entries are skipped.
	static Total get_total(std::span<const PerkDefinition* const> perks, const PerkMetaData& query);
};

} // namespace game

// The gacha's entries of one rarity.
#pragma once

#include "game/enums/lineage_type.h"
#include "game/enums/rarity.h"
#include "game/events/gacha/animal_gacha_entry.h"

#include <map>
#include <vector>

namespace game {

// Its weight is the chance of its rarity for the tier that is being spun. A spin draws a puddle first, and
// then one of its entries of the active lineage.
class AnimalGachaPuddle : public IWeightedObject {
public:
	using Entries = std::vector<Ptr<AnimalGachaEntry>>;

	// The inputs of the weight rule. Spins are those of the active lineage.
	struct WeightFactors {
		float DecayConsecutiveRarity_01 = 0;
		float DecayConsecutiveRarity_03 = 0;
		int32_t LifetimeSpins = 0;
		int32_t NextValidLifetimeSpinsRarity_05_Bronze = 0;
		int32_t NextValidLifetimeSpinsRarity_05_Silver = 0;
		int32_t NextValidLifetimeSpinsRarity_05_Gold = 0;
		int32_t NumConsecutiveRarity_01 = 0;
		int32_t NumConsecutiveRarity_03 = 0;
		game::Rarity Rarity = game::Rarity::Invalid;
		game::Rarity RarityMin = game::Rarity::Invalid;
		game::TierType TierType = game::TierType::Invalid;
		int32_t WeightBase = 0;
		int32_t WeightBaseTotal = 0;

		int32_t calculate_weight(AnimalGachaWeightReason* reason = nullptr) const;
	};

	AnimalGachaPuddle(game::Rarity rarity, const Entries& entries);

	game::Rarity Rarity() const { return m_rarity; }
	int32_t Weight() const override { return m_weight; }
	void cache_weight() override { m_weight = calculate_weight(); }
	int32_t calculate_weight(AnimalGachaWeightReason* reason = nullptr) const; // 0 if no entry can be drawn
	bool is_match(const Ptr<AnimalGachaEntry>& entry, LineageType lineage_type) const;
	Ptr<AnimalGachaEntry> get_random_weighted_entry() const; // null if no candidate has a weight
	int32_t get_num_new() const; // how many species that the player lacks have a weight

private:
	const Entries& active_entries() const;

	game::Rarity m_rarity;
	int32_t m_weight = 0;
	std::map<LineageType, Entries> m_entries_per_lineage;
};

} // namespace game

#include "game/events/gacha/animal_gacha_puddle.h"

#include "game/animals/animal_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/util/enum_list.h"

#include <algorithm>
#include <cmath>

namespace game {

using Reason = AnimalGachaWeightReason;

// ---- The rule

static bool is_legendary_on_cooldown(const AnimalGachaPuddle::WeightFactors& factors)
{
	switch (factors.TierType) {
	case TierType::Bronze: return factors.LifetimeSpins < factors.NextValidLifetimeSpinsRarity_05_Bronze;
	case TierType::Silver: return factors.LifetimeSpins < factors.NextValidLifetimeSpinsRarity_05_Silver;
	case TierType::Gold: return factors.LifetimeSpins < factors.NextValidLifetimeSpinsRarity_05_Gold;
	default: return false;
	}
}

// Returns the share of the tier's total weight that a run of its lowest rarity takes from that rarity.
static float get_decay(const AnimalGachaPuddle::WeightFactors& factors)
{
	if (factors.Rarity != factors.RarityMin) return 0;
	if (factors.Rarity == Rarity::Common)
		return factors.DecayConsecutiveRarity_01 * float(factors.NumConsecutiveRarity_01);
	if (factors.Rarity == Rarity::Rare)
		return factors.DecayConsecutiveRarity_03 * float(factors.NumConsecutiveRarity_03);
	return 0;
}

int32_t AnimalGachaPuddle::WeightFactors::calculate_weight(Reason* reason) const
{
	Reason reasons = Reason::None;
	int32_t weight = WeightBase;
	if (Rarity == game::Rarity::Legendary && is_legendary_on_cooldown(*this)) {
		reasons = Reason::IsOnCooldownRarity_05;
		weight = 0;
	} else if (const float decay = get_decay(*this); decay > 0) {
		reasons = Reason::Decay;
		const double loss = std::nearbyint(decay * float(WeightBaseTotal)); // halves to even
		weight = int32_t(std::clamp<double>(weight - loss, 0, INT32_MAX));
	}
	if (reason) *reason = reasons;
	return weight;
}

// ---- The puddle

AnimalGachaPuddle::AnimalGachaPuddle(game::Rarity rarity, const Entries& entries) : m_rarity(rarity)
{
	for (const LineageType lineage : EnumList::all<LineageType>()) {
		Entries& matches = m_entries_per_lineage[lineage] = entries;
		std::erase_if(matches, [&](const auto& entry) { return !is_match(entry, lineage); });
	}
}

bool AnimalGachaPuddle::is_match(const Ptr<AnimalGachaEntry>& entry, LineageType lineage_type) const
{
	return entry && entry->Definition() && entry->Definition()->Rarity() == m_rarity &&
	       LineageManager::get_lineage_type(entry->Definition()) == lineage_type;
}

const AnimalGachaPuddle::Entries& AnimalGachaPuddle::active_entries() const
{
	const auto at = m_entries_per_lineage.find(LineageManager::ActiveLineageType());
	return at == m_entries_per_lineage.end() ? AnimalGachaEntry::EMPTY_ARRAY : at->second;
}

int32_t AnimalGachaPuddle::calculate_weight(Reason* reason) const
{
	using Manager = AnimalGachaManager;
	const TierType tier = Manager::ActiveTierType;
	const WeightFactors factors{
	    .DecayConsecutiveRarity_01 = Manager::DecayConsecutiveRarity_01(),
	    .DecayConsecutiveRarity_03 = Manager::DecayConsecutiveRarity_03(),
	    .LifetimeSpins = Statistics::get_num_gacha_spins(LineageManager::ActiveLineageType()),
	    .NextValidLifetimeSpinsRarity_05_Bronze = Manager::NextValidLifetimeSpinsRarity_05_Bronze(),
	    .NextValidLifetimeSpinsRarity_05_Silver = Manager::NextValidLifetimeSpinsRarity_05_Silver(),
	    .NextValidLifetimeSpinsRarity_05_Gold = Manager::NextValidLifetimeSpinsRarity_05_Gold(),
	    .NumConsecutiveRarity_01 = Manager::NumConsecutiveRarity_01,
	    .NumConsecutiveRarity_03 = Manager::NumConsecutiveRarity_03,
	    .Rarity = m_rarity,
	    .RarityMin = Manager::get_rarity_min(tier),
	    .TierType = tier,
	    .WeightBase = Manager::get_weight_base(tier, m_rarity),
	    .WeightBaseTotal = Manager::get_weight_base_total(tier)};
	const int32_t weight = factors.calculate_weight(reason);
	if (WeightedObjectHelper::get_total_weight(active_entries()) > 0) return weight;
	if (reason) *reason = *reason | Reason::Empty;
	return 0;
}

int32_t AnimalGachaPuddle::get_num_new() const
{
	return int32_t(std::ranges::count_if(active_entries(), [](const auto& entry) {
		return !AnimalManager::is_acquired(entry->AnimalType()) && entry->calculate_weight() > 0;
	}));
}

Ptr<AnimalGachaEntry> AnimalGachaPuddle::get_random_weighted_entry() const
{
	if (AnimalManager::is_forced_unaquired()) {
		Entries missing = active_entries();
		std::erase_if(missing,
		              [](const auto& entry) { return AnimalManager::is_acquired(entry->AnimalType()); });
		// This is null if none of them can be drawn now. The spin then fails, and its price is refunded.
		if (!missing.empty()) return WeightedObjectHelper::get_random_weighted_entry(missing);
	}
	return WeightedObjectHelper::get_random_weighted_entry(active_entries());
}

} // namespace game

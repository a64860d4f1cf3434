#include "game/events/gacha/animal_gacha_entry.h"

#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/events/gacha/animal_gacha_manager.h"

namespace game {

// ---- The rule

bool AnimalGachaEntry::WeightFactors::IsOnCooldown() const
{
	switch (TierType) {
	case game::TierType::Bronze: return LifetimeSpins < NextValidLifetimeSpinsBronze;
	case game::TierType::Silver: return LifetimeSpins < NextValidLifetimeSpinsSilver;
	case game::TierType::Gold: return LifetimeSpins < NextValidLifetimeSpinsGold;
	default: return true;
	}
}

bool AnimalGachaEntry::WeightFactors::IsDuplicatesBanned() const
{
	return TierType != game::TierType::Bronze &&
	       LifetimeSpinsSilver <= LIFETIME_SPIN_COUNT_NON_DUPLICATE_SILVER &&
	       PercentAcquired <= ThresholdPercentAcquiredNonDuplicate;
}

int32_t AnimalGachaEntry::WeightFactors::calculate_weight(AnimalGachaWeightReason* reason) const
{
	using enum AnimalGachaWeightReason;
	AnimalGachaWeightReason reasons = None;
	if (!IsGacha) reasons = reasons | AnimalIsNotGacha;
	if (!IsUnlocked) reasons = reasons | AnimalIsLocked;
	if (!IsAvailableOnDisk) reasons = reasons | AnimalIsNotAvailableOnDisk;
	if (IsOnCooldown()) reasons = reasons | AnimalIsOnCooldown;
	if (IsAcquired && IsDuplicatesBanned()) reasons = reasons | DuplicateBanned;
	if (reason) *reason = reasons;
	return reasons == None ? GachaWeight : 0;
}

// ---- The entry

AnimalGachaEntry::AnimalGachaEntry(Ptr<AnimalDefinition> definition) : m_definition(std::move(definition))
{
	if (!m_definition) return;
	const std::string& id = m_definition->UniqueID();
	NextValidLifetimeSpinsBronze.set_key("AnimalGachaEntry::NextValidLifetimeSpinsBronze" + id);
	NextValidLifetimeSpinsSilver.set_key("AnimalGachaEntry::NextValidLifetimeSpinsSilver" + id);
	NextValidLifetimeSpinsGold.set_key("AnimalGachaEntry::NextValidLifetimeSpinsGold" + id);
}

AnimalType AnimalGachaEntry::AnimalType() const
{
	return m_definition ? m_definition->AnimalType() : game::AnimalType::Invalid;
}

int32_t AnimalGachaEntry::calculate_weight(AnimalGachaWeightReason* reason) const
{
	const LineageType lineage = LineageManager::ActiveLineageType();
	const TierType tier = AnimalGachaManager::ActiveTierType;
	const int32_t weight = m_definition ? m_definition->GachaWeight() : 0;
	const WeightFactors factors{
	    .GachaWeight = weight,
	    .IsAcquired = m_definition && Statistics::is_acquired(AnimalType()),
	    .IsAvailableOnDisk = AnimalManager::is_available_on_disk(m_definition),
	    .IsGacha = weight > 0,
	    .IsUnlocked = HabitatManager::is_unlocked(AnimalType()),
	    .LifetimeSpins = Statistics::get_num_gacha_spins(lineage),
	    .LifetimeSpinsSilver = Statistics::get_num_gacha_spins(lineage, TierType::Silver),
	    .NextValidLifetimeSpinsBronze = NextValidLifetimeSpinsBronze,
	    .NextValidLifetimeSpinsSilver = NextValidLifetimeSpinsSilver,
	    .NextValidLifetimeSpinsGold = NextValidLifetimeSpinsGold,
	    // Bronze draws ignore this share, and counting it for each species takes long.
	    .PercentAcquired =
	        tier == TierType::Bronze ? 0 : AnimalGachaManager::calculate_percent_acquired(tier),
	    .TierType = tier,
	    .ThresholdPercentAcquiredNonDuplicate = AnimalGachaManager::ThresholdPercentAcquiredNonDuplicate()};
	return factors.calculate_weight(reason);
}

void AnimalGachaEntry::set_cooldowns(int32_t num_spins)
{
	const auto start = [&](Saved<int32_t>& next_valid, int32_t cooldown) {
		(next_valid = num_spins) += cooldown; // saturates
	};
	start(NextValidLifetimeSpinsBronze, COOLDOWN_SPINS_BRONZE);
	start(NextValidLifetimeSpinsSilver, COOLDOWN_SPINS_SILVER);
	start(NextValidLifetimeSpinsGold, COOLDOWN_SPINS_GOLD);
}

} // namespace game

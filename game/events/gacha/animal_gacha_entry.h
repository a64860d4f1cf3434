// One species in the gacha's draw, with its cooldowns.
#pragma once

#include "game/enums/tier_type.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"
#include "game/util/weighted_object.h"

namespace game {

class AnimalDefinition;
enum class AnimalType : int32_t;

// Flags that say why a weight is zero or reduced.
enum class AnimalGachaWeightReason : int32_t {
	Invalid = -1,
	None = 0,
	AnimalIsLocked = 1,
	AnimalIsNotAvailableOnDisk = 2,
	AnimalIsNotGacha = 4,
	AnimalIsOnCooldown = 8,
	DuplicateBanned = 16,
	FestivalDoesNotMatch = 32, // no rule raises it
	Empty = 64,
	Decay = 128,
	IsOnCooldownRarity_05 = 256
};

constexpr AnimalGachaWeightReason operator|(AnimalGachaWeightReason a, AnimalGachaWeightReason b)
{
	return AnimalGachaWeightReason(int32_t(a) | int32_t(b));
}

// Its weight is the species' chance within its rarity, for the tier that is being spun.
class AnimalGachaEntry : public IWeightedObject {
public:
	static constexpr int32_t COOLDOWN_SPINS_BRONZE = 3;
	static constexpr int32_t COOLDOWN_SPINS_SILVER = 3;
	static constexpr int32_t COOLDOWN_SPINS_GOLD = 1;
	static constexpr int32_t LIFETIME_SPIN_COUNT_NON_DUPLICATE_SILVER = 3;
	static inline const std::vector<Ptr<AnimalGachaEntry>> EMPTY_ARRAY;

	// The inputs of the weight rule. Spins are those of the active lineage.
	struct WeightFactors {
		int32_t GachaWeight = 0;
		bool IsAcquired = false; // at any time, not only now
		bool IsAvailableOnDisk = false;
		bool IsGacha = false;
		bool IsUnlocked = false;
		int32_t LifetimeSpins = 0;
		int32_t LifetimeSpinsSilver = 0;
		int32_t NextValidLifetimeSpinsBronze = 0;
		int32_t NextValidLifetimeSpinsSilver = 0;
		int32_t NextValidLifetimeSpinsGold = 0;
		float PercentAcquired = 0; // 0 to 1
		game::TierType TierType = game::TierType::Invalid;
		float ThresholdPercentAcquiredNonDuplicate = 0;

		bool IsOnCooldown() const; // true for a tier that the gacha does not have
		bool IsDuplicatesBanned() const;
		int32_t calculate_weight(AnimalGachaWeightReason* reason = nullptr) const;
	};

	explicit AnimalGachaEntry(Ptr<AnimalDefinition> definition);

	const Ptr<AnimalDefinition>& Definition() const { return m_definition; }
	game::AnimalType AnimalType() const;
	int32_t Weight() const override { return m_weight; }
	void cache_weight() override { m_weight = calculate_weight(); }
	int32_t calculate_weight(AnimalGachaWeightReason* reason = nullptr) const;

	// The lineage's spin count from which a tier may draw this species again.
	Saved<int32_t> NextValidLifetimeSpinsBronze{{}, 0, {.min = 0}};
	Saved<int32_t> NextValidLifetimeSpinsSilver{{}, 0, {.min = 0}};
	Saved<int32_t> NextValidLifetimeSpinsGold{{}, 0, {.min = 0}};
	void set_cooldowns(int32_t num_spins);

private:
	Ptr<AnimalDefinition> m_definition;
	int32_t m_weight = 0;
};

} // namespace game

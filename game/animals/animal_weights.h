// Entries for the weighted draws that decide what hatches and what an animal asks for.
#pragma once

#include "game/board/candy_weight.h"
#include "game/util/ptr.h"
#include "game/util/weighted_object.h"

#include <vector>

namespace game {

enum class AnimalCategory : int32_t;
enum class AnimalType : int32_t;
enum class AssetBundleType : int32_t;

// A hatch chance: the authored weight plus a bonus, times the egg-chance perk.
class AnimalWeight : public IWeightedObject {
public:
	int32_t Weight() const override { return m_cached_weight; }
	int32_t WeightBonus() const { return m_weight_bonus; }
	void set_WeightBonus(int32_t bonus) { m_weight_bonus = bonus; }

protected:
	explicit AnimalWeight(int32_t weight) : m_weight(weight), m_cached_weight(weight) {}
	int32_t get_weight(double perk_total) const;

	int32_t m_weight;
	int32_t m_weight_bonus = 0;
	int32_t m_cached_weight;
};

class AnimalCategoryWeight : public AnimalWeight {
public:
	AnimalCategoryWeight(game::AnimalCategory animal_category, int32_t weight)
	    : AnimalWeight(weight), m_animal_category(animal_category)
	{}
	game::AnimalCategory AnimalCategory() const { return m_animal_category; }
	void cache_weight() override;

private:
	game::AnimalCategory m_animal_category;
};

// Weighs 0 while the species' content bundle is not on disk.
class AnimalTypeWeight : public AnimalWeight {
public:
	AnimalTypeWeight(game::AnimalType animal_type, int32_t weight);
	game::AnimalType AnimalType() const { return m_animal_type; }
	game::AssetBundleType AssetBundleType() const { return m_asset_bundle_type; }
	void cache_weight() override;

private:
	game::AnimalType m_animal_type;
	game::AssetBundleType m_asset_bundle_type;
};

// One feed goal of a player level. The level delta is relative to that level's highest mergeable candy.
class AnimalFeedGoal : public CandyWeight {
public:
	AnimalFeedGoal(int32_t level_delta, int32_t feed_boost_seconds, int32_t weight)
	    : CandyWeight(level_delta, weight), m_feed_boost_seconds(feed_boost_seconds)
	{}
	int32_t FeedBoostSeconds() const { return m_feed_boost_seconds; }

private:
	int32_t m_feed_boost_seconds;
};

// Adds the species with its authored egg weight to the candidates of a hatch. Does nothing if it has no
// definition.
void add_candidate(std::vector<Ptr<AnimalTypeWeight>>& candidates, AnimalType animal_type);

} // namespace game

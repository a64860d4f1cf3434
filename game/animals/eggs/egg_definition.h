// The authored data of one kind of egg.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/animal_category.h"
#include "game/enums/egg_type.h"
#include "game/util/weighted_object.h"

namespace game {

enum class Rarity : int32_t;

// Remote variables override the incubation time, cooldown and weight of the basic types, and the incubation
// time of the hybrid egg. The range of rarities is fixed by the type.
class EggDefinition : public DefinitionBase, public IWeightedObject {
	RECORD(EggDefinition, DefinitionBase)
	FIELDS(m_egg_type, m_animal_category, m_cooldown, m_loc_key_display_name, m_incubate_duration,
	       m_num_acceleration_videos, m_price_base, m_price_coefficient, m_sprite_name, m_texture_name_bottom,
	       m_texture_name_top, m_texture_name_whole, m_weight)

	game::EggType EggType() const { return m_egg_type; }
	game::AnimalCategory AnimalCategory() const { return m_animal_category; } // Invalid means any category.
	std::string DisplayName() const override;
	Rarity RarityMin() const;
	Rarity RarityMax() const;
	bool IsBasic() const;
	bool IsHybrid() const { return m_egg_type == game::EggType::Hybrid; }

	double IncubateDuration() const;                                            // seconds
	int32_t NumAccelerationVideos() const { return m_num_acceleration_videos; } // The limit for one egg.
	double PriceBase() const { return m_price_base; }
	double PriceCoefficient() const { return m_price_coefficient; }
	void set_PriceCoefficient(double coefficient) { m_price_coefficient = coefficient; }

	const std::string& SpriteName() const { return m_sprite_name; }
	const std::string& TextureNameBottom() const { return m_texture_name_bottom; }
	const std::string& TextureNameTop() const { return m_texture_name_top; }
	const std::string& TextureNameWhole() const { return m_texture_name_whole; }

	// ---- The random choice of an egg. A type weighs 0 until CooldownNum() other egg boxes have come since
	// its last one; the hybrid egg always weighs 0.
	int32_t CooldownNum() const;
	int32_t Weight() const override { return m_cached_weight; }
	void set_Weight(int32_t weight) { m_cached_weight = weight; }
	void cache_weight() override;

private:
	game::EggType m_egg_type = game::EggType::Invalid;
	game::AnimalCategory m_animal_category = game::AnimalCategory::Invalid;
	int32_t m_cooldown = 0;
	std::string m_loc_key_display_name;
	double m_incubate_duration = 0;
	int32_t m_num_acceleration_videos = 0;
	double m_price_base = 0;
	double m_price_coefficient = 0;
	std::string m_sprite_name;
	std::string m_texture_name_bottom;
	std::string m_texture_name_top;
	std::string m_texture_name_whole;
	int32_t m_weight = 0;

	int32_t m_cached_weight = 0;
};

} // namespace game

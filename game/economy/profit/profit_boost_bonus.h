// An offer that multiplies the multiplier of a profit boost.
#pragma once

#include "game/enums/profit_boost_bonus_state.h"
#include "game/enums/tier_type.h"
#include "game/text/string_cache.h"
#include "game/util/weighted_object.h"

namespace game {

// One entry of the weighted draw for an offer. Its value is a factor on top of the boost's own
// multiplier: a boost of 2 with the Silver value 5 gives 10.
class ProfitBoostBonus : public WeightedObject {
public:
	using State = ProfitBoostBonusState;

	ProfitBoostBonus(game::TierType tier_type, int32_t weight)
	    : WeightedObject(weight), m_tier_type(tier_type)
	{}

	game::TierType TierType() const { return m_tier_type; }
	std::string DisplayName() const { return StringCache::DISPLAY_NAMES_PROFIT_BOOST_BONUS[m_tier_type]; }
	double Value() const
	{
		switch (m_tier_type) {
		case game::TierType::Bronze: return 2.5;
		case game::TierType::Silver: return 5;
		case game::TierType::Gold: return 7.5;
		case game::TierType::Platinum: return 10;
		// Any other tier is worth 0, which select_bonus rejects, as it requires more than the base
		// multiplier of 2.
		default: return 0;
		}
	}

private:
	game::TierType m_tier_type;
};

} // namespace game

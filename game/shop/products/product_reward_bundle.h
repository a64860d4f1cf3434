// A crate of rewards that is bought with keys.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/enums/tier_type.h"

namespace game {

// Placeholder: the product is not implemented, and the catalogue lists none.
class ProductRewardBundle {
public:
	static constexpr const char* CLASS_NAME = "ProductRewardBundle";
	game::TierType TierType() const { return game::TierType::Invalid; }
	CurrencyDelta Price() const { return {}; }
};

} // namespace game

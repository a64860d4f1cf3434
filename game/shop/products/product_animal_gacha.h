// A draw of an animal.
#pragma once

#include "engine/core/event.h"
#include "game/enums/lineage_type.h"
#include "game/enums/purchase_type.h"
#include "game/enums/tier_type.h"

namespace game {

class CurrencyDelta;
class ValidationBehavior;

class ProductAnimalGacha {
public:
	game::LineageType LineageType() const { return game::LineageType::Invalid; }
	game::TierType TierType() const { return game::TierType::Invalid; }

	static inline engine::Event<ProductAnimalGacha&, const CurrencyDelta& /*price*/, PurchaseType,
	                            ValidationBehavior* /*source*/>
	    on_product_animal_gacha_purchased_event;
};

} // namespace game

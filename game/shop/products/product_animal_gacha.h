// A draw of an animal.
#pragma once

#include "engine/core/event.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/enums/lineage_type.h"
#include "game/enums/purchase_type.h"
#include "game/enums/tier_type.h"

namespace game {

class ValidationBehavior;

// Placeholder: the product is not implemented, and the catalogue lists none.
class ProductAnimalGacha {
public:
	static constexpr const char* CLASS_NAME = "ProductAnimalGacha";
	bool IsAvailable() const { return false; }
	CurrencyDelta Price() const { return {}; }
	game::LineageType LineageType() const { return game::LineageType::Invalid; }
	game::TierType TierType() const { return game::TierType::Invalid; }

	static inline engine::Event<ProductAnimalGacha&, const CurrencyDelta& /*price*/, PurchaseType,
	                            ValidationBehavior* /*source*/>
	    on_product_animal_gacha_purchased_event;
};

} // namespace game

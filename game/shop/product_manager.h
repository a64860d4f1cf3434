// All that is for sale.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/enums/currency_type.h"

namespace hadrix {
struct IAPOffer;
}

namespace game {

class ProductIAP;

class ProductManager : public ManagerSingleton<ProductManager> {
	COMPONENT(ProductManager, ManagerSingleton<ProductManager>)
	static void setup() {}
	static void localize_strings() {}
	static void set_not_enough_currency_viewed(CurrencyType) {}
	static ProductIAP* get_product(const hadrix::IAPOffer& /*offer*/) { return nullptr; }
	static void refresh() {}
	static double LastPurchaseTime() { return 0; } // Placeholder: purchases are not recorded.
};

} // namespace game

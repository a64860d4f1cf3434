// All that is for sale.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/enums/currency_type.h"

namespace hadrix {
struct IAPOffer;
}

namespace game {

enum class ProductType : int32_t;

class ProductIAP;

class ProductManager : public ManagerSingleton<ProductManager> {
	COMPONENT(ProductManager, ManagerSingleton<ProductManager>)
	static void setup() {}
	static void localize_strings() {}
	static void set_not_enough_currency_viewed(CurrencyType) {}
	static ProductIAP* get_product(const hadrix::IAPOffer& /*offer*/) { return nullptr; }
	static void refresh() {}
	static double LastPurchaseTime() { return 0; } // Placeholder: purchases are not recorded.
	// Placeholder: the products and the shop levels.
	static int32_t get_player_level_requirement(ProductType, CurrencyType) { return 0; }
	static int32_t get_player_level_requirement_queue(ProductType, CurrencyType) { return 0; }
	static int32_t PlayerLevelRequirementShop() { return INT32_MAX; }
	static int32_t get_player_level_requirement_shop_level_up() { return -1; }
	static int32_t ShopLevel() { return -1; }
	static double get_lifetime_currency_premium_purchased() { return 0; }
	static double get_amount_currency_soft_per_currency_premium() { return 250; }
	static inline engine::Event<int32_t /*previous*/, int32_t> on_shop_level_changed_event;
	static bool IsShopUnlocked() { return false; }
	static inline engine::Event<> on_product_pack_changed_event;
};

} // namespace game

// A bundle of coins for gems.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/currencies/product_currency.h"

namespace game {

// A bundle in the shop takes its amount from the shop level. The bundle of sort order 0 is free once on each
// shop level.
class ProductCurrencySoft : public ProductCurrency {
	COMPONENT(ProductCurrencySoft, ProductCurrency)

	// Despite its name, the value is true while the claim is still open.
	static constexpr const char* SAVE_KEY_IS_FREE_CLAIMED = "ProductCurrencySoft::IsFreeClaimed{0}";

	static inline PurchasedEvent<ProductCurrencySoft> on_product_currency_soft_purchased_event;

	bool is_free_available(int32_t shop_level) const;
	void set_free_available(int32_t shop_level, bool is_available);
	static const std::string& get_save_key_is_free_available(int32_t shop_level);

	bool IsAvailable() const override;
	void localize_strings() override;
	void refresh_price() override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductCurrencySoft; }
	game::ProductType ProductType() const override { return game::ProductType::CurrencySoft; }

protected:
	// Refuses a purchase whose price has become free, or is no longer free, since the player saw it.
	bool prepare_purchase(const Arguments& arguments) override;
	void refresh_currency_delta() override;
	void increment_num_purchases(PurchaseType type) override;
	void send_product_purchased_event(const game::CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;
};

} // namespace game

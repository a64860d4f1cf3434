// Sells a larger welcome-back reward.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/currencies/product_currency.h"

namespace game {

// Its price comes from a remote variable; at the default of 0 the product is never offered. The offer also
// ends after too many declines in a row.
class ProductWelcomeBack : public ProductCurrency {
	COMPONENT(ProductWelcomeBack, ProductCurrency)

	static inline PurchasedEvent<ProductWelcomeBack> on_product_welcome_back_double_purchased_event;

	void update_delta(double amount) { set_currency_amount(amount); } // sets the coins that it grants
	void decline() { set_DeclineCounter(std::min(DeclineCounter(), INT32_MAX - 1) + 1); }
	static int32_t DeclineCounter() { return std::max(0, s_decline_counter.get()); }
	static void set_DeclineCounter(int32_t count) { s_decline_counter = std::max(0, count); }
	static int32_t DeclineThreshold(); // 0 or less: declines never end the offer

	void setup() override;
	void localize_strings() override;
	bool IsAvailable() const override;
	int32_t PlayerLevelRequirement() const override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductWelcomeBack; }
	game::ProductType ProductType() const override { return game::ProductType::WelcomeBack; }
	std::string ConfirmDescription_00() const override;

protected:
	bool prepare_purchase(const Arguments& arguments) override;
	void send_product_purchased_event(const game::CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	static inline Saved<int32_t> s_decline_counter{"ProductWelcomeBack::DeclineCounter"};
};

} // namespace game

// Ends the rest of an empty quest slot, for premium currency or a token.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"

namespace game {

// The price rises with the time left, a little less than in proportion. set_price() chooses the slot.
class ProductQuestRefresh : public ProductStandard {
	COMPONENT(ProductQuestRefresh, ProductStandard)

	static const CurrencyDelta PRICE_TOKEN;
	static inline PurchasedEvent<ProductQuestRefresh> on_product_quest_refresh_purchased_event;

	int32_t Index() const { return m_index; }
	// For a slot with no time left these return 0 and an invalid price.
	static double calculate_price_amount(int32_t index, bool* is_affected_by_perk = nullptr);
	static CurrencyDelta get_price(int32_t index, bool* is_affected_by_perk = nullptr);
	const CurrencyDelta& set_price(int32_t index);

	void localize_strings() override;
	bool IsAvailable() const override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductQuestRefresh; }
	game::ProductType ProductType() const override { return game::ProductType::QuestRefresh; }
	std::string ConfirmDescription_00() const override;

protected:
	bool prepare_purchase(const Arguments&) override { return m_index != -1; }
	bool levy_price(CurrencyDelta& price, const Arguments& arguments) override;
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	int32_t m_index = 0;
};

} // namespace game

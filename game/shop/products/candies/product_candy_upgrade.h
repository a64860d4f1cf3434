// Sells better candies in place of a candy box on the board.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class CandyBox;
class CandyDefinition;

// The box to replace is passed among the purchase's arguments. A gem price comes from a remote variable; at
// its default of 0 the product is never offered.
class ProductCandyUpgrade : public ProductStandard {
	COMPONENT(ProductCandyUpgrade, ProductStandard)

	static inline PurchasedEvent<ProductCandyUpgrade> on_product_candy_upgrade_purchased_event;

	void setup() override;
	void set_definition(const Ptr<CandyDefinition>& definition, int32_t amount);
	void set_definitions(const Ptr<CandyDefinition>& definition,
	                     const Ptr<CandyDefinition>& definition_upgrade, int32_t amount);
	const Ptr<CandyDefinition>& Definition() const { return m_definition; } // what the box holds now
	const Ptr<CandyDefinition>& DefinitionUpgrade() const { return m_definition_upgrade; }
	int32_t Amount() const { return m_amount; } // boxes

	// ---- Declining. The gem offer ends after too many declines in a row.
	void decline_box_upgrade(const Ptr<CandyBox>& box, const Ptr<CandyDefinition>& definition);
	static int32_t DeclineBoxPremiumCounter() { return std::max(0, s_decline_box_premium_counter.get()); }
	static void set_DeclineBoxPremiumCounter(int32_t count)
	{
		s_decline_box_premium_counter = std::max(0, count);
	}
	static int32_t DeclineBoxPremiumThreshold();

	bool IsAvailable() const override;
	int32_t PlayerLevelRequirement() const override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductCandyUpgrade; }
	game::ProductType ProductType() const override { return game::ProductType::CandyUpgrade; }
	std::string ConfirmDescription_00() const override;

protected:
	bool prepare_purchase(const Arguments&) override { return m_definition && m_definition_upgrade; }
	bool levy_price(CurrencyDelta& price, const Arguments& arguments) override;
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	static inline Saved<int32_t> s_decline_box_premium_counter{
	    "ProductCandyUpgrade::DeclineBoxPremiumCounter"};

	Ptr<CandyDefinition> m_definition;
	Ptr<CandyDefinition> m_definition_upgrade;
	int32_t m_amount = 1;
};

} // namespace game

// A hybrid egg for sale.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class Egg;

// Offered once the player has hatched a hybrid egg, and while all animal bundles are on disk.
class ProductEggHybrid : public ProductStandard {
	COMPONENT(ProductEggHybrid, ProductStandard)

	static constexpr const char* SAVE_KEY_NUM_PURCHASES = "ProductEggHybrid::NumPurchases";
	// Static, so one subscription covers all instances. Listeners receive the new egg, which the
	// product itself does not store.
	static inline PurchasedEvent<ProductEggHybrid, const Ptr<Egg>&> on_product_egg_hybrid_purchased_event;

	void setup() override;
	void localize_strings() override;
	// A new condition for the sale belongs in get_unavailable_text_flyoff(): any text it returns
	// blocks the product here. The check of the base class must pass as well.
	bool IsAvailable() const override
	{
		return get_unavailable_text_flyoff().empty() && ProductStandard::IsAvailable();
	}
	std::string get_unavailable_text_flyoff() const override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductEggHybrid; }
	game::ProductType ProductType() const override { return game::ProductType::EggHybrid; }
	std::string ConfirmDescription_00() const override;

protected:
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	// One saved count for all instances, under a key without a product id. It goes up by 1 for
	// each egg that deliver() creates.
	static inline Saved<int32_t> s_num_purchases{SAVE_KEY_NUM_PURCHASES, 0, {.min = 0}};
};

} // namespace game

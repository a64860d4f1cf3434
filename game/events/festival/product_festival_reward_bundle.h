// A festival's crate of random rewards.
#pragma once

#include "game/enums/currency_source.h"
#include "game/rewards/reward_pool.h"
#include "game/shop/products/product_standard.h"

namespace game {

class RewardBundle;

// A purchase only takes the price. The product's widget hears of it, draws the crate and presents it.
class ProductFestivalRewardBundle : public ProductStandard {
	COMPONENT(ProductFestivalRewardBundle, ProductStandard)
	FIELDS(m_tier_type, m_rewards)

	static inline PurchasedEvent<ProductFestivalRewardBundle>
	    on_product_festival_reward_bundle_purchased_event;

	game::TierType TierType() const override { return m_tier_type; }
	game::CurrencySource CurrencySource() const override
	{
		return game::CurrencySource::ProductFestivalRewardBundle;
	}
	game::ProductType ProductType() const override { return game::ProductType::FestivalRewardBundle; }
	std::string get_probability_info(bool hide_zero_weights) const override;
	void localize_strings() override;

	// Draws from the product's pool, or from the tier's if that is empty. Returns null if nothing can be
	// drawn.
	Ptr<RewardBundle> create_rewards_random() const;

protected:
	bool prepare_purchase(const Arguments&) override { return create_rewards_random() != nullptr; }
	bool deliver(const Arguments&, Arguments&) override { return true; }
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	game::TierType m_tier_type = game::TierType::Invalid;
	Ptr<RewardPool> m_rewards;
};

} // namespace game

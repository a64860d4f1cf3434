// A crate of random rewards, sold for a price or given away on the shop's free-offer timer.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class RewardBundle;

// The purchase only draws the rewards. The product's widget hands them to the rewards screen, which claims
// them.
class ProductRewardBundle : public ProductStandard {
	COMPONENT(ProductRewardBundle, ProductStandard)
	FIELDS(m_tier_type)

	static inline PurchasedEvent<ProductRewardBundle> on_product_reward_bundle_purchased_event;

	const Ptr<RewardBundle>& Rewards() const { return m_rewards; } // of the last purchase

	void localize_strings() override;
	game::TierType TierType() const override { return m_tier_type; }
	bool IsAvailable() const override { return SecondsRemaining() <= 0; } // at any player level
	double SecondsRemaining() const override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductRewardBundle; }
	game::ProductType ProductType() const override { return game::ProductType::RewardBundle; }
	std::string get_free_text() const override;
	std::string get_probability_info(bool hide_zero_weights) const override;
	std::string get_unavailable_text() const override;
	std::string get_unavailable_text_flyoff() const override;

protected:
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	game::TierType m_tier_type = game::TierType::Invalid;
	Ptr<RewardBundle> m_rewards;
};

} // namespace game

// One spin of the fortune wheel.
#pragma once

#include "game/base/saved_time.h"
#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class RewardBase;

// The reward is drawn and claimed before the purchase is announced. A product whose authored price is in the
// currency Free can be bought once each game day.
class ProductFortuneWheel : public ProductStandard {
	COMPONENT(ProductFortuneWheel, ProductStandard)

	static inline PurchasedEvent<ProductFortuneWheel, const Ptr<RewardBase>&>
	    on_product_fortune_wheel_purchased_event;
	static inline engine::Event<ProductFortuneWheel&> on_product_fortune_wheel_time_changed_event;

	void setup() override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductFortuneWheel; }
	game::ProductType ProductType() const override { return game::ProductType::FortuneWheel; }
	bool IsAvailable() const override { return !IsOnCooldown() && ProductStandard::IsAvailable(); }

	// ---- The daily free spin. Times are game-clock seconds, and 0 for a product with a price.
	bool IsTimed() const { return PriceCached().IsFree(); }
	bool IsOnCooldown() const { return SecondsRemaining() > 0; }
	double SecondsRemaining() const override;
	double TimeAvailable() const { return IsTimed() ? m_time_available.get() : 0; }
	void set_TimeAvailable(double time) { m_time_available = time; }
	void set_cooldown(); // until the game day turns

protected:
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	SavedTime m_time_available{"", by_next_reset};
};

} // namespace game

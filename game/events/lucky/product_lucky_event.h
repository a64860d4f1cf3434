// Sells the boost of a lucky event, or unlocks a deluxe one.
#pragma once

#include "game/enums/currency_source.h"
#include "game/enums/lucky_event_type.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class LuckyEvent;

// Bought with the LuckyEvent among the arguments. After too many boosts passed over the product is withdrawn,
// so that the popup offers a video instead. All lucky-event products share that count.
class ProductLuckyEvent : public ProductStandard {
	COMPONENT(ProductLuckyEvent, ProductStandard)
	FIELDS(m_lucky_event_type, m_is_deluxe)

	static constexpr const char* SAVE_KEY_DECLINE_COUNTER = "ProductLuckyEventDouble::DeclineCounter";
	static inline PurchasedEvent<ProductLuckyEvent> on_product_lucky_event_purchased_event;

	game::LuckyEventType LuckyEventType() const { return m_lucky_event_type; }
	bool IsDeluxe() const { return m_is_deluxe; }
	void apply_remote_values(); // Sets the price and the decline threshold.

	static int32_t DeclineCounter() { return s_decline_counter; }
	static void set_DeclineCounter(int32_t count) { s_decline_counter = std::max(0, count); }
	static void decline() { s_decline_counter += 1; }
	int32_t DeclineThreshold() const { return m_decline_threshold; } // 0 or less: never withdrawn
	void setup_decline_threshold(int32_t threshold) { m_decline_threshold = threshold; }

	bool IsAvailable() const override;
	void localize_strings() override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductLuckyEvent; }
	game::ProductType ProductType() const override { return game::ProductType::LuckyEvent; }
	std::string ConfirmDescription_00() const override;

protected:
	bool prepare_purchase(const Arguments& arguments) override;
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void add_listeners() override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	void on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event);

	static inline Saved<int32_t> s_decline_counter{SAVE_KEY_DECLINE_COUNTER, 0, {.min = 0}};

	game::LuckyEventType m_lucky_event_type = game::LuckyEventType::Invalid;
	bool m_is_deluxe = false;
	int32_t m_decline_threshold = 0;
};

} // namespace game

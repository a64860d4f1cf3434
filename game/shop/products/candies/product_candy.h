// Candies for sale, and what a candy of each level costs.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class Candy;
class CandyDefinition;

// Sells Amount candies of the level last given to set_price(). The coin price of a level rises with every
// coin purchase of that level. Gems buy the few levels above the highest that coins can buy.
class ProductCandy : public ProductStandard {
	COMPONENT(ProductCandy, ProductStandard)
	FIELDS(m_amount, m_player_level_requirement_queue, m_quick_buy_subtrahend)

	static constexpr const char* SAVE_KEY_NUM_PURCHASES_PREMIUM = "ProductCandy::NumPurchasesPremium{0}";
	static constexpr const char* SAVE_KEY_NUM_PURCHASES_SOFT = "ProductCandy::NumPurchases{0}";

	// The candy is the first one placed on the board; it is null if the purchase went to the queue.
	static inline PurchasedEvent<ProductCandy, const Ptr<Candy>&> on_product_candy_purchased_event;

	void setup() override;
	const CurrencyDelta& set_price(const Ptr<CandyDefinition>& definition); // also selects the candy to sell
	// Buys `priced` and delivers `delivered` in its place.
	bool purchase_upgraded(const Ptr<CandyDefinition>& priced, const Ptr<CandyDefinition>& delivered,
	                       const Arguments& arguments);
	const Ptr<CandyDefinition>& Definition() const { return m_definition; }
	int32_t Amount() const { return m_amount; }
	int32_t QuickBuySubtrahend() const { return m_quick_buy_subtrahend; }

	bool IsAvailable() const override;
	int32_t PlayerLevelRequirement() const override;
	virtual int32_t PlayerLevelRequirementQueue() const { return m_player_level_requirement_queue; }
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductCandy; }
	game::ProductType ProductType() const override { return game::ProductType::Candy; }
	std::string ConfirmDescription_00() const override { return get_confirm_description(m_amount); }
	static std::string get_confirm_description(int32_t num_candy);

	// ---- Prices. An amount of 0 or less means that there is no price.
	static double calculate_price_amount(const Ptr<CandyDefinition>& definition, CurrencyType type,
	                                     int32_t num_candy, bool* is_affected_by_perk = nullptr);
	static double calculate_price_amount_soft(const Ptr<CandyDefinition>& definition, int32_t num_candy,
	                                          bool* is_affected_by_perk = nullptr);
	static double calculate_price_amount_premium(int32_t level); // of one purchase, however many candies
	static CurrencyDelta get_price(const Ptr<CandyDefinition>& definition, CurrencyType type,
	                               int32_t num_candy = 1, bool* is_affected_by_perk = nullptr);
	static double get_price_base(const CandyDefinition& definition);
	static double get_price_coefficient_soft(CandyDefinition& definition);
	static double get_price_coefficient_soft(int32_t level); // the remote override; 0 if there is none
	static void calculate_price_coefficient_soft();          // updates the dynamic coefficient of every level
	static bool is_available(const Ptr<CandyDefinition>& definition, CurrencyType type);
	static bool is_available(int32_t level, CurrencyType type);

	// ---- Saved purchase counters, by level and currency. The two highest levels have no key and stay at 0.
	static int32_t get_num_purchases(int32_t level); // in all currencies
	static int32_t get_num_purchases(int32_t level, CurrencyType type);
	static int32_t get_num_purchases(const Ptr<CandyDefinition>& definition, CurrencyType type);
	static void increment_num_purchases(const Ptr<CandyDefinition>& definition, CurrencyType type);
	static std::string get_save_key_num_purchases(int32_t level, CurrencyType type); // empty without a key

protected:
	using ProductStandard::increment_num_purchases;
	bool prepare_purchase(const Arguments& arguments) override;
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;
	void add_listeners() override;

private:
	static void setup_dictionaries();
	void on_main_session_changed_listener() { calculate_price_coefficient_soft(); }

	int32_t m_amount = 1;
	// From this player level, coin purchases make room on a full board.
	int32_t m_player_level_requirement_queue = 0;
	int32_t m_quick_buy_subtrahend = 0; // matched by PopupNotEnoughCurrencySoft
	Ptr<CandyDefinition> m_definition;
	Ptr<CandyDefinition> m_definition_delivered; // only during purchase_upgraded()
};

// The product of the quick-buy button. It pauses while a level-up waits to be claimed.
class ProductCandyQuickBuy : public ProductCandy {
	COMPONENT(ProductCandyQuickBuy, ProductCandy)
	bool IsAvailable() const override;
};

} // namespace game

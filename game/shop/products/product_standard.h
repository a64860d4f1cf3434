// Base of the products that are paid with game currency, with a token or not at all.
#pragma once

#include "engine/core/event.h"
#include "game/enums/product_type.h"
#include "game/shop/products/product_base.h"

namespace game {

// Holds the prices and runs every purchase the same way: prepare, levy, deliver, then refund or complete. A
// kind supplies CurrencySource, ProductType, deliver(), send_product_purchased_event() and, if it has
// conditions of its own, prepare_purchase().
class ProductStandard : public ProductBase {
	COMPONENT(ProductStandard, ProductBase)
	FIELDS(m_price_free, m_price, m_price_discount)

	static constexpr double CONFIRM_THRESHOLD_PREMIUM = 75;

	// The purchased event of a kind: the product, the goods (if the kind names any), the price, how it was
	// paid and the UI that started the purchase, which may be null.
	template<class Product, class... Goods>
	using PurchasedEvent =
	    engine::Event<Product&, Goods..., const CurrencyDelta&, PurchaseType, ValidationBehavior*>;

	void setup() override;
	void refresh() override;
	bool purchase(const Arguments& arguments) final;

	virtual game::CurrencySource CurrencySource() const = 0; // stamped on the price
	virtual game::ProductType ProductType() const = 0;
	game::LineageType LineageType() const override; // the active one
	bool IsNewlyAvailable() const { return IsAvailable() && !m_was_available; }
	bool WasAvailable() const { return m_was_available; } // at the last refresh
	void set_WasAvailable(bool was_available) { m_was_available = was_available; }

	// ---- Prices
	virtual CurrencyDelta Price() const; // the free, the discount or the default price
	virtual CurrencyDelta PriceDefault() const { return m_price; }
	virtual CurrencyDelta PriceDiscount() const { return m_price_discount; }
	const CurrencyDelta& PriceFree() const { return m_price_free; }
	const CurrencyDelta& PriceCached() const { return m_price_cached; } // the default price before perks
	double PriceAmount() const { return Price().Amount(); }
	CurrencyType PriceCurrencyType() const { return Price().CurrencyType(); }
	std::string DisplayPrice() const override;
	bool IsPricePremium() const { return Price().IsCurrencyPremium(); }
	bool IsPriceSoft() const { return PriceCurrencyType() == CurrencyType::Soft; }
	bool IsPriceToken() const { return Price().IsToken(); }
	bool IsFree() const override { return Price().IsFree(); }
	bool IsAffordable() const override;
	virtual void refresh_price();
	void setup_price(double amount); // replaces the authored amount
	void toggle_free(bool is_free) override;
	// Multiplies `amount` by the price perks of a product type, without rounding.
	static double apply_perk(double amount, game::ProductType type, bool* is_affected_by_perk = nullptr);
	// The premium buckets that the last levy drew from; empty if it was in another currency.
	const std::vector<CurrencyDelta>& CurrencyPremiumReceipt() const { return m_currency_premium_receipt; }

	// ---- Confirmation
	bool IsAboveThreshold() const;
	bool IsConfirmationRequired() const override { return IsAboveThreshold() && m_is_confirmation_required; }
	virtual std::string ConfirmTitle() const { return m_confirm_title; }
	virtual std::string ConfirmDescription_00() const;
	virtual std::string ConfirmDescription_01() const { return {}; }

protected:
	// ---- Steps of a purchase
	// Runs before anything is levied; returning false refuses the purchase.
	virtual bool prepare_purchase(const Arguments& /*arguments*/) { return true; }
	// Takes the payment and reports it in `price`. Nothing is taken when it returns false.
	virtual bool levy_price(CurrencyDelta& price, const Arguments& arguments);
	// Hands over the goods; returning false refunds the price. Whatever it adds to `goods` precedes the
	// caller's arguments in those of send_product_purchased_event().
	virtual bool deliver(const Arguments& arguments, Arguments& goods) = 0;
	void refund_purchase(const CurrencyDelta& price);

	// For kinds that compute their price: sets it with its perk flag, or the cached price if it is invalid.
	const CurrencyDelta& set_price_or_cached(const CurrencyDelta& price, bool is_affected_by_perk);
	void localize_title(const std::string& name);
	std::string get_price_text() const; // the current price with its currency

	CurrencyDelta m_price_free;
	CurrencyDelta m_price;
	CurrencyDelta m_price_discount;

private:
	std::string m_confirm_title;
	bool m_is_purchase_free = false;
	bool m_was_available = false;
	bool m_is_price_cached = false;
	CurrencyDelta m_price_cached;
	std::vector<CurrencyDelta> m_currency_premium_receipt;
};

} // namespace game

// A real-money purchase on its way from the widget that started it to the popup that celebrates it.
#pragma once

#include "game/enums/coupon_type.h"
#include "game/shop/products/real_money/product_iap.h"

namespace game {

enum class UISource : int32_t;

class ProductMetaData : public engine::Record {
public:
	// `product` may be null; the record then has no currency delta and an empty offer id.
	ProductMetaData(ProductIAP* product, game::UISource source)
	    : ProductMetaData(product, game::CouponType::Invalid, source)
	{}
	ProductMetaData(ProductIAP* product, game::CouponType coupon, game::UISource source);

	ProductIAP* Product() const { return m_product.get(); }
	void set_Product(ProductIAP* product) { m_product = product; }
	game::CouponType CouponType() const { return m_coupon_type; } // shown when the purchase started
	void set_CouponType(game::CouponType type) { m_coupon_type = type; }
	const std::optional<game::CurrencyDelta>& CurrencyDelta() const { return m_currency_delta; } // the grant
	void set_CurrencyDelta(const std::optional<game::CurrencyDelta>& delta) { m_currency_delta = delta; }
	game::UISource UISource() const { return m_source; }
	void set_UISource(game::UISource source) { m_source = source; }
	std::string OfferID() const { return m_product ? m_product->OfferID() : std::string(); }
	bool IsSubscription() const { return m_product && m_product->is_a("ProductSubscription"); }

private:
	game::CouponType m_coupon_type;
	std::optional<game::CurrencyDelta> m_currency_delta;
	engine::Ref<ProductIAP> m_product;
	game::UISource m_source;
};

} // namespace game

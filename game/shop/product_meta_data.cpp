/*
 * Fixes the currency grant when the record is built, doubled for a BOGO coupon; setting another
 * product or coupon later leaves it unchanged.
 */
#include "game/shop/product_meta_data.h"

namespace game {

ProductMetaData::ProductMetaData(ProductIAP* product, game::CouponType coupon, game::UISource source)
    : m_coupon_type(coupon), m_product(product), m_source(source)
{
	if (!product) return;
	const double factor = coupon == game::CouponType::BOGO ? 2 : 1;
	m_currency_delta.emplace(product->CurrencyType(), product->get_amount() * factor,
	                         product->CurrencySource());
}

} // namespace game

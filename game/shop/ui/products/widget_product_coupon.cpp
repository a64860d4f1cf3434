#include "game/shop/ui/products/widget_product_coupon.h"

#include "engine/content/texts.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

using engine::Texts;

static constexpr double TIMER_STEP = 0.5; // seconds; the length of UIManager::WAIT_FOR_TIMER

static bool is_coupon_for(const ProductCurrencyPremium* product)
{
	if (!product || !ProductCoupon::IsAvailable()) return false;
	return ProductCoupon::CouponType() == CouponType::BOGO
	           ? product->ProductTypeIAP() == ProductCoupon::Target()
	           : product == ProductCoupon::DiscountProduct();
}

void WidgetProductCoupon::populate(const ProductCurrencyPremium* product)
{
	m_coroutine_timer.stop();
	m_coupon_type = is_coupon_for(product) ? ProductCoupon::CouponType() : game::CouponType::Invalid;
	if (m_coupon_type == game::CouponType::Invalid) return dismiss();
	UIHelper::set_displayed(m_display_coupon_bogo, m_coupon_type == game::CouponType::BOGO);
	UIHelper::set_displayed(m_display_coupon_discount, m_coupon_type == game::CouponType::Discount);
	set_texts(*product);
	if (IsShowing()) start_coroutines(); // show() does not restart the timer of a badge that is up
	show();
}

void WidgetProductCoupon::set_texts(const ProductCurrencyPremium& product)
{
	const auto* const target = ProductManager::get<ProductCurrencyPremium>(ProductCoupon::Target());
	const std::string regular_price = target ? target->DisplayPrice() : "";
	const std::string gems = StringHelper::build_string(CurrencyType::Premium, product.get_amount(), 0);
	if (m_coupon_type == game::CouponType::BOGO) {
		UIHelper::set_value(m_label_price_default, regular_price);
		UIHelper::set_value(m_label_description, gems + '\n' + Texts::get("LABEL_COUPON_BOGO"));
		return;
	}
	UIHelper::set_value(m_label_price_discount, product.DisplayPrice());
	UIHelper::set_loc(m_label_price_default, "LABEL_AMOUNT_SALE", {regular_price});
	UIHelper::set_value(m_label_description, gems + '\n' + Texts::format("LABEL_PERCENT_OFF", {"50"}));
}

void WidgetProductCoupon::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetProductCoupon::on_product_coupon_claimed_listener>(
	    ProductCoupon::on_product_coupon_claimed_event);
}

void WidgetProductCoupon::start_coroutines()
{
	WidgetBase::start_coroutines();
	start_coroutine(timer_routine(), m_coroutine_timer);
}

engine::Routine WidgetProductCoupon::timer_routine()
{
	for (double seconds = ProductCoupon::SecondsRemaining(); seconds > 0;) {
		seconds -= TIMER_STEP;
		UIHelper::set_timer(m_label_timer, seconds);
		co_await UIManager::WAIT_FOR_TIMER;
	}
	populate(nullptr);
}

} // namespace game

#include "game/shop/ui/toasts/toast_product_coupon.h"

#include "game/enums/ui_source.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

static constexpr double SECONDS_WARNING = 60;

bool ToastProductCoupon::is_relevant()
{
	return m_remaining_wait > 0 ||
	       (ProductCoupon::IsAvailable() && ProductCoupon::SecondsRemaining() <= SECONDS_WARNING);
}

float ToastProductCoupon::SecondsActive() const
{
	const double seconds = ProductCoupon::SecondsRemaining();
	return seconds <= SECONDS_WARNING ? float(seconds) : ToastBase::SecondsActive();
}

void ToastProductCoupon::on_show_start()
{
	ToastBase::on_show_start();
	UIHelper::set_displayed(m_display_coupon_bogo, ProductCoupon::CouponType() == CouponType::BOGO);
	UIHelper::set_displayed(m_display_coupon_discount, ProductCoupon::CouponType() == CouponType::Discount);
	on_wait();
}

void ToastProductCoupon::on_wait() { UIHelper::set_timer(m_label_timer, ProductCoupon::SecondsRemaining()); }

void ToastProductCoupon::on_click()
{
	ToastBase::on_click();
	ScreenManager::show<ScreenShop>(
	    {ProductTypeIAP::CurrencyPremium_00220_USD002, UISource::ToastProductCoupon});
}

} // namespace game

/*
 * Opens a popup for a newly earned coupon once a pending flag asks for it, and leads from there to
 * the shop. The flag check decides whether to show; when the popup starts, it picks the text by
 * the coupon's source and the product by the coupon's type. The product's type is kept in a
 * static, so it can still be read after the popup has closed.
 */
#include "game/shop/ui/popups/popup_product_coupon.h"

#include "game/enums/ui_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_template_manager.h"

#include <utility>

namespace game {

bool PopupProductCoupon::show_if_pending(UISource source)
{
	// The exchange clears the flag before the checks below, so one request gets one attempt.
	if (!std::exchange(PendingPopups::flag<PopupProductCoupon>(), false)) return false;
	if (!ProductCoupon::IsAvailable() || !UITemplateManager::has_template(CLASS_NAME)) return false;
	PopupManager::show<PopupProductCoupon>({source});
	return true;
}

static const char* get_description_key(CouponSource source)
{
	switch (source) {
	case CouponSource::IAP: return "DESCRIPTION_COUPON_ACQUIRED_IAP";
	case CouponSource::Reward: return "DESCRIPTION_COUPON_ACQUIRED_REWARD";
	case CouponSource::Animal:
	case CouponSource::Debug: return "DESCRIPTION_COUPON_ACQUIRED_ANIMAL";
	default: return "";
	}
}

void PopupProductCoupon::on_show_start()
{
	PopupBase::on_show_start();
	UIHelper::set_loc(m_label_description, get_description_key(ProductCoupon::CouponSource()));
	ProductCurrencyPremium* const product =
	    ProductCoupon::CouponType() == CouponType::Discount
	        ? ProductCoupon::DiscountProduct()
	        : ProductManager::get<ProductCurrencyPremium>(ProductCoupon::Target());
	// Written before the null check, so a coupon without a product resets it to Invalid and does
	// not leave the type from the last show.
	s_product_type = product ? product->ProductTypeIAP() : ProductTypeIAP::Invalid;
	if (!product) return dismiss(UISource::NullReference);
	if (m_widget_product) m_widget_product->populate(product);
}

void PopupProductCoupon::on_get_click()
{
	constexpr UISource SOURCE = UISource::PopupProductCouponButtonGet;
	dismiss(SOURCE);
	ScreenManager::show<ScreenShop>({ProductTypeIAP::CurrencyPremium_00220_USD002, SOURCE});
}

} // namespace game

#include "game/shop/ui/products/widget_product_iap.h"
#include "game/economy/wallet/currency_texts.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "framework/iap/iap_manager.h"
#include "framework/services/session/network_state_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/shop/currency_premium_subscription.h"
#include "game/shop/product_meta_data.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/ui/products/widget_product_coupon.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_generic_message.h"
#include "game/ui/popups/popup_no_internet.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

using engine::Texts;
using UIHelper::set_displayed;

bool WidgetProductIAP::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductIAP*>(product);
}

bool WidgetProductCurrencyPremium::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductCurrencyPremium*>(product);
}

UISource WidgetProductIAP::UISource() const
{
	using enum ProductTypeIAP;
	using Source = game::UISource;
	const ProductIAP* const product = get_product<ProductIAP>();
	switch (product ? product->ProductTypeIAP() : Invalid) {
	case CurrencyPremium_00220_USD002: return Source::WidgetProductCurrencyPremium_00220_USD002;
	case CurrencyPremium_00630_USD005: return Source::WidgetProductCurrencyPremium_00630_USD005;
	case CurrencyPremium_01400_USD010: return Source::WidgetProductCurrencyPremium_01400_USD010;
	case CurrencyPremium_03100_USD020: return Source::WidgetProductCurrencyPremium_03100_USD020;
	case CurrencyPremium_08900_USD050: return Source::WidgetProductCurrencyPremium_08900_USD050;
	case CurrencyPremium_20000_USD100: return Source::WidgetProductCurrencyPremium_20000_USD100;
	case PackStarter: return Source::WidgetProductIAPPackStarter;
	case PackDesertCactus: return Source::WidgetProductIAPPackDesertCactus;
	case PackForestAutumn: return Source::WidgetProductIAPPackForestAutumn;
	case PackIceBlue: return Source::WidgetProductIAPPackIceBlue;
	case PackJungleAmazon: return Source::WidgetProductIAPPackJungleAmazon;
	case PackMountainPurple: return Source::WidgetProductIAPPackMountainPurple;
	case PackSavannahTree: return Source::WidgetProductIAPPackSavannahTree;
	case PackTundraDusk: return Source::WidgetProductIAPPackTundraDusk;
	default: return Source::Invalid;
	}
}

void WidgetProductIAP::refresh()
{
	const ProductIAP* const product = get_product<ProductIAP>();
	if (!product) return object().set_active(false);
	const double amount = product->is_a(ProductSubscription::CLASS_NAME)
	                          ? CurrencyPremiumSubscription::AmountTotal()
	                          : product->get_amount();
	const bool has_vip_bonus = VIPManager::CoefficientCurrencyPremium() > 0;
	const Labels amount_labels{m_label_amount, m_label_amount_vip};
	if (m_is_currency_named)
		UIHelper::set_value(amount_labels, CurrencyType::Premium, amount, 0);
	else
		UIHelper::set_value(amount_labels, int32_t(amount));
	set_displayed(m_label_amount, amount >= 1 && !(has_vip_bonus && m_label_amount_vip));
	set_displayed(m_label_amount_vip, has_vip_bonus);
	set_displayed(m_display_vip, has_vip_bonus);
	if (m_icon_product) m_icon_product->set_sprite(product->SpriteName()); // A pack's depends on the prices.
	refresh_coupon();
	WidgetProductBase::refresh();
}

CouponType WidgetProductIAP::refresh_coupon()
{
	if (!m_widget_coupon) return CouponType::Invalid;
	m_widget_coupon->populate(get_product<ProductCurrencyPremium>());
	return m_widget_coupon->CouponType();
}

void WidgetProductIAP::set_price_text()
{
	const ProductIAP* const product = get_product<ProductIAP>();
	if (!product) return;
	UIHelper::set_value(m_label_appraisal, product->Appraisal());
	UIHelper::set_value(m_labels_price, product->DisplayPrice());
}

void WidgetProductIAP::add_listeners()
{
	WidgetProductBase::add_listeners();
	listen<&WidgetProductIAP::refresh>(hadrix::IAPManager::on_initialized_event);
}

void WidgetProductIAP::on_purchase_click()
{
	ProductIAP* const product = get_product<ProductIAP>();
	if (!product || !hadrix::IAPManager::IsInitialized()) return;
	if (!product->IsAvailable()) return refresh(); // It has been sold since the button was shown.
	if (!hadrix::NetworkStateManager::isConnected()) return PopupManager::show<PopupNoInternet>({UISource()});
	const CurrencyType currency = product->CurrencyType();
	if (CurrencyManager::get_amount(currency) >
	    CurrencyManager::get_amount_max(currency) - product->get_amount()) {
		const std::string gems = StringHelper::build_name_within_text(CurrencyType::Premium);
		return PopupManager::show<PopupGenericMessage>(
		    {Texts::get("TITLE_ERROR"), Texts::format("ERROR_CURRENCY_OVERFLOW", {gems}), UISource()});
	}
	const CouponType promised = m_widget_coupon ? m_widget_coupon->CouponType() : CouponType::Invalid;
	const CouponType coupon = refresh_coupon();
	if (promised != CouponType::Invalid && coupon != promised) return; // It has expired since it was shown.
	UIManager::listen_for_purchase(std::make_shared<ProductMetaData>(product, coupon, UISource()),
	                               m_parent_ui.get());
	purchase({coupon});
	on_widget_product_iap_purchase_event(this);
}

void WidgetProductIAP::on_purchase_unavailable_click()
{
	show_unavailable_text(Texts::get("DESCRIPTION_NO_INTERNET"));
}

} // namespace game

/*
 * Sets the subscription next to one fixed gem product and remembers whether the player left
 * through the dismiss button. Each showing fills both widgets and both texts again and clears that
 * flag, so the answer read afterwards belongs to the latest showing.
 */
#include "game/shop/ui/popups/popup_currency_premium_subscription_offer.h"

#include "game/shop/currency_premium_subscription.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_iap.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

void PopupCurrencyPremiumSubscriptionOffer::on_show_start()
{
	PopupBase::on_show_start();
	m_is_declined = false;
	if (m_widget_product_subscription)
		m_widget_product_subscription->populate(ProductManager::get_product(ProductTypeIAP::Subscription));
	if (m_widget_product_default)
		m_widget_product_default->populate(
		    ProductManager::get_product(ProductTypeIAP::CurrencyPremium_01400_USD010));
	UIHelper::set_loc(m_label_daily, "PHRASE_CURRENCY_PREMIUM_SUBSCRIPTION_DAILY",
	                  CurrencyPremiumSubscription::AmountPerDay());
	UIHelper::set_loc(m_label_description, "DESCRIPTION_PRODUCT_CURRENCY_PREMIUM_SUBSCRIPTION",
	                  CurrencyPremiumSubscription::AmountTotal());
}

void PopupCurrencyPremiumSubscriptionOffer::on_dismiss_click()
{
	// Set before the base handles the click, so code run by the closing already reads the popup as
	// declined.
	m_is_declined = true;
	PopupBase::on_dismiss_click();
}

} // namespace game

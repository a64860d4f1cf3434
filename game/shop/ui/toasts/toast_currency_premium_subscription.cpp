#include "game/shop/ui/toasts/toast_currency_premium_subscription.h"

#include "game/enums/ui_source.h"
#include "game/shop/currency_premium_subscription.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_collect.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_offer.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

using Subscription = CurrencyPremiumSubscription;

bool ToastCurrencyPremiumSubscriptionOffer::is_relevant()
{
	return m_remaining_wait > 0 || (Subscription::IsAvailable() && Subscription::SecondsRemaining() <= 0);
}

void ToastCurrencyPremiumSubscriptionOffer::on_click()
{
	ToastBase::on_click();
	PopupManager::show<PopupCurrencyPremiumSubscriptionOffer>(
	    {UISource::ToastCurrencyPremiumSubscriptionOffer});
}

bool ToastCurrencyPremiumSubscriptionCollect::is_relevant()
{
	return m_remaining_wait > 0 || Subscription::CanCollect();
}

void ToastCurrencyPremiumSubscriptionCollect::on_click()
{
	ToastBase::on_click();
	PopupManager::show<PopupCurrencyPremiumSubscriptionCollect>(
	    {UISource::ToastCurrencyPremiumSubscriptionCollect});
}

} // namespace game

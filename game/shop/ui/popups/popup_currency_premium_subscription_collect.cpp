#include "game/shop/ui/popups/popup_currency_premium_subscription_collect.h"

#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "engine/values/format.h"
#include "framework/iap/iap_manager.h"
#include "game/app/main.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/currency_premium_subscription.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/util/time_helper.h"

#include <algorithm>
#include <utility>

namespace game {

using Popup = PopupCurrencyPremiumSubscriptionCollect;
using Subscription = CurrencyPremiumSubscription;
using UIHelper::set_displayed;

static constexpr float VIP_FLYOFF_DELAY = 0.5f; // seconds after the gems

static std::string get_daily_gems()
{
	return StringHelper::build_string(CurrencyType::Premium, Subscription::AmountPerDay(), 0);
}

bool Popup::show_if_pending(UISource)
{
	if (!PendingPopups::flag<Popup>() || !UITemplateManager::has_template(CLASS_NAME)) return false;
	PendingPopups::flag<Popup>() = false;
	PopupManager::show<Popup>({std::exchange(PendingSource, UISource::Invalid)});
	return true;
}

void Popup::on_show_start()
{
	PopupBase::on_show_start();
	m_product = ProductManager::get<ProductSubscription>(ProductTypeIAP::Subscription);
	if (m_widget_product_subscription) m_widget_product_subscription->populate(m_product.get());
}

void Popup::refresh()
{
	start_timer(m_label_timer);
	const double days = std::max(0.0, Subscription::DaysRemaining());
	UIHelper::set_loc(m_label_days_remaining, "PHRASE_DAYS_REMAINING",
	                  engine::ValueList{engine::format_number(days, "N0")});
	UIHelper::set_loc(m_label_renew, "DESCRIPTION_PRODUCT_CURRENCY_PREMIUM_SUBSCRIPTION_RENEW",
	                  engine::ValueList{get_daily_gems()});
	set_displayed(m_display_timer, days > 0);
	set_displayed(m_display_expired, days <= 0);

	set_displayed(m_label_currency_premium, Subscription::CanCollect());
	set_displayed(m_label_vip, Subscription::CanCollect());
	if (Subscription::CanCollect()) collect();
}

void Popup::collect()
{
	const double amount = Subscription::AmountPerDay();
	UIHelper::set_loc(m_label_currency_premium, "DESCRIPTION_YOU_GOT", engine::ValueList{get_daily_gems()});
	UIHelper::set_value(m_label_vip, CurrencyType::VIP, amount, /*sign=*/1);
	Subscription::collect();
	disable_input(this);

	const auto fly = [&](CurrencyType type, float delay, SceneNode origin) {
		return FlyoffManager::show_flyoffs(this, type, amount, delay, origin, /*show_text=*/true,
		                                   /*add_duration_text=*/false);
	};
	const float start = UIHelper::get_duration(m_tweens_show);
	const float gems = fly(CurrencyType::Premium, start, m_flyoff_origin_currency_premium);
	const float vip = fly(CurrencyType::VIP, start + VIP_FLYOFF_DELAY, m_flyoff_origin_vip);
	wait_to_dismiss(std::max(gems, vip), UISource::PopupCurrencyPremiumSubscriptionCollectRefresh);
}

// ---- The countdown to the next day

double Popup::get_timer_seconds(Label) { return Main::SecondsUntilMidnight(); }

void Popup::on_timer_changed(Label, double seconds)
{
	if (m_progress_bar) m_progress_bar->set_fill_amount(float(seconds / TimeHelper::SECONDS_IN_DAYS_01));
}

// ---- Extending

void Popup::add_listeners()
{
	PopupBase::add_listeners();
	listen<&Popup::on_iap_receipt_validated_listener>(hadrix::IAPManager::on_receipt_validated_event);
}

void Popup::on_iap_receipt_validated_listener(const hadrix::IAPReceipt&, const hadrix::IAPOffer* offer)
{
	if (!offer || !m_product || !m_product->Offer() || offer->OfferID != m_product->OfferID()) return;
	refresh();
	UIHelper::set_loc(m_label_currency_premium, "DESCRIPTION_SUBSCRIPTION_EXTENDED");
}

} // namespace game

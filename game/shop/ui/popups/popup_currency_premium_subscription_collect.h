// Pays the subscription's day, shows how long it still runs, and offers to extend it.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace engine {
class UIBasicSprite;
}

namespace hadrix {
struct IAPOffer;
struct IAPReceipt;
} // namespace hadrix

namespace game {

class ProductSubscription;
class WidgetProductIAP;

// Any refresh while a day is due collects it; the popup then closes by itself after the fly-offs.
class PopupCurrencyPremiumSubscriptionCollect : public PopupBase {
	COMPONENT(PopupCurrencyPremiumSubscriptionCollect, PopupBase)
	FIELDS(m_display_expired, m_display_timer, m_label_currency_premium, m_label_days_remaining,
	       m_label_renew, m_label_timer, m_label_vip, m_progress_bar, m_flyoff_origin_currency_premium,
	       m_flyoff_origin_vip, m_widget_product_subscription)

	static inline UISource PendingSource = UISource::Invalid; // with which a pending popup is shown
	static bool show_if_pending(UISource source);

	void refresh() override;

protected:
	void on_show_start() override;
	void add_listeners() override;
	double get_timer_seconds(Label label) override;
	void on_timer_changed(Label label, double seconds) override;
	void on_timer_complete(Label) override { refresh(); }

private:
	void collect();
	void on_iap_receipt_validated_listener(const hadrix::IAPReceipt& receipt, const hadrix::IAPOffer* offer);

	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	engine::Ref<engine::SceneObject> m_display_expired;
	engine::Ref<engine::SceneObject> m_display_timer;
	Label m_label_currency_premium;
	Label m_label_days_remaining;
	Label m_label_renew;
	Label m_label_timer;
	Label m_label_vip;
	engine::Ref<engine::UIBasicSprite> m_progress_bar; // the part of the day that is left
	engine::Ref<engine::SceneObject> m_flyoff_origin_currency_premium;
	engine::Ref<engine::SceneObject> m_flyoff_origin_vip;
	engine::Ref<WidgetProductIAP> m_widget_product_subscription;
	engine::Ref<ProductSubscription> m_product;
};

} // namespace game

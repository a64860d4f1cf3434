// Offers the subscription beside a plain gem product, for comparison.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class WidgetProductIAP;

class PopupCurrencyPremiumSubscriptionOffer : public PopupBase {
	COMPONENT(PopupCurrencyPremiumSubscriptionOffer, PopupBase)
	FIELDS(m_label_daily, m_label_description, m_widget_product_subscription, m_widget_product_default)

	bool IsDeclined() const { return m_is_declined; } // The player closed it with the dismiss button.
	void on_dismiss_click() override;

protected:
	void on_show_start() override;

private:
	Label m_label_daily;
	Label m_label_description;
	engine::Ref<WidgetProductIAP> m_widget_product_subscription;
	engine::Ref<WidgetProductIAP> m_widget_product_default;
	bool m_is_declined = false;
};

} // namespace game

// Presents the coupon that the player has just earned.
#pragma once

#include "game/enums/product_type_iap.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

class WidgetProductIAP;

class PopupProductCoupon : public PopupBase {
	COMPONENT(PopupProductCoupon, PopupBase)
	FIELDS(m_widget_product, m_label_description)
	ACTIONS(on_get_click)

	static ProductTypeIAP ProductType() { return s_product_type; } // of the product that it showed last
	static bool show_if_pending(UISource source); // drops the request if the coupon has ended meanwhile

	void on_get_click();

protected:
	void on_show_start() override;

private:
	static inline ProductTypeIAP s_product_type = ProductTypeIAP::Invalid;
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	engine::Ref<WidgetProductIAP> m_widget_product;
	Label m_label_description;
};

} // namespace game

// The badge that a gem product's widget carries while a coupon applies to that product.
#pragma once

#include "game/enums/coupon_type.h"
#include "game/ui/base/widget_base.h"

namespace game {

class ProductCurrencyPremium;

class WidgetProductCoupon : public WidgetBase {
	COMPONENT(WidgetProductCoupon, WidgetBase)
	FIELDS(m_display_coupon_bogo, m_display_coupon_discount, m_label_timer, m_label_price_discount,
	       m_label_price_default, m_label_description)

	void populate(const ProductCurrencyPremium* product); // dismisses the badge unless the coupon is for it
	game::CouponType CouponType() const { return m_coupon_type; } // Invalid while it does not apply

protected:
	void add_listeners() override;
	void start_coroutines() override;

private:
	void set_texts(const ProductCurrencyPremium& product);
	engine::Routine timer_routine();
	void on_product_coupon_claimed_listener() { populate(nullptr); }

	engine::Ref<engine::SceneObject> m_display_coupon_bogo;
	engine::Ref<engine::SceneObject> m_display_coupon_discount;
	Label m_label_timer;
	Label m_label_price_discount;
	Labels m_label_price_default;
	Labels m_label_description;
	engine::RoutineSlot m_coroutine_timer;
	game::CouponType m_coupon_type = game::CouponType::Invalid;
};

} // namespace game

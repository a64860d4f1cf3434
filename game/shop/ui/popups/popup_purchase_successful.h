// Celebrates a validated real-money purchase.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/util/ptr.h"

#include <deque>

namespace engine {
class UILayoutContainer;
}

namespace game {

class ProductMetaData;
class ProductPack;
class WidgetCurrency;
class WidgetProductIAP;
class WidgetReward;

// Shown with the purchase's ProductMetaData and a source. The goods have been granted already; the popup
// flies them to the HUD and takes no input until they have landed. Purchases that are granted together are
// celebrated one after the other.
class PopupPurchaseSuccessful : public PopupBase {
	COMPONENT(PopupPurchaseSuccessful, PopupBase)
	FIELDS(m_widget_product_iap, m_widgets_reward, m_grid_rewards, m_label_currency_premium, m_label_vip,
	       m_flyoff_origin_currency_premium, m_flyoff_origin_vip, m_flyoff_delay_step)

	const Ptr<ProductMetaData>& MetaData() const { return m_product_meta_data; }

	void show(const Arguments& arguments) override;
	void invoke_show(const Ptr<ProductMetaData>& meta_data, const Arguments& arguments);
	void on_dismiss_click() override; // also presents a pack's first crate
	UISource UISourceDismiss() const override { return UISource::PopupPurchaseSuccessfulButtonDismiss; }

protected:
	void on_show_start() override;
	void on_wait_for_show_tweens_complete() override;
	void on_disable() override;
	void send_events_on_dismiss() override;

private:
	ProductPack* get_pack() const; // null if the product is of another kind
	void populate_rewards();
	float show_reward_flyoffs(float delay); // returns the seconds until the last has landed

	engine::Ref<WidgetProductIAP> m_widget_product_iap;
	List<WidgetReward> m_widgets_reward; // one for each bundle of a pack
	engine::Ref<engine::UILayoutContainer> m_grid_rewards;
	Label m_label_currency_premium;
	Label m_label_vip;
	engine::Ref<engine::SceneObject> m_flyoff_origin_currency_premium;
	engine::Ref<engine::SceneObject> m_flyoff_origin_vip;
	float m_flyoff_delay_step = 0; // seconds between two groups of fly-offs
	Ptr<ProductMetaData> m_product_meta_data;
	std::deque<Arguments> m_waiting; // of later purchases
	List<WidgetCurrency> m_paused_counters;
};

// A plain notice. Nothing opens it.
class PopupPurchaseFailed : public PopupBase {
	COMPONENT(PopupPurchaseFailed, PopupBase)
};

} // namespace game

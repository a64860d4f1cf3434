// The shop's row that offers coins for a rewarded video.
#pragma once

#include "game/base/saved_time.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/shop/ui/screen/widget_shop_row.h"

namespace game {

class WidgetCurrencyDelta;

// The offer is open for a time. A cooldown follows when it is claimed or lapses, and then the next offer.
class WidgetShopRowVideo : public WidgetShopRow {
	COMPONENT(WidgetShopRowVideo, WidgetShopRow)
	FIELDS(m_widget_button_watch_video, m_widget_button_debug, m_widget_currency_delta, m_display_cooldown,
	       m_display_open, m_label_timer)
	ACTIONS(on_watch_video_click, on_unavailable_click)

	// ---- The offer. Times are seconds on the game clock.
	static bool IsAvailable(); // for the shop tab's badge; false while the offerwall is available
	static int32_t PlayerLevelRequirement();
	static bool IsOnCooldown();
	static double SecondsRemaining(); // of the cooldown, or else of the offer
	static double TimeAvailable() { return s_time_available; }
	static double TimeExpires() { return s_time_expires; }
	static void claim_without_row(); // like claim(), for when the shop is closed

	void populate(const ProductList& products) override; // ignores the products
	void refresh() override;
	void claim(); // pays the reward and starts the cooldown
	void on_watch_video_click();
	void on_unavailable_click();

protected:
	double get_timer_seconds(Label) override { return SecondsRemaining(); }
	void on_timer_complete(Label) override { refresh(); }

private:
	static void open_offer_at(double time);
	void update_times();

	static SavedTime s_time_available;
	static SavedTime s_time_expires;

	engine::Ref<WidgetButton> m_widget_button_watch_video;
	engine::Ref<WidgetButton> m_widget_button_debug;
	engine::Ref<WidgetCurrencyDelta> m_widget_currency_delta;
	// Both stand before the time and say what it counts to: the next offer, or the end of this one.
	engine::Ref<engine::SceneObject> m_display_cooldown;
	engine::Ref<engine::SceneObject> m_display_open;
	Label m_label_timer;
	CurrencyDelta m_currency_delta; // the reward
};

} // namespace game

// Tells a returning player what the animals earned meanwhile.
#pragma once

#include "engine/values/math.h"
#include "game/enums/boost_source.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace engine {
class UIBasicSprite;
}

namespace game {

class WidgetProductWelcomeBack;

// The first profit tick has paid the amount already. The popup may offer to double it once, for a video or a
// product. The video dismisses the popup, which keeps its amount and comes back with the result.
class PopupWelcomeBack : public PopupBase {
	COMPONENT(PopupWelcomeBack, PopupBase)
	FIELDS(m_widget_button_watch_video, m_progress_bar_wait, m_widget_product, m_widgets_button_claim,
	       m_display_default, m_display_boost, m_display_boost_locked, m_display_boost_success, m_display_vip,
	       m_displays_piggy_bank, m_labels_profit, m_labels_time, m_labels_cap, m_color_profit_default,
	       m_color_double_success, m_color_vip_profit_default, m_color_vip_double_success)
	ACTIONS(on_claim_click)

	static constexpr double BOOST = 2;
	// In the first BUFFER seconds of a session the video button waits for TIMEOUT seconds, while videos load.
	static constexpr double BUFFER = 30;
	static constexpr double TIMEOUT = 5;

	static bool IsPending() { return PendingPopups::flag(CLASS_NAME); }
	static void set_IsPending(bool is_pending) { PendingPopups::flag(CLASS_NAME) = is_pending; }
	static BoostSource BoostSourcePending() { return s_boost_source_pending; } // The doubling on offer.
	static bool show_if_pending(UISource source);

	void refresh() override;
	void on_claim_click();
	void on_watch_video_click() override;
	bool navigate_backwards() override;
	bool on_incent_complete(IncentType type, int32_t points) override;

	IncentType IncentTypeVideo() const override { return IncentType::VideoWelcomeBack; }
	UISource UISourceVideo() const override { return UISource::PopupWelcomeBackButtonWatchVideo; }
	bool IsDisssButtonRequired() const override { return false; }
	engine::SceneObject* TransformButtonClaim() const; // The first active one, or null.
	engine::SceneObject* TransformLabelProfit() const;

protected:
	void on_show_start() override;
	void on_tombstone() override;
	void send_events_on_dismiss() override;
	void add_listeners() override;

private:
	using Display = engine::Ref<engine::SceneObject>;

	bool IsDoubled() const { return m_boost_source != BoostSource::Invalid; }
	void refresh_displays();
	void refresh_labels();
	engine::Routine input_delay_routine();
	engine::Routine wait_for_videos();
	void decline_product();
	void clear();
	void on_double_purchased_listener();
	void on_application_pause_listener();

	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
	static inline BoostSource s_boost_source_pending = BoostSource::Invalid;

	engine::Ref<WidgetButton> m_widget_button_watch_video;
	engine::Ref<engine::UIBasicSprite> m_progress_bar_wait; // fills up while the video button waits
	engine::Ref<WidgetProductWelcomeBack> m_widget_product;
	List<WidgetButton> m_widgets_button_claim;
	Display m_display_default; // Until the amount is doubled. It must hold the video button.
	Display m_display_boost;
	Display m_display_boost_locked;
	Display m_display_boost_success;
	Display m_display_vip;
	std::vector<Display> m_displays_piggy_bank; // Less than half of the cap, more than half, all of it.
	Labels m_labels_profit;
	Labels m_labels_time;
	Labels m_labels_cap;
	engine::Color m_color_profit_default{1, 1, 1, 1};
	engine::Color m_color_double_success{1, 1, 1, 1};
	engine::Color m_color_vip_profit_default{1, 1, 1, 1};
	engine::Color m_color_vip_double_success{1, 1, 1, 1};

	double m_currency_amount = 0; // before doubling
	BoostSource m_boost_source = BoostSource::Invalid;
	engine::RoutineSlot m_coroutine_input_delay;
};

} // namespace game

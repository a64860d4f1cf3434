// Presents an opened lucky event, to be collected, boosted or declined.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"
#include "game/util/ptr.h"

namespace game {

class LuckyEvent;
class WidgetCandyInfo;
class WidgetCurrencyDelta;
class WidgetEggInfo;
class WidgetFestivalDisplay;
class WidgetProductLuckyEvent;

// Shown with the LuckyEvent and a UISource. The event outlives the popup, which comes back with it after a
// video or after another popup has covered it.
class PopupLuckyEvent : public PopupBase {
	COMPONENT(PopupLuckyEvent, PopupBase)
	FIELDS(m_display_basic, m_display_none, m_display_boost, m_display_boost_success, m_display_deluxe,
	       m_display_deluxe_pre, m_display_deluxe_post, m_displays_animal_profit, m_displays_auto_merge,
	       m_displays_candy_rush, m_widgets_button_claim, m_widgets_button_watch_video, m_widgets_candy_info,
	       m_widgets_egg_info, m_widgets_currency_delta, m_widgets_currency_premium, m_widgets_currency_soft,
	       m_widgets_festival_display, m_widgets_product, m_label_description_boost, m_labels_claim,
	       m_labels_claim_boost, m_labels_coefficient_boost, m_labels_description, m_labels_duration,
	       m_labels_rewards_boost, m_tweens_boost)
	ACTIONS(on_claim_click, on_decline_click)

	static const Ptr<game::LuckyEvent>& LuckyEvent() { return s_lucky_event; }
	static bool IsPending() { return PendingPopups::flag<PopupLuckyEvent>(); }
	static void set_IsPending(bool is_pending) { PendingPopups::flag<PopupLuckyEvent>() = is_pending; }
	static bool show_if_pending(UISource source);

	IncentType IncentTypeVideo() const override { return IncentType::VideoLuckyEvent; }
	UISource UISourceDismiss() const override { return UISource::PopupLuckyEventButtonDismiss; }
	UISource UISourceVideo() const override { return UISource::PopupLuckyEventButtonWatchVideo; }
	bool IsDisssButtonRequired() const override { return false; }

	void show(const Arguments& arguments) override;
	void refresh() override;
	bool navigate_backwards() override; // collects the event, but drops a deluxe one that is not paid for
	void on_claim_click();
	void on_decline_click();
	void on_watch_video_click() override;
	bool on_incent_complete(IncentType type, int32_t points) override;

protected:
	void add_listeners() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;

private:
	void refresh_reward(const game::LuckyEvent& event);
	void refresh_displays(const Ptr<game::LuckyEvent>& event);
	void refresh_labels(const game::LuckyEvent& event);
	void refresh_festival(const Ptr<game::LuckyEvent>& event);
	float show_flyoffs(); // returns the seconds to wait before closing

	static inline Ptr<game::LuckyEvent> s_lucky_event;
	static inline bool s_is_answered = false; // the event has been collected or declined
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	using Display = engine::Ref<engine::SceneObject>;
	Display m_display_basic;         // not deluxe
	Display m_display_none;          // no boost is offered or applied
	Display m_display_boost;         // a boost is offered
	Display m_display_boost_success; // a boost is applied
	Display m_display_deluxe;
	Display m_display_deluxe_pre; // not yet paid for
	Display m_display_deluxe_post;
	std::vector<Display> m_displays_animal_profit;
	std::vector<Display> m_displays_auto_merge;
	std::vector<Display> m_displays_candy_rush;
	List<WidgetButton> m_widgets_button_claim;
	List<WidgetButton> m_widgets_button_watch_video;
	List<WidgetCandyInfo> m_widgets_candy_info;
	List<WidgetEggInfo> m_widgets_egg_info;
	List<WidgetCurrencyDelta> m_widgets_currency_delta;
	std::vector<Display> m_widgets_currency_premium;
	std::vector<Display> m_widgets_currency_soft;
	List<WidgetFestivalDisplay> m_widgets_festival_display;
	List<WidgetProductLuckyEvent> m_widgets_product;
	Label m_label_description_boost;
	Labels m_labels_claim;
	Labels m_labels_claim_boost;
	Labels m_labels_coefficient_boost;
	Labels m_labels_description;
	Labels m_labels_duration;
	Labels m_labels_rewards_boost;
	Tweens m_tweens_boost;
};

} // namespace game

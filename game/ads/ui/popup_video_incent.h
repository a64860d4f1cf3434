// Popups that offer one reward for a video.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"
#include "game/util/ptr.h"

namespace game {

class RewardCurrency;
class WidgetCurrencyDelta;

// Dormant. Shown with a RewardCurrency and a UISource. It leaves for the video and returns with a claim
// button; a reward that was earned is also granted if the popup is closed another way.
class PopupVideoIncent : public PopupBase {
	COMPONENT(PopupVideoIncent, PopupBase)
	FIELDS(m_widget_currency_delta, m_display_offer, m_display_claim)
	ACTIONS(on_claim_click)

	static void set_pending(Ptr<RewardCurrency> reward) { s_pending = std::move(reward); }
	static bool show_if_pending(UISource source);

	void show(const Arguments& arguments) override;
	void on_watch_video_click() override;
	bool on_incent_complete(IncentType type, int32_t points) override;
	void on_claim_click();
	IncentType IncentTypeVideo() const override { return IncentType::Video; }
	UISource UISourceDismiss() const override { return UISource::PopupVideoIncentButtonDelcine; }
	virtual UISource UISourceClaim() const { return UISource::PopupVideoIncentButtonClaim; }

protected:
	void on_show_start() override;
	void on_dismiss_start() override;

	bool m_is_leaving_for_video = false;

private:
	static inline Ptr<RewardCurrency> s_pending;

	engine::Ref<WidgetCurrencyDelta> m_widget_currency_delta;
	engine::Ref<engine::SceneObject> m_display_offer;
	engine::Ref<engine::SceneObject> m_display_claim;
	Ptr<RewardCurrency> m_reward;
	bool m_is_earned = false;
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
};

// Dormant. The VIP club's video; closing the popup opens the club's screen.
class PopupVideoVIP : public PopupVideoIncent {
	COMPONENT(PopupVideoVIP, PopupVideoIncent)

	static void set_pending(Ptr<RewardCurrency> reward) { s_pending = std::move(reward); }
	static bool show_if_pending(UISource source);
	UISource UISourceDismiss() const override { return UISource::PopupVideoVIPButtonDecline; }
	UISource UISourceClaim() const override { return UISource::PopupVideoVIPButtonClaim; }

protected:
	void send_events_on_dismiss() override;

private:
	static inline Ptr<RewardCurrency> s_pending;
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
};

} // namespace game

// Presents one currency reward, and may offer to exchange it for a video.
#pragma once

#include "game/enums/reward_source.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"
#include "game/util/ptr.h"

#include <deque>

namespace game {

class RewardBase;
class RewardCurrency;
class WidgetCurrency;
class WidgetCurrencyDelta;

// Shown with a RewardCurrency, whether to play the reveal (optional) and a source, or through
// PopupManager::queue_reward. Its button claims the reward, unless that has happened already.
class PopupReward : public PopupBase {
	COMPONENT(PopupReward, PopupBase)
	FIELDS(m_display_default, m_display_festival, m_display_incent_offer, m_display_incent_success,
	       m_display_perk, m_display_reveal, m_label_description, m_label_currency_festival,
	       m_widget_currency, m_flyoff_origin)
	ACTIONS(on_claim_click)

	// ---- Rewards that wait for the popup, in the order of arrival
	static void queue(const Ptr<RewardBase>& reward, bool is_animated); // ignores all but currency rewards
	static bool IsPending() { return !s_pending.empty(); }
	static bool show_if_pending(UISource source);

	game::RewardSource RewardSource() const;
	void show(const Arguments& arguments) override;
	void invoke_show(const Ptr<RewardCurrency>& reward, bool show_animation, const Arguments& arguments);
	bool navigate_backwards() override;
	void on_claim_click();
	void on_watch_video_click() override;

	IncentType IncentTypeVideo() const override { return IncentType::Video; }
	bool on_incent_complete(IncentType type, int32_t points) override;

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;

private:
	struct Pending {
		Ptr<RewardCurrency> reward;
		bool is_animated;
	};

	engine::Routine reveal_routine();
	void show_reward();
	void set_text();
	double get_amount_festival() const;
	void release_counters();

	static inline std::deque<Pending> s_pending;
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	engine::Ref<engine::SceneObject> m_display_default;
	engine::Ref<engine::SceneObject> m_display_festival;
	engine::Ref<engine::SceneObject> m_display_incent_offer;
	engine::Ref<engine::SceneObject> m_display_incent_success;
	engine::Ref<engine::SceneObject> m_display_perk;
	engine::Ref<engine::SceneObject> m_display_reveal;
	Label m_label_description;
	Label m_label_currency_festival;
	engine::Ref<WidgetCurrencyDelta> m_widget_currency;
	engine::Ref<engine::SceneObject> m_flyoff_origin;

	Ptr<RewardCurrency> m_reward;
	Ptr<RewardCurrency> m_reward_incent; // offered in exchange for a video; may be null
	bool m_show_animation = false;
	bool m_incent_successful = false;
	engine::Ref<WidgetCurrency> m_widget_flyoffs; // counters paused until the popup goes
	engine::Ref<WidgetCurrency> m_widget_flyoffs_festival;
	engine::RoutineSlot m_wait_for_animation;
};

} // namespace game

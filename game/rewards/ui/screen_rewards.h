// Opens a reward bundle like a crate and presents its rewards one by one.
#pragma once

#include "game/enums/reward_source.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"
#include "game/util/ptr.h"

namespace engine {
class Animation;
class AnimationClip;
class UILayoutContainer;
} // namespace engine

namespace game {

class Choreography;
class RewardBase;
class RewardBundle;
class TweenController;
class WidgetCurrency;
class WidgetReward;
class WidgetTierType;

// Shown with a bundle and a source, or through ScreenManager::queue_rewards. It claims the bundle after the
// intro, unless that has happened already. A bundle that arrives while the screen is open waits for its turn.
class ScreenRewards : public ScreenBase {
	COMPONENT(ScreenRewards, ScreenBase)
	FIELDS(m_widget_reward, m_widgets_reward, m_grids, m_widget_tier_type, m_label_title, m_button_next,
	       m_button_dismiss, m_display_tap, m_animation, m_clip_intro, m_clip_idle, m_clip_open,
	       m_particles_open, m_tween_controller, m_choreography)
	ACTIONS(on_next_click)

	static bool IsPending(); // whether a bundle waits for the screen
	game::RewardSource RewardSource() const;
	Ptr<RewardBase> Reward() const; // the one shown large; null between rewards

	void show(const Arguments& arguments) override;
	void invoke_show(const Ptr<RewardBundle>& bundle, const Arguments& arguments);
	bool navigate_backwards() override;
	void on_next_click();
	UISource UISourceDismiss() const override { return UISource::ScreenRewardsButtonDismiss; }

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;

private:
	engine::Routine open_routine();
	float play(engine::Ref<engine::AnimationClip> clip); // returns its length in seconds
	bool claim();
	void show_first_reward();
	void show_reward();
	engine::Routine reward_routine();
	void show_next_reward();
	void release_counters();

	engine::Ref<WidgetReward> m_widget_reward; // large, in the middle
	List<WidgetReward> m_widgets_reward;       // small, one for each position of the bundle
	List<engine::UILayoutContainer> m_grids;
	engine::Ref<WidgetTierType> m_widget_tier_type;
	Label m_label_title;
	engine::Ref<engine::SceneObject> m_button_next;
	engine::Ref<engine::SceneObject> m_button_dismiss;
	engine::Ref<engine::SceneObject> m_display_tap;
	engine::Ref<engine::Animation> m_animation;
	engine::Ref<engine::AnimationClip> m_clip_intro;
	engine::Ref<engine::AnimationClip> m_clip_idle;
	engine::Ref<engine::AnimationClip> m_clip_open;
	List<engine::ParticleSystem> m_particles_open;
	engine::Ref<TweenController> m_tween_controller; // the large widget's appearance
	engine::Ref<Choreography> m_choreography;        // its flight into the row

	Ptr<RewardBundle> m_reward_bundle;
	int32_t m_index = -1;                  // of the reward being shown
	List<WidgetCurrency> m_widgets_flyoff; // counters paused until the screen goes
	engine::RoutineSlot m_coroutine_step;  // only one step is ever pending
};

} // namespace game

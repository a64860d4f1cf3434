// The fortune wheel, with the buttons that buy a spin, tokens or a video's token.
#pragma once

#include "game/enums/purchase_type.h"
#include "game/ui/base/screen_base.h"
#include "game/util/ptr.h"

namespace engine {
class Animation;
class AnimationClip;
} // namespace engine

namespace game {

class CurrencyDelta;
class ProductFortuneWheel;
class RewardBase;
class WheelMotion;
class WidgetCurrency;
class WidgetProductFortuneWheel;
class WidgetProductTokenFortuneWheel;
class WidgetReward;

// The wheel turns in answer to a purchase, whose reward has been granted by then.
class ScreenFortuneWheel : public ScreenBase {
	COMPONENT(ScreenFortuneWheel, ScreenBase)
	FIELDS(m_widgets_reward, m_widget_product_fortune_wheel, m_widget_product_token_fortune_wheel,
	       m_widget_currency_token, m_widget_button_video, m_animation, m_wheel_motion,
	       m_animation_clip_start, m_animation_clip_spin, m_min_rotations, m_max_rotations, m_delay_reset,
	       m_display_product, m_display_video, m_display_video_event, m_display_video_event_max,
	       m_display_won, m_display_won_jackpot, m_label_timer, m_label_video_event, m_particles_won,
	       m_particles_won_jackpot, m_tweens_won, m_tweens_won_jackpot)

	static inline engine::Event<> on_screen_fortune_wheel_spin_start_event;
	static inline engine::Event<> on_screen_fortune_wheel_spin_complete_event;

	// ---- What tutorial steps point at
	engine::SceneObject* TransformButtonSpin() const;
	engine::SceneObject* DisplayVideoTransform() const { return m_display_video.get(); }
	WidgetCurrency* WidgetCurrencyToken() const;

	void refresh() override;
	void spin(const Ptr<RewardBase>& reward); // ignores null; replaces a running spin

	IncentType IncentTypeVideo() const override { return IncentType::VideoFortuneWheel; }
	void on_watch_video_click() override;
	bool on_incent_complete(IncentType type, int32_t points) override;

protected:
	void on_show_start() override;
	void on_disable() override;
	void add_listeners() override;
	void on_popup_dismiss_listener(PopupBase* popup) override;
	double get_timer_seconds(Label label) override;

private:
	using Clip = engine::Ref<engine::AnimationClip>;

	void generate_clips();
	engine::Routine spin_routine(Ptr<RewardBase> reward);
	engine::Routine clip_routine(Clip clip);
	engine::Routine reward_routine(int32_t index, bool is_jackpot);
	void reset_won_ux();
	void release_counters();
	void set_buttons_waiting(bool is_waiting);
	void on_product_fortune_wheel_purchased_listener(ProductFortuneWheel& product,
	                                                 const Ptr<RewardBase>& reward,
	                                                 const CurrencyDelta& price, PurchaseType type,
	                                                 ValidationBehavior* source);

	List<WidgetReward> m_widgets_reward; // one for each segment
	engine::Ref<WidgetProductFortuneWheel> m_widget_product_fortune_wheel;
	engine::Ref<WidgetProductTokenFortuneWheel> m_widget_product_token_fortune_wheel;
	engine::Ref<WidgetCurrency> m_widget_currency_token;
	engine::Ref<WidgetButton> m_widget_button_video;

	engine::Ref<engine::Animation> m_animation;
	engine::Ref<WheelMotion> m_wheel_motion;
	Clip m_animation_clip_start;
	Clip m_animation_clip_spin; // one whole turn
	int32_t m_min_rotations = 0;
	int32_t m_max_rotations = 0; // exclusive
	float m_delay_reset = 0;     // seconds from a shown win to the end of the spin

	engine::Ref<engine::SceneObject> m_display_product;
	engine::Ref<engine::SceneObject> m_display_video;
	engine::Ref<engine::SceneObject> m_display_video_event;
	engine::Ref<engine::SceneObject> m_display_video_event_max;
	engine::Ref<engine::SceneObject> m_display_won;
	engine::Ref<engine::SceneObject> m_display_won_jackpot;
	Label m_label_timer;
	Label m_label_video_event;
	List<engine::ParticleSystem> m_particles_won;
	List<engine::ParticleSystem> m_particles_won_jackpot;
	Tweens m_tweens_won;
	Tweens m_tweens_won_jackpot;

	std::vector<Clip> m_animation_clips_stop; // by segment, generated at the first show
	std::vector<Ptr<RewardBase>> m_rewards;   // by segment, for display only
	List<WidgetCurrency> m_widgets_flyoff;    // counters paused while the wheel turns
	engine::RoutineSlot m_coroutine_spin;
};

} // namespace game

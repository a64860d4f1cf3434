/*
 * Presents a bundle of rewards as a crate that opens and gives out its contents one by one.
 * on_show_start prepares the screen and starts open_routine, which claims the whole bundle before
 * the first reward appears, so the steps after it are display only. show_reward, reward_routine
 * and show_next_reward then take turns until m_index passes the last reward. m_coroutine_step
 * holds the step that is running, and a press of the next button cuts it short.
 */
#include "game/rewards/ui/screen_rewards.h"

#include "engine/motion/animation.h"
#include "engine/motion/clip.h"
#include "engine/ui/layout/layout_container.h"
#include "framework/runtime/collections/list_extensions.h"
#include "framework/runtime/scene/transform_extensions.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/ui_source.h"
#include "game/fx/animation/choreography.h"
#include "game/fx/animation/tween_controller.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/daily/popup_daily_reward.h"
#include "game/rewards/paid_rewards.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/pending_popups.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_tier_type.h"
#include "game/util/collection_helper.h"

namespace game {

using hadrix::ListExtensions;
using UIHelper::set_displayed;

static constexpr float MIN_FLYOFF_WAIT = 0.1f; // seconds

bool ScreenRewards::IsPending() { return ScreenManager::is_reward_pending(); }

RewardSource ScreenRewards::RewardSource() const
{
	return m_reward_bundle ? m_reward_bundle->RewardSource() : RewardSource::Invalid;
}

Ptr<RewardBase> ScreenRewards::Reward() const
{
	return m_widget_reward ? m_widget_reward->Reward() : nullptr;
}

// ---- Coming and going

void ScreenRewards::show(const Arguments& arguments)
{
	// Needs at least the bundle and a source; a shorter list is ignored.
	if (arguments.size() >= 2) invoke_show(QuibHelper::get<RewardBundle>(arguments), arguments);
}

void ScreenRewards::invoke_show(const Ptr<RewardBundle>& bundle, const Arguments& arguments)
{
	// A screen that is already on the stack keeps its bundle, and the new one is deferred. A null
	// bundle is not refused here; on_show_start dismisses the screen for it.
	if (ScreenManager::is_on_stack<ScreenRewards>() && !IsDismissInProgress())
		return ScreenManager::defer_rewards(bundle, EnumHelper::get_enum(arguments, UISource::Invalid));
	m_reward_bundle = bundle;
	PaidRewards::hold(bundle);
	ScreenBase::show(arguments);
}

void ScreenRewards::on_show_start()
{
	ScreenBase::on_show_start();
	if (!m_reward_bundle) return dismiss(UISource::NullReference);
	// Comes before the check for an empty bundle, so that one is marked as presented too.
	m_reward_bundle->set_IsPresented(true);
	if (m_reward_bundle->NumRewards() == 0) return dismiss(UISource::InvalidState);

	const TierType tier_type = m_reward_bundle->TierType();
	set_displayed(m_button_next, false);
	set_displayed(m_button_dismiss, false);
	set_displayed(m_display_tap, false);
	UIHelper::set_value(m_label_title, StringCache::DISPLAY_NAMES_TIER_TYPE_REWARD[tier_type]);
	m_tween_controller->reset();
	m_widget_reward->reset();
	if (m_widget_tier_type) m_widget_tier_type->populate(tier_type);
	// No reward is out yet. on_next_click does nothing until show_first_reward sets the index to
	// 0.
	m_index = -1;
	for (const Ptr<RewardBase>& reward : m_reward_bundle->Rewards()) {
		const engine::Ref<WidgetCurrency> counter = FlyoffManager::prep_currency_flyoffs(this, reward);
		// Rewards of the same currency can share a counter, which is listed once so that
		// release_counters handles it once.
		if (counter && !CollectionHelper::contains(m_widgets_flyoff, counter))
			m_widgets_flyoff.push_back(counter);
	}
	UIHelper::reset(m_widgets_reward);
	start_coroutine(open_routine(), m_coroutine_step);
}

void ScreenRewards::on_dismiss_start()
{
	ScreenBase::on_dismiss_start();
	// Clears the member as well, so on_next_click finds no bundle from here on. on_tombstone keeps
	// the bundle, because the presentation needs it again.
	PaidRewards::claim(std::exchange(m_reward_bundle, nullptr));
	release_counters();
}

// The presentation starts again when the screen returns.
void ScreenRewards::on_tombstone()
{
	PaidRewards::claim(m_reward_bundle);
	release_counters();
	ScreenBase::on_tombstone();
}

// The list is emptied in the same step, so a second call finds nothing to unpause.
void ScreenRewards::release_counters() { UIHelper::unpause(std::exchange(m_widgets_flyoff, {}), this); }

bool ScreenRewards::navigate_backwards()
{
	validate_disable_input_requests();
	if (IsInputDisabled()) return false;
	// While the next button is active, going back moves on to the next reward and does not leave.
	// Only the dismiss button, which appears after the last reward, lets it close the screen.
	if (QuibHelper::is_active(m_button_next)) {
		show_next_reward();
		return false;
	}
	if (QuibHelper::is_active(m_button_dismiss)) on_dismiss_click();
	return true;
}

// ---- Opening the crate

float ScreenRewards::play(engine::Ref<engine::AnimationClip> clip)
{
	// A missing animation or clip gives a length of 0, so the routines that wait for it carry on
	// without the effect.
	if (!m_animation || !clip) return 0;
	m_animation->stop();
	m_animation->play(clip->name());
	m_animation->sample();
	return clip->length();
}

engine::Routine ScreenRewards::open_routine()
{
	play(m_clip_intro); // poses the crate, which is still open from the previous bundle
	while (IsShowInProgress()) co_await engine::next_frame;
	// Starts the intro over, now that the screen has finished coming in, and waits for its full
	// length.
	co_await engine::after(play(m_clip_intro));

	// A bundle that is claimed already, for instance when the screen returns from a tombstone,
	// goes straight to the opening.
	if (!m_reward_bundle->IsClaimed()) {
		set_displayed(m_display_tap, true);
		play(m_clip_idle);
		co_await engine::next_frame;
		set_displayed(m_display_tap, false);
		if (!claim()) {
			dismiss(UISource::PopupRewardButtonClaim);
			co_return;
		}
		if (!object().active_in_hierarchy() || IsDismissInProgress()) co_return; // a listener sent it away
	}
	UIHelper::play(m_particles_open);
	co_await engine::after(play(m_clip_open));
	show_first_reward();
}

// A save may have claimed the bundle since the intro ended, which counts as success.
bool ScreenRewards::claim()
{
	// A local pointer, because a listener of the claim may dismiss the screen, and
	// on_dismiss_start empties m_reward_bundle. The source is still read after the claim.
	const Ptr<RewardBundle> bundle = m_reward_bundle;
	if (!bundle->IsClaimed() && !bundle->claim()) return false;
	if (bundle->RewardSource() == RewardSource::DailyReward) PendingPopups::flag<PopupDailyReward>() = true;
	return true;
}

// ---- The rewards in turn

void ScreenRewards::show_first_reward()
{
	set_displayed(m_button_next, true);
	UIHelper::reset(m_widgets_reward);
	// Shows one slot for each reward: with 3 rewards, slots 0 to 2 appear and the rest are hidden.
	// The grids come after this, since their state depends on their slots.
	for (size_t i = 0; i < m_widgets_reward.size(); ++i)
		set_displayed(m_widgets_reward[i], bool(m_reward_bundle->get_reward(int32_t(i))));
	for (const auto& grid : m_grids)
		set_displayed(grid, QuibHelper::is_any_child_active(grid, /*is_active_in_hierarchy=*/false));
	UIHelper::reposition(m_grids);
	m_index = 0;
	show_reward();
}

void ScreenRewards::show_reward()
{
	SoundManager::play_sound(SoundType::EventReward_02);
	// The widget was moved to a slot by the flight of the previous reward, so it is put back
	// before it shows the next.
	hadrix::TransformExtensions::reset_locals(&m_widget_reward->object());
	m_widget_reward->populate(m_reward_bundle->get_reward(m_index));
	m_tween_controller->reset();
	start_coroutine(reward_routine(), m_coroutine_step);
}

engine::Routine ScreenRewards::reward_routine()
{
	co_await engine::after(m_tween_controller->play());
	// Waits at least 0.1 seconds: flyoffs of 0 seconds give 0.1, and flyoffs of 0.8 give 0.8.
	co_await engine::after(std::max(m_widget_reward->show_flyoffs(0), MIN_FLYOFF_WAIT));

	Choreography::Options options;
	options.BezierOptions.Start = m_widget_reward->object().world_position();
	options.BezierOptions.End = ListExtensions::value_or_default(m_widgets_reward, m_index);
	m_choreography->BezierPath()->set_Target(m_widget_reward);
	m_choreography->play(options);
	co_await engine::after(m_choreography->calculate_duration(&options));
	// Has to be the last step, since it stops m_coroutine_step, the slot in which this routine
	// runs.
	show_next_reward();
}

void ScreenRewards::show_next_reward()
{
	// Runs first, so that after a button press the interrupted reward_routine cannot call this
	// method as well and skip a reward.
	m_coroutine_step.stop();
	const auto widget = ListExtensions::value_or_default(m_widgets_reward, m_index);
	// The slot is filled here and not at the end of the flight, so it gets its reward even when
	// the flight is cut short. A reward beyond the last slot has no widget and is passed over.
	if (const Ptr<RewardBase> reward = m_reward_bundle->get_reward(m_index); widget && reward)
		widget->populate(reward);
	++m_index;
	m_widget_reward->reset();
	if (m_choreography->IsPlaying()) m_choreography->skip();
	m_choreography->reset_to_begining();

	// With 3 rewards the index goes from 2 to 3, get_reward finds nothing, and the dismiss button
	// takes the place of the next button.
	if (m_reward_bundle->get_reward(m_index)) return show_reward();
	set_displayed(m_button_dismiss, true);
	set_displayed(m_button_next, false);
	pause_input();
}

void ScreenRewards::on_next_click()
{
	// Ignores presses before the first reward is out and after the dismissal has taken the bundle.
	if (m_reward_bundle && m_index >= 0) show_next_reward();
}

} // namespace game

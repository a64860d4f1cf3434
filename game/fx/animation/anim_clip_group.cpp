/*
 * Drives one named clip across the clip players below an object, and switches the objects whose
 * settings refer to that clip. Playback changes go through for_each_state(), which skips players
 * that lack the clip. A plain blend just fades in, while a partial blend also sets a target that
 * on_frame() watches until the players hold there. The manager indexes groups by clip name and
 * adds one for each clip that has none.
 */
#include "game/fx/animation/anim_clip_group.h"

#include "engine/objects/scene_object.h"
#include "game/fx/animation/animation_helper.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::Animation;
using engine::AnimationClip;
using engine::AnimationState;

static constexpr float BLEND_SECONDS = 0.3f;

// ---- Settings

AnimationClip* AnimClipGroupSetting::Clip() const { return m_animation_clip.get(); }

// The first match wins, and a null clip matches a setting that has none. The pointer leads into
// m_settings, so it lasts only while that vector is unchanged.
const AnimClipGroupSetting* AnimClipSettings::get_setting(const AnimationClip* clip) const
{
	const auto found = std::ranges::find(m_settings, clip, &AnimClipGroupSetting::Clip);
	return found != m_settings.end() ? &*found : nullptr;
}

// ---- One group

template<class F> void AnimClipGroup::for_each_state(F visit)
{
	for (const auto& animation : m_animations)
		if (AnimationState* const state = animation ? animation->state(Name()) : nullptr)
			visit(*animation, *state);
}

void AnimClipGroup::on_wake()
{
	TargetProgress = 1;
	m_animations.clear();
	for (AnimClipSettings* const settings : object().all_in_children<AnimClipSettings>())
		if (settings->get_setting(Clip())) m_anim_clip_settings.push_back(settings);
	if (m_animation_clip) {
		m_name = m_animation_clip->name();
		scan_for_new_animations(Clip());
	}
	// Leaves the time alone, since writing CurrentProgress here would move a state that is already
	// playing.
	update_animation_states(/*update_speed=*/true, /*update_time=*/false);
}

void AnimClipGroup::scan_for_new_animations(const AnimationClip* clip)
{
	// A clip of another name has nothing to add. Null skips this test, so that the manager can
	// scan by name alone.
	if (clip && clip->name() != Name()) return;
	// The duplicate test makes a rescan add only new players; one listed twice would be visited
	// twice in each pass.
	for (const engine::Ref<Animation> animation : object().all_in_children<Animation>())
		if (animation->state(Name()) && std::ranges::count(m_animations, animation) == 0)
			m_animations.push_back(animation);
}

void AnimClipGroup::update_animation_states(bool update_speed, bool update_time)
{
	for_each_state([&](Animation&, AnimationState& state) {
		if (update_speed) state.speed = m_speed;
		// One shared progress goes to every state, which brings players at different positions
		// into step.
		if (update_time) state.set_normalized_time(CurrentProgress);
	});
}

void AnimClipGroup::apply_settings(Animation*, bool activate)
{
	for (const auto& settings : m_anim_clip_settings) {
		const AnimClipGroupSetting* const setting = settings ? settings->get_setting(Clip()) : nullptr;
		if (setting && (activate ? setting->ActivateOnStart() : setting->DeactivateOnStop()))
			settings->object().set_active(activate);
	}
}

void AnimClipGroup::blend_in(float fade_seconds)
{
	for_each_state([&](Animation& animation, AnimationState&) {
		// Runs once for each player that has the clip, so without such a player the linked objects
		// stay as they are.
		apply_settings(&animation, /*activate=*/true);
		animation.blend(Name(), 1, fade_seconds);
	});
}

void AnimClipGroup::blend()
{
	blend_in(BLEND_SECONDS);
	// Otherwise on_frame() would still halt the clip at the target of an earlier partial blend.
	m_check_target_value = false;
}

// Starts at the clip's end: stop() puts the states there and sets progress to 1, which is also
// what set_Speed() writes as their time. The speed stays negative afterwards, so a later blend()
// runs in reverse too until the speed is changed.
void AnimClipGroup::blend_backwards()
{
	stop(/*reset_time_to_max=*/true);
	set_Speed(-std::abs(m_speed));
	blend();
}

void AnimClipGroup::blend_partial(float percentage)
{
	if (CurrentProgress == percentage) return;
	update_target_values(percentage);
	blend_in(0);
	m_check_target_value = true;
}

void AnimClipGroup::stop(bool reset_time_to_max)
{
	for_each_state([&](Animation& animation, AnimationState& state) {
		animation.stop(Name());
		apply_settings(&animation, /*activate=*/false);
		if (reset_time_to_max) state.time = state.length();
	});
	CurrentProgress = reset_time_to_max ? 1 : 0;
}

void AnimClipGroup::update_target_values(float percentage)
{
	if (percentage < 0 || percentage > 1) return;
	AnimationStartProgress = CurrentProgress;
	TargetProgress = percentage;
	// Only the sign follows the direction. At progress 0.8 and speed 2, a target of 0.3 gives -2,
	// and from there a target of 0.6 gives 2 again.
	set_Speed(percentage < CurrentProgress ? -std::abs(m_speed) : std::abs(m_speed));
	// Needed even after set_Speed(), which skips the states if the speed is unchanged, although
	// on_frame() may have set theirs to 0.
	update_animation_states(/*update_speed=*/true, /*update_time=*/true);
}

void AnimClipGroup::on_frame(float)
{
	if (!m_check_target_value) return;
	bool is_any_moving = false;
	for_each_state([&](Animation& animation, AnimationState& state) {
		if (!animation.is_playing() || state.speed == 0) {
			CurrentProgress = TargetProgress;
			return;
		}
		is_any_moving = true;
		if (state.length() != 0) CurrentProgress = state.normalized_time();
		const float target_time = TargetProgress * state.length();
		// For a 2 s clip and a target of 0.25, the target time is 0.5 s. Running forwards it is
		// reached at or after that time, backwards at or before it, and writing the exact time
		// removes the overshoot.
		if ((m_speed > 0 && state.time >= target_time) || (m_speed < 0 && state.time <= target_time)) {
			// Only the state's speed becomes 0; m_speed keeps its magnitude for the next partial
			// blend.
			state.speed = 0;
			state.time = target_time;
			CurrentProgress = TargetProgress;
		}
	});
	// A state that arrives in this frame still counts as moving, so the watch ends one frame
	// later.
	m_check_target_value = is_any_moving;
}

AnimationClip* AnimClipGroup::Clip() const { return m_animation_clip.get(); }
void AnimClipGroup::set_Clip(AnimationClip* clip) { m_animation_clip = clip; }

const std::string& AnimClipGroup::Name()
{
	if (m_name.empty() && m_animation_clip) m_name = m_animation_clip->name();
	return m_name;
}

void AnimClipGroup::set_Speed(float speed)
{
	// exchange() stores the new speed and returns the old one, so that setting the same speed
	// again does not rewrite the states' times.
	if (std::exchange(m_speed, speed) != speed)
		update_animation_states(/*update_speed=*/true, /*update_time=*/true);
}

void AnimClipGroup::set_ClipWrapMode(Wrap wrap)
{
	m_wrap_mode = wrap;
	for_each_state([wrap](Animation&, AnimationState& state) { state.wrap = wrap; });
}

bool AnimClipGroup::IsPlaying() const { return AnimationHelper::is_any_playing(m_animations); }

float AnimClipGroup::MaxAnimationTime()
{
	float longest = 0;
	for_each_state([&](Animation&, AnimationState& state) {
		longest = std::max(longest, state.length() * std::abs(state.speed));
	});
	return longest;
}

// ---- The groups of an object

AnimClipGroup* AnimClipGroupManager::get_group(const std::string& name) const
{
	const auto found = AnimClipGroups.find(name);
	return found != AnimClipGroups.end() ? found->second.get() : nullptr;
}

void AnimClipGroupManager::reset_groups()
{
	// Empties only the index. Groups added by an earlier call are still components of the object
	// and are found again below.
	AnimClipGroups.clear();
	for (AnimClipGroup* const group : object().get_all<AnimClipGroup>())
		AnimClipGroups[group->Name()] = group;
	const std::vector<Animation*> animations = object().all_in_children<Animation>();
	Animations.assign(animations.begin(), animations.end());
	for (Animation* const animation : animations)
		for (const auto& state : animation->states()) {
			// Groups already on the object were indexed first and take precedence. A new group is
			// indexed at once, so a clip shared by several players gets a single group.
			if (AnimClipGroups.contains(state->name)) continue;
			AnimClipGroup& group = object().add<AnimClipGroup>();
			AnimClipGroups[state->name] = &group;
			// Must precede the scan, which looks the states up by this name.
			group.set_Name(state->name);
			group.set_Clip(state->clip.get());
			group.scan_for_new_animations(nullptr);
		}
}

} // namespace game

// Plays one named clip as a unit on all clip players below an object.
#pragma once

#include "engine/motion/clip_playback.h"
#include "engine/objects/component.h"

#include <map>
#include <string>
#include <vector>

namespace engine {
class Animation;
}

namespace game {

class AnimClipGroupSetting : public engine::Record {
	RECORD(AnimClipGroupSetting, engine::Record)
	FIELDS(m_animation_clip, m_activate_on_start, m_deactivate_on_stop)

	engine::AnimationClip* Clip() const;
	bool ActivateOnStart() const { return m_activate_on_start; }
	bool DeactivateOnStop() const { return m_deactivate_on_stop; }

private:
	engine::Ref<engine::AnimationClip> m_animation_clip;
	bool m_activate_on_start = false;
	bool m_deactivate_on_stop = false;
};

// Switches its object on or off when a group above it starts or stops a clip.
class AnimClipSettings : public engine::Component {
	COMPONENT(AnimClipSettings, engine::Component)
	FIELDS(m_settings)

	const AnimClipGroupSetting* get_setting(const engine::AnimationClip* clip) const; // or null

private:
	std::vector<AnimClipGroupSetting> m_settings;
};

// Progress runs from 0 at the clip's start to 1 at its end.
class AnimClipGroup : public engine::Component {
	COMPONENT(AnimClipGroup, engine::Component)
	FIELDS(m_animation_clip, m_speed, m_name, m_wrap_mode)
	ACTIONS(blend, blend_backwards, blend_partial, stop)

	using Wrap = engine::AnimationState::Wrap;

	void blend();
	void blend_backwards();
	void blend_partial(float percentage); // plays towards that progress and holds there
	void stop(bool reset_time_to_max);

	void update_animation_states(bool update_speed, bool update_time);
	void update_target_values(float percentage); // ignores a value outside 0 to 1
	void scan_for_new_animations(const engine::AnimationClip* clip);
	void apply_settings(engine::Animation* animation, bool activate); // `animation` is not used

	engine::AnimationClip* Clip() const;
	void set_Clip(engine::AnimationClip* clip);
	const std::string& Name(); // the clip's name unless one was set
	void set_Name(std::string name) { m_name = std::move(name); }
	float Speed() const { return m_speed; }
	void set_Speed(float speed);
	Wrap ClipWrapMode() const { return m_wrap_mode; }
	void set_ClipWrapMode(Wrap wrap);
	const std::vector<engine::Ref<engine::Animation>>& Animations() const { return m_animations; }
	bool IsPlaying() const;
	float MaxAnimationTime(); // the longest clip length times the magnitude of its speed

	float AnimationStartProgress = 0;
	float CurrentProgress = 0;
	float TargetProgress = 1;

protected:
	void on_wake() override;
	void on_frame(float delta) override;

private:
	template<class F> void for_each_state(F visit); // with the player and its state of the clip
	void blend_in(float fade_seconds);

	engine::Ref<engine::AnimationClip> m_animation_clip;
	float m_speed = 1;
	std::vector<engine::Ref<AnimClipSettings>> m_anim_clip_settings;
	std::vector<engine::Ref<engine::Animation>> m_animations;
	bool m_check_target_value = false; // a partial blend is running
	std::string m_name;
	Wrap m_wrap_mode = Wrap::AsClip;
};

// Indexes the groups of its object by name, and adds a group for every other clip below it.
class AnimClipGroupManager : public engine::Component {
	COMPONENT(AnimClipGroupManager, engine::Component)
	ACTIONS(reset_groups)

	AnimClipGroup* get_group(const std::string& name) const; // or null
	void reset_groups();

	std::vector<engine::Ref<engine::Animation>> Animations;
	std::map<std::string, engine::Ref<AnimClipGroup>> AnimClipGroups;

protected:
	void on_wake() override { reset_groups(); }
};

} // namespace game

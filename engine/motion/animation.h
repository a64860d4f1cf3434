// Plays clips by name.
#pragma once

#include "engine/motion/clip_playback.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Plays the clips on its object and those added to it. When a clip ends or is stopped, the animated objects
// keep their last values.
class Animation : public Component {
	COMPONENT(Animation, Component)
	FIELDS(m_clip, m_clips, m_plays_by_itself)

public:
	AnimationClip* clip(); // the default clip for play(); the first one unless set_clip() was called
	void set_clip(AnimationClip* clip);
	void add_clip(AnimationClip& clip);
	const std::vector<std::unique_ptr<AnimationState>>& states(); // one per clip, plus those of queued clips
	AnimationState* state(std::string_view name);                 // null if there is no such clip

	// These return false and do nothing if there is no such clip.
	bool play();
	bool play(std::string_view name); // stops the other clips on its layer
	bool cross_fade(std::string_view name, float seconds = 0.3f);
	bool blend(std::string_view name, float weight = 1, float seconds = 0.3f); // other clips keep playing
	// Queues a cross-fade for when the clips on its layer end. Returns the state that will play, or null if
	// there is no such clip.
	// With `starts_now` the cross-fade begins in the next frame, ahead of the queue.
	Ref<AnimationState> cross_fade_queued(std::string_view name, float seconds = 0.3f,
	                                      bool starts_now = false);

	void stop(); // stops and rewinds all clips
	void stop(std::string_view name);
	void rewind();
	void rewind(std::string_view name);
	void sample(); // applies the playing clips at their current time, immediately
	bool is_playing();
	bool is_playing(std::string_view name);
	void set_wrap(AnimationState::Wrap wrap); // applies to all clips

protected:
	void on_enable() override;
	void on_frame(float delta) override;

private:
	struct Queued {
		Ref<AnimationState> state;
		float seconds;
		bool starts_now;
	};
	std::vector<AnimationState*> playing();
	void fade_to(AnimationState& state, float seconds);
	void start_queued();
	void end_finished();

	Ref<AnimationClip> m_clip;
	std::vector<Ref<AnimationClip>> m_clips;
	bool m_plays_by_itself = false; // plays the default clip whenever the component is enabled
	std::vector<std::unique_ptr<AnimationState>> m_states;
	std::vector<Queued> m_queue;
	ClipMixer m_mixer;
	bool m_has_own_clips = false;
};

} // namespace engine

// Plays clips by name.
#pragma once

#include "engine/core/class.h"
#include "engine/core/component.h"
#include "engine/motion/clip_playback.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Knows the clips of its object and those that it is given. What has ended or was stopped leaves things as it
// last showed them.
class Animation : public Component {
	COMPONENT(Animation, Component)
	FIELDS(m_clip, m_clips, m_plays_by_itself)

public:
	AnimationClip* clip(); // the one it plays without a name: the first, unless told otherwise
	void set_clip(AnimationClip* clip);
	void add_clip(AnimationClip& clip);
	const std::vector<std::unique_ptr<AnimationState>>& states(); // of all clips, and of what is queued
	AnimationState* state(std::string_view name);                 // none when it has no such clip

	// False, and nothing happens, when there is no such clip.
	bool play();
	bool play(std::string_view name); // alone on its layer
	bool cross_fade(std::string_view name, float seconds = 0.3f);
	bool blend(std::string_view name, float weight = 1, float seconds = 0.3f); // the others play on
	// Fades over when all on its layer end. Answers the state that will play, none without such a clip.
	Ref<AnimationState> cross_fade_queued(std::string_view name, float seconds = 0.3f);

	void stop(); // all, and back to their beginnings
	void stop(std::string_view name);
	void rewind();
	void rewind(std::string_view name);
	void sample(); // shows at once where the playing clips stand
	bool is_playing();
	bool is_playing(std::string_view name);
	void set_wrap(AnimationState::Wrap wrap); // of all its clips

protected:
	void on_enable() override;
	void on_frame(float delta) override;

private:
	struct Queued {
		Ref<AnimationState> state;
		float seconds;
	};
	std::vector<AnimationState*> playing();
	void fade_to(AnimationState& state, float seconds);
	void start_queued();
	void end_finished();

	Ref<AnimationClip> m_clip;
	std::vector<Ref<AnimationClip>> m_clips;
	bool m_plays_by_itself = false; // whenever it is enabled
	std::vector<std::unique_ptr<AnimationState>> m_states;
	std::vector<Queued> m_queue;
	ClipMixer m_mixer;
	bool m_has_own_clips = false;
};

} // namespace engine

// Clips that play together and what they make of the things they move.
#pragma once

#include "engine/core/living.h"
#include "engine/core/pose.h"

#include <string>
#include <vector>

namespace engine {

class AnimationClip;
class AnimationTrack;
class SceneObject;

// One clip that plays: where it stands, how fast it goes and how much it counts.
class AnimationState : public Living {
public:
	enum class Wrap { AsClip, Once, Loop };

	explicit AnimationState(AnimationClip& clip);

	std::string name; // that of the clip
	Ref<AnimationClip> clip;
	float time = 0;           // seconds; loops go on counting
	float speed = 1;          // negative: backwards
	float weight = 0;         // 0 to 1
	int layer = 0;            // higher ones go before: lower ones share what they leave
	bool is_additive = false; // counts beside all others
	bool is_enabled = false;  // it plays
	bool is_passing = false;  // forgotten once it has ended
	Wrap wrap = Wrap::AsClip;

	float length() const;
	bool is_looping() const;
	float normalized_time() const { return length() > 0 ? time / length() : 0; }
	void set_normalized_time(float part) { time = part * length(); }

	void fade(float to_weight, float seconds);
	bool is_fading() const { return m_fade_left > 0; }
	void advance(float delta); // time and weight, and calls what stands at the moments on the way

private:
	float clip_time() const; // within the clip
	float m_faded_weight = 0, m_fade_left = 0;
	friend class ClipMixer;
};

// Moves things by the weighted sum of what clips say; what no clip holds returns to where it rests. That is
// the layout's place for widgets, and for other things where they were when they were first moved.
class ClipMixer {
public:
	void apply(const std::vector<AnimationState*>& states);

private:
	enum Moved : uint8_t { Place = 1, Turn = 2, Size = 4, Alpha = 8 };
	struct Part {
		Ref<SceneObject> object;
		Pose rest; // of widgets: none, their layout knows
		// The sum of this frame.
		Vec3 way, turn, growth;
		float fade = 0;
		uint8_t moved = 0;
	};
	Part& part_of(SceneObject& object);
	void add(const AnimationTrack& track, float time, float weight);
	static void show(const Part& part);
	std::vector<Part> m_parts;
};

} // namespace engine

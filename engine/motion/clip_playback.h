// Playback state of clips, and blending of several clips onto their objects.
#pragma once

#include "engine/objects/living.h"
#include "engine/objects/pose.h"
#include "engine/render/draw_list.h"
#include "engine/values/enum.h"

#include <string>
#include <vector>

namespace engine {

class AnimationClip;
class AnimationTrack;
class SceneObject;

// The playback state of one clip: time, speed and blend weight.
class AnimationState : public Living {
public:
	CLASS_ENUM(Wrap, AsClip, Once, Loop)

	explicit AnimationState(AnimationClip& clip);

	std::string name; // the clip's name
	Ref<AnimationClip> clip;
	double time = 0;          // seconds; keeps increasing across loops, where a float would lose short frames
	float speed = 1;          // negative: backwards
	float weight = 0;         // 0 to 1
	int layer = 0;            // higher layers take their weight first; lower layers share the remainder
	bool is_additive = false; // added on top of the other clips, outside the sharing of weight
	bool is_enabled = false;  // true while playing
	bool is_passing = false;  // temporary state, removed when it ends
	Wrap wrap = Wrap::AsClip;

	float length() const;
	bool is_looping() const;
	float normalized_time() const { return length() > 0 ? float(time / length()) : 0; }
	void set_normalized_time(float part) { time = part * length(); }

	void fade(float to_weight, float seconds);
	bool is_fading() const { return m_fade_left > 0; }
	void advance(float delta); // advances time and weight, and runs the moments it passes

private:
	float clip_time() const; // within the clip
	float m_faded_weight = 0;
	float m_fade_left = 0;
	friend class ClipMixer;
};

// Applies the weighted sum of clips to their objects. Weights below 1 are filled up with the rest pose: the
// layout position for widgets, and for other objects the pose they had when first animated. A property that
// none of the clips drives keeps its value. A part that one clip mirrors and the next does not turns over at
// once, halfway through the fade: in between it would be a thin strip.
class ClipMixer {
public:
	void apply(const std::vector<AnimationState*>& states);

private:
	enum Moved : uint8_t { Place = 1, Turn = 2, Size = 4, Alpha = 8, Bent = 16 };
	struct Part {
		Ref<SceneObject> object;
		Pose rest; // unused for widgets, whose rest position comes from the layout
		// Offsets accumulated for this frame.
		Vec3 way;
		Vec3 turn;
		Vec3 growth;
		Vec3 mirrored; // the weight of the clips that mirror each axis
		float fade = 0;
		Bend bend;
		uint8_t moved = 0;
	};
	Part& part_of(SceneObject& object);
	void add(const AnimationTrack& track, float time, float weight);
	static void show(const Part& part);
	std::vector<Part> m_parts;
};

} // namespace engine

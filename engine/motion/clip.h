// Animation clips: authored curves that animate several objects together.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"
#include "engine/values/curve.h"

#include <string>
#include <vector>

namespace engine {

// Animates one object, with one curve per property over the clip's time in seconds. Properties with an empty
// curve are unchanged. Positions are offsets from the rest pose, turns are in degrees, and scales are
// factors. The last three bend the sprite of a Renderer, in the units of Bend.
class AnimationTrack : public Record {
	RECORD(AnimationTrack, Record)
	FIELDS(of, x, y, z, turn_x, turn_y, turn, scale, scale_x, scale_y, alpha, stride, step, nod)

	Ref<SceneObject> of;
	Curve x;
	Curve y;
	Curve z;
	Curve turn_x;
	Curve turn_y;
	Curve turn;
	Curve scale;
	Curve scale_x;
	Curve scale_y;
	Curve alpha;
	Curve stride;
	Curve step;
	Curve nod;
};

// Callbacks that run at a given time in a clip.
class AnimationMoment : public Record {
	RECORD(AnimationMoment, Record)
	FIELDS(time, calls)

	float time = 0;
	CallbackList calls;
};

// Does nothing by itself: an Animation or a state machine plays it.
class AnimationClip : public Component {
	COMPONENT(AnimationClip, Component)
	FIELDS(m_name, m_length, m_is_looping, m_tracks, m_moments)

public:
	const std::string& name() const { return m_name; }
	void set_name(std::string name) { m_name = std::move(name); }
	float length() const { return m_length; } // seconds
	void set_length(float seconds) { m_length = seconds; }
	bool is_looping() const { return m_is_looping; }
	void set_looping(bool is_looping) { m_is_looping = is_looping; }
	std::vector<AnimationTrack>& tracks() { return m_tracks; }
	const std::vector<AnimationTrack>& tracks() const { return m_tracks; }
	std::vector<AnimationMoment>& moments() { return m_moments; }

	// Runs the moments after `from`, up to and including `to`. For reverse playback, `to` is less than
	// `from`.
	void call_between(float from, float to);

private:
	std::string m_name;
	float m_length = 1;
	bool m_is_looping = false;
	std::vector<AnimationTrack> m_tracks;
	std::vector<AnimationMoment> m_moments;
};

} // namespace engine

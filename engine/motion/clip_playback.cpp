#include "engine/motion/clip_playback.h"

#include "engine/motion/clip.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/renderer.h"

#include <algorithm>
#include <cmath>

namespace engine {

// ---- One clip

AnimationState::AnimationState(AnimationClip& played) : name(played.name()), clip(&played) {}

float AnimationState::length() const { return clip ? clip->length() : 0; }

bool AnimationState::is_looping() const
{
	return wrap == Wrap::Loop || (wrap == Wrap::AsClip && clip && clip->is_looping());
}

float AnimationState::clip_time() const
{
	if (!is_looping() || length() <= 0) return std::clamp(float(time), 0.f, length());
	return float(time - std::floor(time / length()) * length());
}

void AnimationState::fade(float to_weight, float seconds)
{
	m_faded_weight = to_weight;
	m_fade_left = seconds;
	if (seconds <= 0) weight = to_weight;
}

void AnimationState::advance(float delta)
{
	if (m_fade_left > 0) {
		weight = lerp(weight, m_faded_weight, std::min(1.f, delta / m_fade_left));
		m_fade_left -= delta;
	}
	if (!clip || speed == 0) return;
	// A moment at time 0 runs at the start of playback and of each loop.
	const bool begins = time == 0 && speed > 0;
	const float before = begins ? -1 : clip_time();
	time += delta * speed;
	const float after = clip_time();
	const bool is_new_round = is_looping() && (speed > 0 ? after < before : after > before);
	if (!is_new_round) return clip->call_between(before, after);
	clip->call_between(before, speed > 0 ? length() : -1);
	if (clip) clip->call_between(speed > 0 ? -1 : length() + 1, after);
}

// ---- All together

ClipMixer::Part& ClipMixer::part_of(SceneObject& object)
{
	const auto at = std::ranges::find(m_parts, Ref<SceneObject>(&object), &Part::object);
	if (at != m_parts.end()) return *at;
	std::erase_if(m_parts, [](const Part& part) { return !part.object; });
	Part part;
	part.object = &object;
	if (!object.get<UIWidget>()) part.rest = object.local();
	return m_parts.emplace_back(part);
}

void ClipMixer::add(const AnimationTrack& track, float time, float weight)
{
	if (!track.of) return;
	Part& part = part_of(*track.of);
	const auto add_to = [&](float& sum, const Curve& curve, Moved moved, float rest = 0) {
		if (curve.empty()) return;
		part.moved |= moved;
		sum += (curve.evaluate(time) - rest) * weight;
	};
	add_to(part.way.x, track.x, Place);
	add_to(part.way.y, track.y, Place);
	add_to(part.way.z, track.z, Place);
	add_to(part.turn.x, track.turn_x, Turn);
	add_to(part.turn.y, track.turn_y, Turn);
	add_to(part.turn.z, track.turn, Turn);
	const auto add_size = [&](float Vec3::* axis, const Curve& curve) {
		if (curve.empty()) return;
		const float size = curve.evaluate(time);
		part.moved |= Size;
		part.growth.*axis += (std::abs(size) - 1) * weight;
		if (size < 0) part.mirrored.*axis += weight;
	};
	for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) add_size(axis, track.scale);
	add_size(&Vec3::x, track.scale_x);
	add_size(&Vec3::y, track.scale_y);
	add_to(part.fade, track.alpha, Alpha, 1);
	add_to(part.bend.stride, track.stride, Bent);
	add_to(part.bend.step, track.step, Bent);
	add_to(part.bend.nod, track.nod, Bent);
}

void ClipMixer::show(const Part& part)
{
	SceneObject& object = *part.object;
	const auto widget = object.get<UIWidget>();
	if (part.moved & Place)
		object.set_position((widget ? Vec3{widget->place()} : part.rest.position) + part.way);
	if (part.moved & Turn) object.set_rotation(part.rest.rotation * Quaternion::from_euler(part.turn));
	if (part.moved & Size) {
		Vec3 size = Vec3{1, 1, 1} + part.growth;
		for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z})
			if (part.mirrored.*axis > 0.5f) size.*axis *= -1;
		object.set_scale(part.rest.scale * size);
	}
	if ((part.moved & Alpha) && widget) widget->set_alpha(std::clamp(1 + part.fade, 0.f, 1.f));
	if (part.moved & Bent)
		if (const auto renderer = object.get<Renderer>()) renderer->set_bend(part.bend);
}

void ClipMixer::apply(const std::vector<AnimationState*>& states)
{
	for (Part& part : m_parts) {
		part.way = part.turn = part.growth = part.mirrored = {};
		part.fade = 0;
		part.bend = {};
		part.moved = 0;
	}
	std::vector<AnimationState*> sorted = states;
	std::ranges::stable_sort(sorted, std::greater(), &AnimationState::layer);
	float left = 1; // the weight that the higher layers leave for the lower ones
	for (auto first = sorted.begin(); first != sorted.end();) {
		const auto last =
		    std::find_if(first, sorted.end(), [&](auto* s) { return s->layer != (*first)->layer; });
		float total = 0;
		for (auto s = first; s != last; ++s) total += (*s)->is_additive ? 0 : (*s)->weight;
		for (; first != last; ++first) {
			const AnimationState& state = **first;
			const float weight =
			    state.is_additive ? state.weight : state.weight * left / std::max(1.f, total);
			if (state.clip)
				for (const AnimationTrack& track : state.clip->tracks())
					add(track, state.clip_time(), weight);
		}
		left *= 1 - std::min(1.f, total);
	}
	for (const Part& part : m_parts)
		if (part.object && part.moved) show(part);
}

} // namespace engine

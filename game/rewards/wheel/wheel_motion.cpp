#include "game/rewards/wheel/wheel_motion.h"

#include "engine/motion/clip.h"
#include "engine/objects/scene_object.h"
#include "game/ui/helpers/ui_helper_fading.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::AnimationClip;
using engine::Curve;

// In segment widths: how far before an edge the pointer starts to bend, and how far after it is straight.
static constexpr float POINTER_BEND = 0.25f;
static constexpr float POINTER_RELEASE = 0.15f;

float WheelMotion::angle() const { return std::remainder(m_wheel->euler().z, 360.f); }

int32_t WheelMotion::SegmentAtPointer() const
{
	return int32_t(std::lround((angle() + 360) / segment_width())) % m_num_segments;
}

AnimationClip& WheelMotion::add_clip(const std::string& name, Curve turn)
{
	AnimationClip& clip = object().add<AnimationClip>();
	clip.set_name(name);
	clip.set_length(turn.duration());
	engine::AnimationTrack& track = clip.tracks().emplace_back();
	track.of = m_wheel;
	track.turn = std::move(turn);
	return clip;
}

AnimationClip& WheelMotion::add_stop_clip(int32_t segment)
{
	// The wheel brakes from full speed to the one at which it rolls out, and from there it slows down evenly.
	// Over too short a distance, the cubic curve of the braking would slow down further and speed up again.
	// It does not if its average speed is at least a third of the first speed plus two thirds of the
	// second, so whole turns are added up to that distance.
	const float roll = m_roll_speed * m_seconds_roll / 2;
	float end = float(segment) * segment_width();
	while (-end - roll < (m_speed + 2 * m_roll_speed) * m_seconds_brake / 3) end -= 360;
	return add_clip("stop " + std::to_string(segment),
	                Curve({{0, 0, -m_speed, -m_speed},
	                       {m_seconds_brake, end + roll, -m_roll_speed, -m_roll_speed},
	                       {m_seconds_brake + m_seconds_roll, end}}));
}

void WheelMotion::fit_start_clip(AnimationClip& clip)
{
	if (clip.tracks().empty()) return;
	Curve& turn = clip.tracks().front().turn;
	if (m_start_curve.empty()) m_start_curve = turn;
	std::vector<Curve::Key> keys = m_start_curve.keys();
	for (size_t i = 0; i + 1 < keys.size(); ++i) keys[i].value += angle();
	turn = Curve(std::move(keys));
}

void WheelMotion::on_late_frame(float delta)
{
	if (!m_wheel || !m_pointer || delta <= 0) return;
	const float turn = std::remainder(angle() - std::exchange(m_last_angle, angle()), 360.f);
	const float speed = std::abs(turn) / delta;
	// The frame in which a clip ends can hold only a bit of its turn. The wheel must not light up for it.
	UIHelper::fade(m_wheel, m_alpha_curve.evaluate(std::max(speed, std::exchange(m_last_speed, speed))), 0);

	const float past_edge = std::remainder(0.5f - angle() / segment_width(), 1.f); // negative before the edge
	const float bend = 1 - std::abs(past_edge) / (past_edge < 0 ? POINTER_BEND : POINTER_RELEASE);
	const auto rotation = engine::Quaternion::from_euler({0, 0, m_pointer_angle * std::max(bend, 0.f)});
	if (rotation != m_pointer->local().rotation) m_pointer->set_rotation(rotation);
}

} // namespace game

// The parts of the fortune wheel's motion that follow from its geometry.
#pragma once

#include "engine/objects/component.h"
#include "engine/values/curve.h"

namespace engine {
class AnimationClip;
}

namespace game {

// Stands beside the wheel's Animation. The wheel turns clockwise; its segments are equally wide and follow
// each other clockwise, and at angle 0 the middle of segment 0 is under the pointer. Angles are in degrees,
// counter-clockwise.
class WheelMotion : public engine::Component {
	COMPONENT(WheelMotion, engine::Component)
	FIELDS(m_wheel, m_pointer, m_num_segments, m_speed, m_seconds_brake, m_roll_speed, m_seconds_roll,
	       m_pointer_angle, m_alpha_curve)

	int32_t NumSegments() const { return m_num_segments; }
	int32_t SegmentAtPointer() const;

	// Adds to this object the clip that continues a whole turn at full speed and slows to rest on the
	// segment.
	engine::AnimationClip& add_stop_clip(int32_t segment);
	// Makes the authored start clip begin at the wheel's present angle, where the previous spin left it.
	void fit_start_clip(engine::AnimationClip& clip);

protected:
	void on_enable() override { m_last_angle = m_last_speed = 0; } // The screen opens with the wheel at rest.
	void on_late_frame(float delta) override;                      // flicks the pointer and fades the wheel

private:
	float segment_width() const { return 360 / float(m_num_segments); }
	float angle() const; // -180 to 180
	engine::AnimationClip& add_clip(const std::string& name, engine::Curve turn);

	engine::Ref<engine::SceneObject> m_wheel;
	engine::Ref<engine::SceneObject> m_pointer;
	int32_t m_num_segments = 1;
	float m_speed = 0; // degrees a second, as in the clip of a whole turn
	float m_seconds_brake = 0;
	float m_roll_speed = 0;      // degrees a second, after braking: slow enough to read the prizes
	float m_seconds_roll = 0;    // from that speed to rest
	float m_pointer_angle = 0;   // by which the edge of a segment pushes the pointer aside
	engine::Curve m_alpha_curve; // of the wheel, by its speed in degrees a second

	engine::Curve m_start_curve; // as authored
	float m_last_angle = 0;      // in the previous frame
	float m_last_speed = 0;
};

} // namespace game

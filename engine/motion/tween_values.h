// A tween of position, rotation, scale, size, colour and alpha.
#pragma once

#include "engine/motion/tween.h"
#include "engine/values/math.h"

namespace engine {

// Animates the properties that were set, all over the same duration. It never affects layout: positions are
// offsets from the layout position, and sizes are applied by scaling. Colour and alpha are clamped to 0..1
// when the curve overshoots.
class TweenValues : public Tween {
	COMPONENT(TweenValues, Tween)
	FIELDS(m_moving, m_position_from, m_position_to, m_rotation_from, m_rotation_to, m_scale_from, m_scale_to,
	       m_size_from, m_size_to, m_color_from, m_color_to, m_alpha_from, m_alpha_to)

public:
	void set_position(Vec3 from, Vec3 to);
	void set_rotation(Vec3 from, Vec3 to); // Euler degrees
	void set_scale(Vec3 from, Vec3 to);
	void set_size(Vec2 from, Vec2 to); // of a widget, in units
	void set_color(const Color& from, const Color& to);
	void set_alpha(float from, float to);
	bool moves_rotation() const { return m_moving & Rotation; }
	bool moves_color() const { return m_moving & Colour; }
	const Color& color_from() const { return m_color_from; }
	const Color& color_to() const { return m_color_to; }

	void OnUpdate(float factor, bool is_finished) override;
	void SetStartToCurrentValue() override;
	void SetEndToCurrentValue() override;

private:
	enum Part : int32_t { Position = 1, Rotation = 2, Scale = 4, Size = 8, Colour = 16, Alpha = 32 };
	void read_current(Vec3& position, Vec3& rotation, Vec3& scale, Vec2& size, Color& color,
	                  float& alpha) const;
	Vec3 origin() const;

	int32_t m_moving = 0; // bit mask of the animated properties
	Vec3 m_position_from;
	Vec3 m_position_to;
	Vec3 m_rotation_from;
	Vec3 m_rotation_to;
	Vec3 m_scale_from{1, 1, 1};
	Vec3 m_scale_to{1, 1, 1};
	Vec2 m_size_from;
	Vec2 m_size_to;
	Color m_color_from;
	Color m_color_to;
	float m_alpha_from = 1;
	float m_alpha_to = 1;
};

} // namespace engine

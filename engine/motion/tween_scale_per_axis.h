// Scaling with a curve for each axis.
#pragma once

#include "engine/motion/tween.h"
#include "engine/values/math.h"

namespace engine {

class UITable;

// With UpdateTable(), the enclosing table is laid out again as the scale changes.
class TweenScalePerAxis : public Tween {
	COMPONENT(TweenScalePerAxis, Tween)
	FIELDS(m_animation_curve_x, m_animation_curve_y, m_animation_curve_z, m_from, m_to, m_update_table)

public:
	const Curve& AnimationCurveX() const { return m_animation_curve_x; }
	const Curve& AnimationCurveY() const { return m_animation_curve_y; }
	const Curve& AnimationCurveZ() const { return m_animation_curve_z; }
	void set_curves(Curve x, Curve y, Curve z);
	Vec3 From() const { return m_from; }
	void set_from(Vec3 from) { m_from = from; }
	Vec3 To() const { return m_to; }
	void set_to(Vec3 to) { m_to = to; }
	bool UpdateTable() const { return m_update_table; }
	void set_update_table(bool updates) { m_update_table = updates; }
	Vec3 Value() const;
	void set_value(Vec3 scale);

	void OnUpdate(float factor, bool is_finished) override;
	void SetStartToCurrentValue() override { m_from = Value(); }
	void SetEndToCurrentValue() override { m_to = Value(); }
	void SetCurrentValueToStart() override { set_value(m_from); }
	void SetCurrentValueToEnd() override { set_value(m_to); }

protected:
	void on_wake() override;

private:
	Curve m_animation_curve_x = Curve::linear(0, 0, 1, 1);
	Curve m_animation_curve_y = m_animation_curve_x;
	Curve m_animation_curve_z = m_animation_curve_x;
	Vec3 m_from{1, 1, 1};
	Vec3 m_to{1, 1, 1};
	bool m_update_table = false;
	Ref<UITable> m_table;
};

} // namespace engine

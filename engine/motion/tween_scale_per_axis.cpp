#include "engine/motion/tween_scale_per_axis.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/layout/table.h"

namespace engine {

void TweenScalePerAxis::on_wake()
{
	Tween::on_wake();
	m_table = object().in_parents<UITable>();
	m_update_table = bool(m_table);
}

void TweenScalePerAxis::set_curves(Curve x, Curve y, Curve z)
{
	m_animation_curve_x = std::move(x);
	m_animation_curve_y = std::move(y);
	m_animation_curve_z = std::move(z);
}

Vec3 TweenScalePerAxis::Value() const { return object().scale(); }
void TweenScalePerAxis::set_value(Vec3 scale) { object().set_scale(scale); }

void TweenScalePerAxis::OnUpdate(float factor, bool)
{
	set_value({lerp(m_from.x, m_to.x, m_animation_curve_x.evaluate(factor)),
	           lerp(m_from.y, m_to.y, m_animation_curve_y.evaluate(factor)),
	           lerp(m_from.z, m_to.z, m_animation_curve_z.evaluate(factor))});
	if (m_update_table && m_table) m_table->repositionNow(true);
}

} // namespace engine

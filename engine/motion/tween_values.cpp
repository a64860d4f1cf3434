#include "engine/motion/tween_values.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/widget.h"

#include <algorithm>

namespace engine {

void TweenValues::set_position(Vec3 from, Vec3 to)
{
	m_moving |= Position;
	m_position_from = from;
	m_position_to = to;
}

void TweenValues::set_rotation(Vec3 from, Vec3 to)
{
	m_moving |= Rotation;
	m_rotation_from = from;
	m_rotation_to = to;
}

void TweenValues::set_scale(Vec3 from, Vec3 to)
{
	m_moving |= Scale;
	m_scale_from = from;
	m_scale_to = to;
}

void TweenValues::set_size(Vec2 from, Vec2 to)
{
	m_moving |= Size;
	m_size_from = from;
	m_size_to = to;
}

void TweenValues::set_color(const Color& from, const Color& to)
{
	m_moving |= Colour;
	m_color_from = from;
	m_color_to = to;
}

void TweenValues::set_alpha(float from, float to)
{
	m_moving |= Alpha;
	m_alpha_from = from;
	m_alpha_to = to;
}

Vec3 TweenValues::origin() const
{
	const auto widget = object().get<UIWidget>();
	return widget ? Vec3{widget->place()} : Vec3{};
}

static Color clamped(const Color& c)
{
	const auto fit = [](float part) { return std::clamp(part, 0.f, 1.f); };
	return {fit(c.r), fit(c.g), fit(c.b), fit(c.a)};
}

void TweenValues::OnUpdate(float factor, bool)
{
	SceneObject& o = object();
	const auto widget = o.get<UIWidget>();
	if (m_moving & Position) o.set_position(origin() + lerp(m_position_from, m_position_to, factor));
	if (m_moving & Rotation) o.set_euler(lerp(m_rotation_from, m_rotation_to, factor));
	Vec3 scale = m_moving & Scale ? lerp(m_scale_from, m_scale_to, factor) : Vec3{1, 1, 1};
	if ((m_moving & Size) && widget)
		scale = scale * (Vec3{lerp(m_size_from, m_size_to, factor), 1} / Vec3{widget->size(), 1});
	if (m_moving & (Scale | Size)) o.set_scale(scale);
	if (!widget) return;
	if (m_moving & Colour) widget->set_color(clamped(lerp(m_color_from, m_color_to, factor)));
	if (m_moving & Alpha) widget->set_alpha(std::clamp(lerp(m_alpha_from, m_alpha_to, factor), 0.f, 1.f));
}

void TweenValues::read_current(Vec3& position, Vec3& rotation, Vec3& scale, Vec2& size, Color& color,
                               float& alpha) const
{
	position = object().position() - origin();
	rotation = object().euler();
	scale = object().scale();
	if (const auto widget = object().get<UIWidget>()) {
		size = widget->size() * scale.xy();
		color = widget->color();
		alpha = widget->alpha();
	}
}

void TweenValues::SetStartToCurrentValue()
{
	read_current(m_position_from, m_rotation_from, m_scale_from, m_size_from, m_color_from, m_alpha_from);
}

void TweenValues::SetEndToCurrentValue()
{
	read_current(m_position_to, m_rotation_to, m_scale_to, m_size_to, m_color_to, m_alpha_to);
}

} // namespace engine

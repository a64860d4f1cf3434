#include "engine/ui/touch/box_collider.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/widget.h"

#include <algorithm>
#include <cmath>

namespace engine {

static std::vector<Collider*>& enabled()
{
	static auto& all = *new std::vector<Collider*>;
	return all;
}

const std::vector<Collider*>& Collider::all() { return enabled(); }

void Collider::on_enable()
{
	enabled().push_back(this);
	if (const auto widget = object().get<UIWidget>()) widget->fit_touch_area();
}

void Collider::on_disable() { std::erase(enabled(), this); }

void Collider::set_box(Vec3 center, Vec3 size)
{
	m_follows_widget = false;
	m_center = center;
	m_size = size;
}

void Collider::fit(const Rect& rect)
{
	if (!m_follows_widget) return;
	m_center = rect.center();
	m_size = {rect.width, rect.height, m_size.z};
}

Bounds Collider::bounds() const
{
	const Pose& pose = object().world();
	const auto far = [&](Vec3 way) {
		const Vec3 turned = pose.rotation * (pose.scale * way);
		return Vec3{std::abs(turned.x), std::abs(turned.y), std::abs(turned.z)};
	};
	return {pose.apply(m_center), far({m_size.x, 0}) + far({0, m_size.y}) + far({0, 0, m_size.z})};
}

bool BoxCollider::contains(Vec3 world) const
{
	const Vec3 way = object().world().apply_inverse(world) - center();
	return std::abs(way.x) <= size().x / 2 && std::abs(way.y) <= size().y / 2 &&
	       std::abs(way.z) <= size().z / 2;
}

bool BoxCollider2D::contains(Vec3 world) const
{
	const Vec3 way = object().world().apply_inverse(world) - center();
	return std::abs(way.x) <= size().x / 2 && std::abs(way.y) <= size().y / 2;
}

} // namespace engine

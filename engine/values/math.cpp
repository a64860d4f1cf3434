#include "engine/values/math.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

static constexpr float DEGREES = 180 / std::numbers::pi_v<float>;

float Vec2::length() const { return std::hypot(x, y); }
float Vec3::length() const { return std::hypot(x, y, z); }

Vec3 Vec3::operator/(Vec3 o) const
{
	return {o.x == 0 ? 0 : x / o.x, o.y == 0 ? 0 : y / o.y, o.z == 0 ? 0 : z / o.z};
}

Vec3 Vec3::normalized() const
{
	const float size = length();
	return size > 0 ? *this / size : Vec3{};
}

Vec3 Vec3::cross(Vec3 a, Vec3 b)
{
	return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

Quaternion Quaternion::operator*(const Quaternion& i) const
{
	return {w * i.x + x * i.w + y * i.z - z * i.y, w * i.y + y * i.w + z * i.x - x * i.z,
	        w * i.z + z * i.w + x * i.y - y * i.x, w * i.w - x * i.x - y * i.y - z * i.z};
}

Vec3 Quaternion::operator*(Vec3 v) const
{
	if (*this == Quaternion{}) return v;
	const Vec3 axis{x, y, z}, turned = Vec3::cross(axis, v) * 2;
	return v + turned * w + Vec3::cross(axis, turned);
}

Quaternion Quaternion::from_euler(Vec3 degrees)
{
	if (degrees == Vec3{}) return {};
	const Vec3 half = degrees / (2 * DEGREES);
	const Quaternion about_x{std::sin(half.x), 0, 0, std::cos(half.x)};
	const Quaternion about_y{0, std::sin(half.y), 0, std::cos(half.y)};
	const Quaternion about_z{0, 0, std::sin(half.z), std::cos(half.z)};
	return about_y * about_x * about_z;
}

Vec3 Quaternion::euler() const
{
	const float sine = std::clamp(2 * (w * x - y * z), -1.f, 1.f);
	Vec3 angles;
	if (std::abs(sine) > 0.9999f) { // gimbal lock: only the sum of the other two angles is known
		angles = {std::asin(sine), 2 * std::atan2(y, w), 0};
	} else {
		angles = {std::asin(sine), std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)),
		          std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z))};
	}
	const auto positive = [](float radians) {
		const float degrees = radians * DEGREES, turned = degrees < 0 ? degrees + 360 : degrees;
		return turned < 360 ? turned : 0; // a tiny negative angle rounds to 360
	};
	return {positive(angles.x), positive(angles.y), positive(angles.z)};
}

Color Color::from_rgba(uint32_t rgba)
{
	const auto part = [&](int shift) { return float(rgba >> shift & 255) / 255; };
	return {part(24), part(16), part(8), part(0)};
}

uint32_t Color::to_rgba() const
{
	const auto part = [](float value) { // NaN becomes 0
		return value > 0 ? uint32_t(double(std::min(value, 1.f) * 255) + 0.5) : 0;
	};
	return part(r) << 24 | part(g) << 16 | part(b) << 8 | part(a);
}

Rect Rect::intersection(const Rect& o) const
{
	const float left = std::max(x, o.x), top = std::max(y, o.y);
	return {left, top, std::max(0.f, std::min(x + width, o.x + o.width) - left),
	        std::max(0.f, std::min(y + height, o.y + o.height) - top)};
}

float lerp(float from, float to, float factor) { return from + (to - from) * factor; }
Vec2 lerp(Vec2 from, Vec2 to, float factor) { return from + (to - from) * factor; }
Vec3 lerp(Vec3 from, Vec3 to, float factor) { return from + (to - from) * factor; }

Color lerp(const Color& from, const Color& to, float factor)
{
	return {lerp(from.r, to.r, factor), lerp(from.g, to.g, factor), lerp(from.b, to.b, factor),
	        lerp(from.a, to.a, factor)};
}

} // namespace engine

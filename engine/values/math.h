// Vectors, rotations, colours and rectangles.
#pragma once

#include <cstdint>

namespace engine {

struct Vec2 {
	float x = 0;
	float y = 0;

	bool operator==(const Vec2&) const = default;
	Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
	Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
	Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
	Vec2 operator*(float f) const { return {x * f, y * f}; }
	Vec2 operator/(float f) const { return {x / f, y / f}; }
	Vec2 operator-() const { return {-x, -y}; }
	Vec2& operator+=(Vec2 o) { return *this = *this + o; }
	Vec2& operator-=(Vec2 o) { return *this = *this - o; }
	float length() const;
};

struct Vec3 {
	float x = 0;
	float y = 0;
	float z = 0;

	Vec3() = default;
	constexpr Vec3(float x_, float y_, float z_ = 0) : x(x_), y(y_), z(z_) {}
	constexpr Vec3(Vec2 v, float z_ = 0) : x(v.x), y(v.y), z(z_) {}
	Vec2 xy() const { return {x, y}; }

	bool operator==(const Vec3&) const = default;
	Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
	Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
	Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; } // component-wise
	Vec3 operator/(Vec3 o) const; // component-wise; division by 0 gives 0
	Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
	Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
	Vec3 operator-() const { return {-x, -y, -z}; }
	Vec3& operator+=(Vec3 o) { return *this = *this + o; }
	Vec3& operator-=(Vec3 o) { return *this = *this - o; }
	float length() const;
	Vec3 normalized() const; // zero stays zero
	static float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
	static Vec3 cross(Vec3 a, Vec3 b);
};

// A rotation. Euler degrees turn about z first, then x, then y.
struct Quaternion {
	float x = 0;
	float y = 0;
	float z = 0;
	float w = 1;

	bool operator==(const Quaternion&) const = default;
	Quaternion operator*(const Quaternion& inner) const; // applies `inner` first
	Vec3 operator*(Vec3 v) const;
	Quaternion inverse() const { return {-x, -y, -z, w}; }
	Vec3 euler() const; // degrees, each from 0 to below 360
	static Quaternion from_euler(Vec3 degrees);
};

// Components range from 0 to 1. Alpha is not premultiplied.
struct Color {
	float r = 1;
	float g = 1;
	float b = 1;
	float a = 1;

	bool operator==(const Color&) const = default;
	Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
	Color with_alpha(float alpha) const { return {r, g, b, alpha}; }
	static Color from_rgba(uint32_t rgba); // 0xRRGGBBAA
	uint32_t to_rgba() const;              // clamped and rounded
};

struct Rect {
	float x = 0;
	float y = 0;
	float width = 0;
	float height = 0;

	bool operator==(const Rect&) const = default;
	bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
	bool overlaps(const Rect& o) const
	{
		return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
	}
	Vec2 center() const { return {x + width / 2, y + height / 2}; }
	Rect intersection(const Rect& o) const; // without overlap, the result's width or height is 0
};

float lerp(float from, float to, float factor); // the factor is not clamped
Vec2 lerp(Vec2 from, Vec2 to, float factor);
Vec3 lerp(Vec3 from, Vec3 to, float factor);
Color lerp(const Color& from, const Color& to, float factor);

} // namespace engine

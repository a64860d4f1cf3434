// Colliders: box-shaped touch areas for UI and world objects.
#pragma once

#include "engine/objects/component.h"
#include "engine/values/math.h"

#include <vector>

namespace engine {

struct Bounds {
	Vec3 center;
	Vec3 size;
	Vec3 min() const { return center - size * 0.5f; }
	Vec3 max() const { return center + size * 0.5f; }
};

// A box that follows its object's transform. Hit tests ignore it while it is disabled. By default it takes
// the size of the widget on the same object.
class Collider : public Component {
	COMPONENT(Collider, Component)
	FIELDS(m_center, m_size, m_follows_widget)

public:
	Vec3 center() const { return m_center; }
	Vec3 size() const { return m_size; }
	void set_box(Vec3 center, Vec3 size); // also stops it following the widget's size
	void fit(const Rect& rect);           // matches the widget's rectangle; does nothing after set_box()

	Bounds bounds() const; // axis-aligned, in world space
	virtual bool contains(Vec3 world) const = 0;

	static const std::vector<Collider*>& all(); // enabled colliders only

protected:
	void on_enable() override;
	void on_disable() override;

private:
	Vec3 m_center;
	Vec3 m_size{1, 1, 1};
	bool m_follows_widget = true;
};

class BoxCollider : public Collider {
	COMPONENT(BoxCollider, Collider)

public:
	bool contains(Vec3 world) const override;
};

class BoxCollider2D : public Collider {
	COMPONENT(BoxCollider2D, Collider)

public:
	bool contains(Vec3 world) const override; // ignores z
};

} // namespace engine

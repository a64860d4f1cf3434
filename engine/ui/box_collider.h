// Touch areas: boxes of the interface and of the world.
#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

#include <vector>

namespace engine {

struct Bounds {
	Vec3 center, size;
	Vec3 min() const { return center - size * 0.5f; }
	Vec3 max() const { return center + size * 0.5f; }
};

// A box around its object, turned and scaled with it. While it is disabled no touch finds it. It takes the
// size of the widget beside it, if there is one.
class Collider : public Component {
	COMPONENT(Collider, Component)
	FIELDS(m_center, m_size, m_follows_widget)

public:
	Vec3 center() const { return m_center; }
	Vec3 size() const { return m_size; }
	void set_box(Vec3 center, Vec3 size); // from now on it has this size, whatever the widget does
	void fit(const Rect& rect);           // of the widget; nothing when it has a size of its own

	Bounds bounds() const; // in the world, with straight edges
	virtual bool contains(Vec3 world) const = 0;

	static const std::vector<Collider*>& all(); // the enabled ones

protected:
	void on_enable() override;
	void on_disable() override;

private:
	Vec3 m_center, m_size{1, 1, 1};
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
	bool contains(Vec3 world) const override; // whatever its depth
};

} // namespace engine

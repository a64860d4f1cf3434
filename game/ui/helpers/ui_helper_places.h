// Coordinate conversions between cameras and the screen, and containment tests.
#pragma once

#include "engine/render/camera.h"
#include "engine/ui/touch/box_collider.h"
#include "game/base/scene_node.h"
#include "game/enums/direction.h"

#include <concepts>

namespace engine {
class UIWidget;
}

namespace game::UIHelper {

// A world point and the layer whose camera shows it. Converts from an object or component (its position), a
// collider (its center) or any component with Center(). Tests false if built from null.
class Spot {
public:
	Spot() = default;
	Spot(engine::Vec3 point, int32_t layer) : m_point(point), m_layer(layer) {}
	Spot(std::nullptr_t) {}
	Spot(SceneNode node)
	{
		if (node) *this = {node->world_position(), node->layer};
	}
	Spot(engine::SceneObject* object) : Spot(SceneNode(object)) {}
	template<std::derived_from<engine::Component> T> Spot(const T* component)
	{
		if (component) *this = {middle_of(*component), component->object().layer};
	}
	template<class T> Spot(const engine::Ref<T>& reference) : Spot(reference.get()) {}

	explicit operator bool() const { return m_layer >= 0; }
	engine::Vec3 point() const { return m_point; }
	int32_t layer() const { return m_layer; }
	engine::Camera camera() const;

private:
	template<class T> static engine::Vec3 middle_of(const T& component)
	{
		if constexpr (std::derived_from<T, engine::Collider>)
			return component.bounds().center;
		else if constexpr (requires {
			                   { component.Center() } -> std::convertible_to<engine::Vec3>;
		                   })
			return component.Center();
		else
			return component.object().world_position();
	}
	engine::Vec3 m_point;
	int32_t m_layer = -1;
};

// ---- Conversions. Screen points are in pixels from the lower left corner. A null input returns zero.
engine::Camera get_ui_camera(int32_t layer);
engine::Vec2 world_to_screen(Spot spot);
engine::Vec2 screen_to_world(Spot screen); // the spot holds a screen point
engine::Vec2 screen_to_world(float x, float y, int32_t layer);
engine::Bounds get_bounds_2D(const engine::Collider* collider); // in screen space
engine::Vec2 ui_size(const engine::Bounds& box);                // on-screen size in view units
engine::Vec3 local_center(const engine::UIWidget* widget);      // relative to the widget's pivot

// ---- Placing UI objects over targets that other cameras show. Only UI objects are moved.
void match_screen_position(SceneNode source, Spot target);

// Returns the position over the target, or over one of its sides; VECTOR_INVALID for a null target.
engine::Vec3 get_screen_position(Spot target);
template<class T> Spot spot_of(const T* object, Direction direction)
{
	if (!object) return nullptr;
	const engine::Vec3 point = direction == Direction::Bottom  ? object->Bottom()
	                           : direction == Direction::Left  ? object->Left()
	                           : direction == Direction::Right ? object->Right()
	                           : direction == Direction::Top   ? object->Top()
	                                                           : object->Center();
	return {point, object->object().layer};
}
template<class T> engine::Vec3 get_screen_position(const T* object, Direction direction)
{
	return get_screen_position(spot_of(object, direction));
}
template<class T> void match_screen_position(SceneNode source, const T* object, Direction direction)
{
	match_screen_position(source, spot_of(object, direction));
}

// ---- Containment in x and y. A point on an edge counts as inside.
bool contains_2D(const engine::Bounds& box, engine::Vec2 point);
bool contains_2D(const engine::Bounds& box, const engine::Bounds& other); // true if they overlap
bool contains_2D(const engine::Collider* collider, engine::Vec2 point);
bool contains_2D(const engine::Collider* collider, const engine::Bounds& box);
// Compares in screen space if the layers differ.
bool contains_2D(const engine::Collider* collider, Spot spot);

} // namespace game::UIHelper

// Where things are seen: cameras, screen points, and what lies within what.
#pragma once

#include "engine/render/camera.h"
#include "engine/ui/box_collider.h"
#include "game/base/scene_node.h"
#include "game/enums/direction.h"

#include <concepts>

namespace engine {
class UIWidget;
}

namespace game::UIHelper {

// A point in the world and the layer whose camera shows it: the place of an object or component, the middle
// of a collider, or the Center() of a board widget or a thing of the world. May be none.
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

// ---- Conversions. Screen points are pixels from the lower left corner; nothing gives zero.
engine::Camera get_ui_camera(int32_t layer);
engine::Vec2 world_to_screen(Spot spot);
engine::Vec2 screen_to_world(Spot screen); // its point is one of the screen
engine::Vec2 screen_to_world(float x, float y, int32_t layer);
engine::Bounds get_bounds_2D(const engine::Collider* collider); // on the screen
engine::Vec2 ui_size(const engine::Bounds& box);                // on the screen, in units of the view
engine::Vec3 local_center(const engine::UIWidget* widget);      // seen from its pivot

// ---- Placing things of the interface over what other cameras show. Only they are moved.
void match_screen_position(SceneNode source, Spot target);

// Over one side of a thing of the world; VECTOR_INVALID without one.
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

// ---- Containment, seen from the front. Edges belong to their box.
bool contains_2D(const engine::Bounds& box, engine::Vec2 point);
bool contains_2D(const engine::Bounds& box, const engine::Bounds& other); // they overlap
bool contains_2D(const engine::Collider* collider, engine::Vec2 point);
bool contains_2D(const engine::Collider* collider, const engine::Bounds& box);
bool contains_2D(const engine::Collider* collider, Spot spot); // on the screen when their layers differ

} // namespace game::UIHelper

/*
 * Reads and changes scene objects through SceneNode, a plain pointer wrapper that may hold null.
 * The functions test for null before they follow the pointer, so callers can pass the result of a
 * failed lookup directly. The coordinate setters and the mirrors share change_position(), which
 * picks the local or world position, lets a small function edit it and writes it back.
 */
#include "game/base/scene_helpers.h"

#include "engine/objects/callback_list.h"
#include "engine/ui/touch/box_collider.h"

#include <algorithm>

namespace game::QuibHelper {

bool is_active(SceneNode node, bool is_active_in_hierarchy)
{
	return node && (is_active_in_hierarchy ? node->active_in_hierarchy() : node->active_self());
}

bool is_any_child_active(SceneNode node, bool is_active_in_hierarchy)
{
	// Looks at direct children, not at deeper descendants; a node without children gives false.
	return node && std::ranges::any_of(node->children(), [&](const auto& child) {
		       return is_active(child.get(), is_active_in_hierarchy);
	       });
}

bool is_parent_active(SceneNode node, bool is_active_in_hierarchy)
{
	// The parent of a top object is null, for which is_active() returns false.
	return node && is_active(node->parent(), is_active_in_hierarchy);
}

void set_parent_active(SceneNode node, bool is_active)
{
	if (node && node->parent()) node->parent()->set_active(is_active);
}

bool is_child_of(SceneNode node, SceneNode parent) { return node && parent && node->is_within(*parent); }

int32_t get_layer(SceneNode node) { return node ? node->layer : -1; }

int32_t get_depth(SceneNode node, std::string_view root_name)
{
	// The named ancestor is not counted: its direct child has depth 0, a grandchild 1. If no
	// ancestor has that name, the walk runs to the top and counts them all.
	int32_t depth = 0;
	if (node)
		for (const engine::SceneObject* above = node->parent(); above && above->name != root_name;
		     above = above->parent())
			++depth;
	return depth;
}

bool has_component(SceneNode node, std::string_view class_name)
{
	return node && std::ranges::any_of(node->components(),
	                                   [&](const auto& component) { return component->is_a(class_name); });
}

bool has_event(const engine::CallbackList& delegates, const engine::Component* target,
               std::string_view event_name)
{
	return target && std::ranges::any_of(delegates.entries(), [&](const engine::CallbackEntry& entry) {
		       // One entry has to match both the component instance and the action name.
		       return entry.component() == target && entry.action == event_name;
	       });
}

int32_t compare_position_x(SceneNode a, SceneNode b)
{
	// A null a against a valid b gives 1 - 0 = 1, the reverse gives -1, and two nulls give 0, so
	// the order stays consistent when used for sorting.
	if (!a || !b) return int32_t(!a) - int32_t(!b);
	const float x_a = a->world_position().x, x_b = b->world_position().x;
	return int32_t(x_a > x_b) - int32_t(x_a < x_b);
}

template<class F> static void change_position(SceneNode node, bool is_local, F change)
{
	if (!node) return;
	// Reading the whole position first keeps the axes that the change does not touch. Reading and
	// writing must use the same space, or an object below a moved parent would jump.
	engine::Vec3 position = is_local ? node->position() : node->world_position();
	change(position);
	is_local ? node->set_position(position) : node->set_world_position(position);
}

void set_x(SceneNode node, float x, bool is_local)
{
	change_position(node, is_local, [&](engine::Vec3& p) { p.x = x; });
}
void set_y(SceneNode node, float y, bool is_local)
{
	change_position(node, is_local, [&](engine::Vec3& p) { p.y = y; });
}
void set_z(SceneNode node, float z, bool is_local)
{
	change_position(node, is_local, [&](engine::Vec3& p) { p.z = z; });
}
void set_x_y(SceneNode node, float x, float y, bool is_local)
{
	change_position(node, is_local, [&](engine::Vec3& p) { p = {x, y, p.z}; });
}
void mirror_x(SceneNode node)
{
	change_position(node, true, [](engine::Vec3& p) { p.x = -p.x; });
}
void mirror_y(SceneNode node)
{
	change_position(node, true, [](engine::Vec3& p) { p.y = -p.y; });
}
void mirror_z(SceneNode node)
{
	change_position(node, true, [](engine::Vec3& p) { p.z = -p.z; });
}

void copy_position(SceneNode moved, SceneNode target)
{
	if (moved && target) moved->set_world_position(target->world_position());
}

void copy_position_to_center(SceneNode moved, const engine::Collider* target)
{
	// The center of the bounds can differ from the position of the collider's own object.
	if (moved && target) moved->set_world_position(target->bounds().center);
}

void set_local_scale(SceneNode node, engine::Vec3 scale)
{
	if (node) node->set_scale(scale);
}

} // namespace game::QuibHelper

/*
 * Builds hierarchy paths, searches children and sets local transforms, with null objects giving an
 * empty result or no action. get_hierarchy climbs from the object to its root by recursion and
 * joins the names on the way back.
 */
#include "framework/runtime/scene/transform_extensions.h"

#include <cmath>
#include <numbers>

namespace hadrix {

using engine::SceneObject;

std::string TransformExtensions::get_hierarchy(const SceneObject* t, std::string_view root_name)
{
	if (!t) return {};
	// Without the marker, find returns npos and the whole name is kept; "Panel|S:3" becomes
	// "Panel".
	const std::string name = t->name.substr(0, t->name.find("|S:"));
	// The topmost object is the unnamed scene root.
	if (name == root_name || !t->parent() || !t->parent()->parent()) return name;
	return get_hierarchy(t->parent(), root_name) + "/" + name;
}

SceneObject* TransformExtensions::find_transform_in_children(const SceneObject* source, std::string_view name,
                                                             bool recursive)
{
	if (!source) return nullptr;
	if (!recursive) return source->child(name);
	// The search starts at the children instead of source, and the first match ends it.
	for (const auto& child : source->children())
		if (SceneObject* const found = child->find(name)) return found;
	return nullptr;
}

void TransformExtensions::reset_locals(SceneObject* transform)
{
	if (transform) transform->set_local({DEFAULT_POSITION, DEFAULT_ROTATION, DEFAULT_SCALE});
}

void TransformExtensions::set_locals(SceneObject* copy_to, const SceneObject* copy_from)
{
	if (copy_to && copy_from) copy_to->set_local(copy_from->local());
}

void TransformExtensions::face_direction(SceneObject* transform, engine::Vec2 direction)
{
	// atan2 gives radians and set_euler gets degrees: direction (0, 1) becomes 90. The x and y
	// angles are reset to 0.
	if (transform)
		transform->set_euler({0, 0, std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float>});
}

} // namespace hadrix

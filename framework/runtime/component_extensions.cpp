#include "framework/runtime/component_extensions.h"

#include "engine/core/loop.h"

namespace hadrix {

engine::SceneObject* ComponentExtensions::clone(const SceneObject* source, bool in_place)
{
	if (!source) return nullptr;
	SceneObject* const parent = in_place ? source->parent() : nullptr;
	return &source->copy(parent ? *parent : engine::Loop::current().root());
}

void ComponentExtensions::destroy_children(const SceneObject* parent)
{
	if (!parent) return;
	for (const auto& child : parent->children())
		child->destroy(); // they stay in the list until the frame ends
}

} // namespace hadrix

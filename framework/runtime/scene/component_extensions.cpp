/*
 * Switches components on or off, copies scene objects and destroys an object's children, with null
 * accepted throughout.
 */
#include "framework/runtime/scene/component_extensions.h"

#include "engine/core/loop.h"
#include "engine/ui/touch/button.h"

namespace hadrix {

void ComponentExtensions::set_enabled(engine::Component* source, bool is_enabled)
{
	// The cast of a null source is null too, so it passes both branches without effect.
	if (auto* const button = dynamic_cast<engine::UIButton*>(source))
		button->set_interactable(is_enabled);
	else if (source)
		source->set_enabled(is_enabled);
}

engine::SceneObject* ComponentExtensions::clone(const SceneObject* source, bool in_place)
{
	if (!source) return nullptr;
	// An object without a parent is copied to the scene root even with in_place.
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

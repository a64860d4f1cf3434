#include "game/ui/helpers/ui_helper_layout.h"

#include "engine/ui/layout/anchor.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/layout/layout_container.h"
#include "engine/ui/panel.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button_hold.h"
#include "framework/runtime/scene/transform_extensions.h"
#include "game/base/scene_helpers.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/managers/aspect_ratio_definition.h"

#include <algorithm>
#include <cmath>

namespace game::UIHelper {

void set_parent(SceneNode node, SceneNode parent, bool reset_locals)
{
	if (!node || !parent) return;
	const bool is_same_layer = node->layer == parent->layer;
	if (!is_same_layer)
		for (engine::SceneObject* const object : node->subtree()) object->layer = parent->layer;
	if (node->parent() == parent.get()) {
		if (!is_same_layer) mark_parent_has_changed(node);
	} else if (reset_locals) {
		node->set_parent(*parent); // also notifies the widgets
	} else {
		engine::UILayout::move_keeping_place(*node, *parent);
	}
	if (reset_locals) hadrix::TransformExtensions::reset_locals(node.get());
}

void mark_parent_has_changed(SceneNode node)
{
	if (!node) return;
	for (engine::UIWidget* const widget : node->all_in_children<engine::UIWidget>(false))
		widget->parent_has_changed();
}

void reposition(Ref<engine::UILayoutContainer> container)
{
	if (container) container->repositionNow(true);
}

void set_width(const std::vector<Ref<engine::UIWidget>>& widgets, int32_t width)
{
	for (const auto& widget : widgets)
		if (widget) widget->set_width(float(width));
}

void set_height(const std::vector<Ref<engine::UIWidget>>& widgets, int32_t height)
{
	for (const auto& widget : widgets)
		if (widget) widget->set_height(float(height));
}

void refresh_anchors(const std::vector<AspectRatioDefinition>& definitions, AspectRatio aspect_ratio)
{
	constexpr float MISSING = -1, TOLERANCE = 0.01f;
	const AspectRatioDefinition* wanted = nullptr;
	for (const AspectRatioDefinition& definition : definitions)
		if (definition.AspectRatio() == aspect_ratio) wanted = &definition;
	if (!wanted) return;
	const std::vector<float>& offsets = wanted->AnchorOffsetsDefault();
	for (size_t i = 0; i < wanted->Anchors().size(); ++i) {
		const Ref<engine::UIAnchor> anchor = wanted->Anchors()[i];
		const float offset = i < offsets.size() ? offsets[i] : MISSING;
		if (!anchor || std::abs(anchor->relative_offset().y - offset) <= TOLERANCE) continue;
		anchor->set_relative_offset({0, offset});
		anchor->set_enabled(true);
	}
}

engine::UIPanel* find_panel_foreground(SceneNode node, std::string_view name)
{
	const engine::SceneObject* piece = node.get();
	while (piece && !QuibHelper::has_component(const_cast<engine::SceneObject*>(piece), UIBase::CLASS_NAME))
		piece = piece->parent();
	if (!piece) return nullptr;
	for (engine::UIPanel* const panel : piece->all_in_children<engine::UIPanel>(false))
		if (panel->object().name == name) return panel;
	return nullptr;
}

int32_t get_depth_max(const Panels& panels)
{
	if (panels.empty()) return 0;
	engine::UIPanel* highest = panels.front().get();
	for (const auto& panel : panels)
		if (panel && panel->draw_count() > 0 && (!highest || panel->depth() > highest->depth()))
			highest = panel.get();
	return highest ? highest->depth() : 0;
}

int32_t get_depth_min(const Panels& panels)
{
	engine::UIPanel* lowest = nullptr;
	for (const auto& panel : panels)
		if (panel && panel->draw_count() > 0 && (!lowest || panel->depth() < lowest->depth()))
			lowest = panel.get();
	return lowest ? lowest->depth() : 0;
}

// The first collider of a button's object is the button's own.
template<class T> static std::vector<Ref<T>> colliders_without_buttons(SceneNode node)
{
	std::vector<Ref<T>> found;
	for (T* const collider : node->all_in_children<T>()) {
		const engine::SceneObject& object = collider->object();
		if (!object.get<engine::UIButton>() || object.get<T>().get() != collider) found.push_back(collider);
	}
	return found;
}

TouchParts get_box_colliders_and_buttons(SceneNode node)
{
	if (!node) return {};
	TouchParts parts{colliders_without_buttons<engine::BoxCollider>(node),
	                 colliders_without_buttons<engine::BoxCollider2D>(node),
	                 {}};
	for (engine::UIButton* const button : node->all_in_children<engine::UIButton>())
		parts.buttons.push_back(button);
	return parts;
}

template<class T>
static bool is_own_collider(const std::vector<Ref<engine::UIButton>>& buttons, const T* collider)
{
	return collider && std::ranges::any_of(buttons, [&](const Ref<engine::UIButton>& button) {
		       return button && button->object().get<T>().get() == collider;
	       });
}

bool contains_collider(const std::vector<Ref<engine::UIButton>>& buttons, const engine::BoxCollider* collider)
{
	return is_own_collider(buttons, collider);
}

bool contains_collider(const std::vector<Ref<engine::UIButton>>& buttons,
                       const engine::BoxCollider2D* collider)
{
	return is_own_collider(buttons, collider);
}

template<class F> static bool any_call(const engine::UIButton* button, F has)
{
	if (!button) return false;
	if (has(button->on_click())) return true;
	auto* const hold = dynamic_cast<const engine::UIButtonHold*>(button);
	return hold && has(const_cast<engine::UIButtonHold*>(hold)->OnPressEvents());
}

bool has_action(const engine::UIButton* button, std::string_view action)
{
	return any_call(button, [&](const engine::CallbackList& calls) { return calls.calls(action); });
}

bool has_action(const engine::UIButton* button, const engine::Component* target, std::string_view action)
{
	return any_call(button, [&](const engine::CallbackList& calls) {
		return QuibHelper::has_event(calls, target, action);
	});
}

} // namespace game::UIHelper

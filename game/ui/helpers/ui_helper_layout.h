// Helpers for reparenting, layouts, panels and button actions.
#pragma once

#include "engine/objects/living.h"
#include "game/base/scene_node.h"

#include <memory>
#include <string_view>
#include <vector>

namespace engine {
class BoxCollider;
class BoxCollider2D;
class UIButton;
class UILayoutContainer;
class UIPanel;
class UIWidget;
} // namespace engine

namespace game {

class AspectRatioDefinition;
enum class AspectRatio : int32_t;

namespace UIHelper {

using engine::Ref;

// Reparents the object, keeping its world position unless `reset_locals` is set. The object and its
// descendants take the new parent's layer, and their widgets are notified.
void set_parent(SceneNode node, SceneNode parent, bool reset_locals = false);
void mark_parent_has_changed(SceneNode node); // tells the active widgets on and below the object

void reposition(Ref<engine::UILayoutContainer> container); // deferred to the container's next update
template<class T> void reposition(const std::vector<Ref<T>>& containers)
{
	for (const Ref<T>& container : containers) reposition(container);
}
void set_width(const std::vector<Ref<engine::UIWidget>>& widgets, int32_t width);
void set_height(const std::vector<Ref<engine::UIWidget>>& widgets, int32_t height);

// Applies the definition for this aspect ratio; if there are several, the last one wins.
void refresh_anchors(const std::vector<AspectRatioDefinition>& definitions, AspectRatio aspect_ratio);

// ---- Panels
using Panels = std::vector<Ref<engine::UIPanel>>;
// Returns the first active panel with this name in the screen, popup or HUD part that contains `node`.
engine::UIPanel* find_panel_foreground(SceneNode node, std::string_view name);
inline engine::UIPanel* find_panel(SceneNode node, std::string_view name)
{
	return find_panel_foreground(node, name);
}
int32_t get_depth_max(const Panels& panels); // considers the first panel and any that draw something
int32_t get_depth_min(const Panels& panels); // considers panels that draw something; 0 if there are none

// ---- Colliders and buttons, including inactive ones
struct TouchParts {
	std::vector<Ref<engine::BoxCollider>> box_colliders; // excludes the buttons' colliders
	std::vector<Ref<engine::BoxCollider2D>> box_colliders_2D;
	std::vector<Ref<engine::UIButton>> buttons;
};
TouchParts get_box_colliders_and_buttons(SceneNode node);
// Returns whether the collider is the own collider of one of the buttons.
bool contains_collider(const std::vector<Ref<engine::UIButton>>& buttons,
                       const engine::BoxCollider* collider);
bool contains_collider(const std::vector<Ref<engine::UIButton>>& buttons,
                       const engine::BoxCollider2D* collider);

// Returns true if clicking the button (or pressing a hold button) calls `action`, on any target or on
// `target`.
bool has_action(const engine::UIButton* button, std::string_view action);
bool has_action(const engine::UIButton* button, const engine::Component* target, std::string_view action);

} // namespace UIHelper
} // namespace game

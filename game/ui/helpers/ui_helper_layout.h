// Parents, layouts, panels, and which buttons do what.
#pragma once

#include "engine/core/living.h"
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

// The object keeps its place in the world, unless reset, and takes the layer of its new parent with all below
// it. Its widgets hear of it.
void set_parent(SceneNode node, SceneNode parent, bool reset_locals = false);

void reposition(Ref<engine::UILayoutContainer> container); // in its next update
template<class T> void reposition(const std::vector<Ref<T>>& containers)
{
	for (const Ref<T>& container : containers) reposition(container);
}
void set_width(const std::vector<Ref<engine::UIWidget>>& widgets, int32_t width);
void set_height(const std::vector<Ref<engine::UIWidget>>& widgets, int32_t height);

// Moves what stands elsewhere on a screen of this shape; of several definitions for it, the last one counts.
void refresh_anchors(const std::vector<AspectRatioDefinition>& definitions, AspectRatio aspect_ratio);

// ---- Panels
using Panels = std::vector<Ref<engine::UIPanel>>;
// The first active one of that name in the screen, popup or HUD part around.
engine::UIPanel* find_panel(SceneNode node, std::string_view name);
int32_t get_depth_max(const Panels& panels); // of those that draw something, and of the first
int32_t get_depth_min(const Panels& panels); // of those that draw something; 0 when none does

// ---- What can be touched, inactive parts included
struct TouchParts {
	std::vector<Ref<engine::BoxCollider>> box_colliders; // without those of the buttons
	std::vector<Ref<engine::BoxCollider2D>> box_colliders_2D;
	std::vector<Ref<engine::UIButton>> buttons;
};
TouchParts get_box_colliders_and_buttons(SceneNode node);

// Whether a click calls it, or a press where the button is made for holding; of anybody, or of that target.
bool has_action(const engine::UIButton* button, std::string_view action);
bool has_action(const engine::UIButton* button, const engine::Component* target, std::string_view action);

} // namespace UIHelper
} // namespace game

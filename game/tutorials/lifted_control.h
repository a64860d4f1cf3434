// Moves a control of the game above a tutorial step's dimmer, and back.
#pragma once

#include "engine/objects/living.h"
#include "engine/values/math.h"

#include <utility>
#include <vector>

namespace engine {
class SceneObject;
class UIDragScrollView;
class UIScrollView;
} // namespace engine

namespace game {

class LiftedControl {
public:
	// Reparents the control without moving it on screen. The holder takes the scale of the former parent,
	// because board widgets set their own local scale. Dragging the control scrolls no list meanwhile.
	void lift(engine::SceneObject& control, engine::SceneObject& holder);
	// Does not move a control that its owner has taken from the holder, for instance into a pool.
	void put_back(bool restore_position);

	engine::SceneObject* Control() const { return m_control.get(); } // null unless a control is lifted
	engine::SceneObject* ParentDefault() const { return m_parent_default.get(); }

private:
	engine::Ref<engine::SceneObject> m_control;
	engine::Ref<engine::SceneObject> m_holder;
	engine::Ref<engine::SceneObject> m_parent_default;
	engine::Vec2 m_position; // local, before the lift
	size_t m_sibling_index = 0;
	std::vector<std::pair<engine::Ref<engine::UIDragScrollView>, engine::Ref<engine::UIScrollView>>>
	    m_scroll_views;
};

} // namespace game

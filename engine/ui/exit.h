// The motion with which a popup or screen leaves.
#pragma once

#include "engine/objects/class.h"
#include "engine/objects/component.h"

namespace engine {

// Made by <leave scale="0.85" time="0.12"/>. A dismissed piece is hidden at once so that the game can go on;
// what moves is a still copy of its last drawn frame, which takes no touches and removes itself.
class UIExit : public Component {
	COMPONENT(UIExit, Component)
	FIELDS(m_scale, m_alpha, m_duration)

public:
	void set(float scale, float alpha, float duration);
	void play(); // call it just before hiding the object; does nothing if that was never drawn
	// Keeps a still copy of the object's last frame beneath all panels for that many seconds. Call it just
	// before hiding the object.
	static void linger(SceneObject& object, float seconds);

private:
	float m_scale = 1;        // at the end, about the middle of the view
	float m_alpha = 1;        // at the end
	float m_duration = 0.12f; // seconds
};

} // namespace engine

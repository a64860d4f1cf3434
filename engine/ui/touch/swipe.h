// Reports that a finger has begun to move across an object, which stays where it is.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"
#include "engine/ui/touch/touch.h"

namespace engine {

// For an object that should follow the finger, see UIDragDropItem.
class UISwipe : public Component, public TouchListener {
	COMPONENT(UISwipe, Component)
	FIELDS(m_on_swipe)

public:
	CallbackList& on_swipe() { return m_on_swipe; }
	void OnDragStart() override;

private:
	CallbackList m_on_swipe;
};

} // namespace engine

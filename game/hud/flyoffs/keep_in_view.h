// Keeps a centered text or plate readable near the edges of the view.
#pragma once

#include "engine/objects/class.h"
#include "engine/objects/component.h"

namespace game {

// Moves the widget on its object away from its parent's center, just far enough to stay inside the view.
class KeepInView : public engine::Component {
	COMPONENT(KeepInView, engine::Component)

protected:
	void on_frame(float delta) override;
};

} // namespace game

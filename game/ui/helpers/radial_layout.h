// Marks an object whose children stand in a circle.
#pragma once

#include "engine/objects/component.h"

namespace game {

// A marker only: the `ring` element is what places children.
class RadialLayout : public engine::Component {
	COMPONENT(RadialLayout, engine::Component)
};

} // namespace game

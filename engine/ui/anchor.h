// Holds an object to a side of the view.
#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine {

// Places its object when it is enabled, and then disables itself: enable it again to place it again.
class UIAnchor : public Component {
	COMPONENT(UIAnchor, Component)
	FIELDS(side, relativeOffset, pixelOffset)

public:
	CLASS_ENUM(Side, BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center)
	Vec2 relative_offset() const { return relativeOffset; } // parts of the view, to the right and up
	void set_relative_offset(Vec2 offset) { relativeOffset = offset; }

protected:
	void on_enable() override;

private:
	Side side = Side::Center;
	Vec2 relativeOffset, pixelOffset; // the second in units
};

} // namespace engine

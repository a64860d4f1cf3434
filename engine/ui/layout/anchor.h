// Anchors an object to a side or corner of the view.
#pragma once

#include "engine/objects/component.h"
#include "engine/values/math.h"

namespace engine {

// Places its object when it is enabled, and then disables itself: enable it again to place it again.
class UIAnchor : public Component {
	COMPONENT(UIAnchor, Component)
	FIELDS(side, relativeOffset, pixelOffset)

public:
	// Fractions of the view's size; x right, y up.
	CLASS_ENUM(Side, BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center)
	Vec2 relative_offset() const { return relativeOffset; }
	void set_relative_offset(Vec2 offset) { relativeOffset = offset; }

protected:
	void on_enable() override;

private:
	Side side = Side::Center;
	Vec2 relativeOffset;
	Vec2 pixelOffset; // in view units
};

} // namespace engine

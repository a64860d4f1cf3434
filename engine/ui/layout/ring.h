// Lays out children on a circle.
#pragma once

#include "engine/ui/layout/layout_container.h"

namespace engine {

// The first child is at the top; the others follow clockwise, evenly spaced.
class UIRing : public UILayoutContainer {
	COMPONENT(UIRing, UILayoutContainer)
	FIELDS(m_radius)

public:
	Vec2 content_size() const override;
	void arrange(bool is_exact) override;

private:
	friend struct UIElements;
	float m_radius = 100;
};

} // namespace engine

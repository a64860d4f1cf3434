// Children on a circle.
#pragma once

#include "engine/ui/layout_container.h"

namespace engine {

// The first stands at the top, the others follow clockwise at equal distances.
class UIRing : public UILayoutContainer {
	COMPONENT(UIRing, UILayoutContainer)
	FIELDS(m_radius)

public:
	void set_radius(float radius);

	void Reposition() override { arrange(true); }
	Vec2 content_size() override;
	void arrange(bool is_exact) override;

private:
	float m_radius = 100;
};

} // namespace engine

// Spreads things along an arc, like cards in a hand.
#pragma once

#include "game/enums/rarity.h"
#include "game/ui/base/widget_base.h"

namespace game {

class WidgetImage;

class WidgetFanLayout : public WidgetBase {
	COMPONENT(WidgetFanLayout, WidgetBase)
	FIELDS(m_children, m_arc_angle_radians_per_num_items, m_radius, m_widgets_image)

	void populate(int32_t num_items); // from the right to the left, about the upward direction
	void populate(Rarity rarity);     // one for each step of it, with its icon

private:
	std::vector<engine::Ref<engine::SceneObject>> m_children;
	std::vector<float> m_arc_angle_radians_per_num_items; // by number; the last one serves all above
	float m_radius = 0;
	std::vector<engine::Ref<WidgetImage>> m_widgets_image;
};

} // namespace game

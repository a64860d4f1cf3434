// Spreads things along an arc, like cards in a hand.
#pragma once

#include "game/enums/rarity.h"
#include "game/ui/base/widget_base.h"

namespace game {

class WidgetImage;

class WidgetFanLayout : public WidgetBase {
	COMPONENT(WidgetFanLayout, WidgetBase)
	FIELDS(m_children, m_arc_angle_radians_per_num_items, m_radius, m_widgets_image)

	void populate(int32_t num_items); // lays out right to left, centered on the up direction
	void populate(Rarity rarity);     // one rarity icon per rarity step

private:
	std::vector<engine::Ref<engine::SceneObject>> m_children;
	// Indexed by item count; the last entry also covers larger counts.
	std::vector<float> m_arc_angle_radians_per_num_items;
	float m_radius = 0;
	std::vector<engine::Ref<WidgetImage>> m_widgets_image;
};

} // namespace game

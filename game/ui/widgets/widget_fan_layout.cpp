#include "game/ui/widgets/widget_fan_layout.h"

#include "game/rules/rarity_rules.h"
#include "game/ui/helpers/ui_helper_looks.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

void WidgetFanLayout::populate(int32_t num_items)
{
	constexpr float PI = std::numbers::pi_v<float>;
	const auto& arcs = m_arc_angle_radians_per_num_items;
	const int32_t count = std::clamp(num_items, 0, int32_t(m_children.size()));
	// A single item stands in the middle, whatever its arc.
	const float arc = count < 2 || arcs.empty() ? 0 : arcs[std::min(size_t(count), arcs.size() - 1)];
	const float step = count < 2 ? 0 : arc / float(count - 1);
	for (int32_t i = 0; i < int32_t(m_children.size()); ++i) {
		const auto& child = m_children[size_t(i)];
		if (!child) continue;
		child->set_active(i < count);
		const float angle = (PI - arc) / 2 + float(i) * step;
		if (i < count) child->set_position({m_radius * std::cos(angle), m_radius * std::sin(angle), 0});
	}
}

// Rarities without steps have no icon either.
void WidgetFanLayout::populate(Rarity rarity)
{
	const int32_t steps = EnumHelper::to_int(rarity);
	populate(steps);
	UIHelper::set_sprite(m_widgets_image, steps > 0 ? "IconRarityGacha_0" + std::to_string(steps) : "");
}

} // namespace game

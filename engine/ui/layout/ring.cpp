#include "engine/ui/layout/ring.h"

#include "engine/ui/layout/layout.h"
#include "engine/ui/widget.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

Vec2 UIRing::content_size() const
{
	float largest = 0;
	for (const UIWidget* item : items()) {
		const Vec2 size = item->wanted_size();
		largest = std::max({largest, size.x, size.y});
	}
	return Vec2{1, 1} * (2 * m_radius + largest);
}

void UIRing::arrange(bool is_exact)
{
	const std::vector<UIWidget*> all = items();
	for (size_t i = 0; i < all.size(); ++i) {
		const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(all.size());
		const Vec2 size = all[i]->wanted_size(), middle = Vec2{std::sin(angle), std::cos(angle)} * m_radius;
		all[i]->settle(size, middle + (all[i]->pivot() - Vec2{0.5f, 0.5f}) * size, is_exact);
		UILayout::lay_out_content(*all[i]);
	}
}

} // namespace engine

#include "game/hud/flyoffs/keep_in_view.h"

#include "engine/render/view.h"
#include "engine/ui/widget.h"
#include "game/base/scene_helpers.h"

#include <algorithm>

namespace game {

static constexpr float MARGIN = 12;                                // view units
static constexpr float UNITS_PER_WORLD = engine::View::HEIGHT / 2; // the view spans -1 to 1 in height

// Returns how far something of this size and center must move on one axis to stay inside the view.
static float get_shift(float center, float size, float view_size)
{
	const float limit = std::max(0.f, (view_size - size) / 2 - MARGIN);
	return std::clamp(center, -limit, limit) - center;
}

void KeepInView::on_frame(float)
{
	const auto widget = object().get<engine::UIWidget>();
	if (!widget) return;
	const engine::Vec3 center = object().parent()->world_position() * UNITS_PER_WORLD;
	QuibHelper::set_x_y(this, get_shift(center.x, widget->width(), engine::View::WIDTH),
	                    get_shift(center.y, widget->height(), engine::View::HEIGHT), /*is_local=*/true);
}

} // namespace game

#include "game/hud/flyoffs/keep_in_view.h"

#include "engine/render/view.h"
#include "engine/ui/widget.h"
#include "game/base/scene_helpers.h"

#include <algorithm>

namespace game {

static constexpr float MARGIN = 12;                                // view units
static constexpr float UNITS_PER_WORLD = engine::View::HEIGHT / 2; // the view spans -1 to 1 in height

void KeepInView::on_frame(float)
{
	const auto widget = object().get<engine::UIWidget>();
	if (!widget) return;
	const float center = object().parent()->world_position().x * UNITS_PER_WORLD;
	const float limit = std::max(0.f, (engine::View::WIDTH - widget->width()) / 2 - MARGIN);
	QuibHelper::set_x(this, std::clamp(center, -limit, limit) - center, /*is_local=*/true);
}

} // namespace game

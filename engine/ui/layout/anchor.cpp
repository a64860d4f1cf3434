#include "engine/ui/layout/anchor.h"

#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/ui/ui_camera.h"

namespace engine {

// Where each side lies, in halves of the view from its middle.
static Vec2 direction(UIAnchor::Side side)
{
	static constexpr float WAYS[][2] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, 1}, {1, 1},
	                                    {1, 0},   {1, -1}, {0, -1}, {0, 0}};
	return {WAYS[int(side)][0], WAYS[int(side)][1]};
}

void UIAnchor::on_enable()
{
	const Vec2 view{View::WIDTH, View::HEIGHT};
	const Vec2 spot = view * (direction(side) * 0.5f + relativeOffset) + pixelOffset;
	const Camera camera = UICamera::of(object().layer);
	const float depth = camera.world_to_view(object().world_position()).z;
	object().set_world_position(camera.view_to_world({spot, depth}));
	set_enabled(false);
}

} // namespace engine

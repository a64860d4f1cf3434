/*
 * Converts points and boxes between world, view and screen space, places UI objects over targets
 * that other cameras show, and tests containment in x and y. A Spot carries a point with its
 * layer, which is enough to find the camera. One built from null has a negative layer and is
 * caught before a camera is looked up. Going from one camera to another takes two steps: world to
 * screen with the first, then screen to world with the second.
 */
#include "game/ui/helpers/ui_helper_places.h"

#include "engine/ui/ui_camera.h"
#include "engine/ui/widget.h"
#include "game/base/layer_definitions.h"
#include "game/util/quib_helper.h"

namespace game::UIHelper {

static engine::Vec2 flat(engine::Vec3 v) { return {v.x, v.y}; }

engine::Camera get_ui_camera(int32_t layer) { return engine::UICamera::of(layer); }
engine::Camera Spot::camera() const { return get_ui_camera(m_layer); }

engine::Vec2 world_to_screen(Spot spot)
{
	return spot ? flat(spot.camera().world_to_screen(spot.point())) : engine::Vec2{};
}

engine::Vec2 screen_to_world(Spot screen)
{
	return screen ? flat(screen.camera().screen_to_world(screen.point())) : engine::Vec2{};
}

engine::Vec2 screen_to_world(float x, float y, int32_t layer)
{
	return screen_to_world(Spot({x, y, 0}, layer));
}

engine::Bounds get_bounds_2D(const engine::Collider* collider)
{
	if (!collider) return {};
	const engine::Bounds box = collider->bounds();
	const engine::Camera camera = Spot(collider).camera();
	const engine::Vec2 center = flat(camera.world_to_screen(box.center));
	// Both corners are projected and subtracted: corners at pixels 100 and 180 give a width of 80.
	const engine::Vec2 size = flat(camera.world_to_screen(box.max()) - camera.world_to_screen(box.min()));
	return {{center.x, center.y, 0}, {size.x, size.y, 0}};
}

engine::Vec2 ui_size(const engine::Bounds& box)
{
	// A box carries no layer, so the camera of the default layer measures it.
	const engine::Camera camera = get_ui_camera(engine::Layer::DEFAULT);
	return flat(camera.world_to_view(box.max()) - camera.world_to_view(box.min()));
}

engine::Vec3 local_center(const engine::UIWidget* widget)
{
	return widget ? engine::Vec3{widget->local_center(), 0} : engine::Vec3{};
}

engine::Vec3 get_screen_position(Spot target)
{
	if (!target) return QuibHelper::VECTOR_INVALID;
	const engine::Vec2 screen = world_to_screen(target);
	return get_ui_camera(LayerDefinitions::UI()).screen_to_world({screen.x, screen.y, 0});
}

void match_screen_position(SceneNode source, Spot target)
{
	if (!source || !target || source->layer != LayerDefinitions::UI()) return;
	// A target on the UI layer is shown by the same camera as the source, so its point needs no
	// detour through pixels.
	source->set_world_position(target.layer() == LayerDefinitions::UI() ? target.point()
	                                                                    : get_screen_position(target));
}

// ---- Containment

static bool overlap(float min_a, float max_a, float min_b, float max_b)
{
	// Touching ranges count: 0 to 10 overlaps 10 to 20, but not 11 to 20.
	return min_a <= max_b && min_b <= max_a;
}

bool contains_2D(const engine::Bounds& box, const engine::Bounds& other)
{
	return overlap(box.min().x, box.max().x, other.min().x, other.max().x) &&
	       overlap(box.min().y, box.max().y, other.min().y, other.max().y);
}

bool contains_2D(const engine::Bounds& box, engine::Vec2 point)
{
	// A box without size has its minimum and maximum at the point, which turns the overlap test
	// into minimum <= point <= maximum.
	return contains_2D(box, engine::Bounds{{point.x, point.y, 0}, {}});
}

bool contains_2D(const engine::Collider* collider, engine::Vec2 point)
{
	return collider && contains_2D(collider->bounds(), point);
}

bool contains_2D(const engine::Collider* collider, const engine::Bounds& box)
{
	return collider && contains_2D(collider->bounds(), box);
}

bool contains_2D(const engine::Collider* collider, Spot spot)
{
	if (!collider || !spot) return false;
	// One layer means one camera, so world values compare directly. Across layers, equal world
	// values may appear at different pixels.
	if (collider->object().layer == spot.layer()) return contains_2D(collider, flat(spot.point()));
	return contains_2D(get_bounds_2D(collider), world_to_screen(spot));
}

} // namespace game::UIHelper

#include "engine/ui/touch/hit_test.h"

#include "engine/input/input.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/ui/panel.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/ui_camera.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
#include <tuple>

namespace engine {

// The ray through a screen point: start + direction * t.
struct Ray {
	Vec3 start, direction;
	float first; // smaller t lie behind the camera

	Ray(const Camera& camera, Vec2 screen_point)
	{
		const Vec2 units = View::main().to_units(screen_point);
		start = camera.view_to_world({units, 1});
		direction = camera.view_to_world({units, 2}) - start;
		first = camera.field_of_view > 0 ? -1 : -std::numeric_limits<float>::infinity();
	}
	Vec3 at(float t) const { return start + direction * t; }
};

// Returns the t at which the ray enters the collider's box, or nullopt if it misses the box.
static std::optional<float> meet(const Ray& ray, const Collider& collider)
{
	const Pose& pose = collider.object().world();
	const bool is_flat = dynamic_cast<const BoxCollider2D*>(&collider);
	if (pose.scale.x == 0 || pose.scale.y == 0) return {}; // invisible, so it takes no touch
	const Vec3 start = pose.apply_inverse(ray.start) - collider.center();
	const Vec3 step = pose.apply_inverse(ray.at(1)) - collider.center() - start;
	const Vec3 half = collider.size() * 0.5f;

	float enter = ray.first, leave = std::numeric_limits<float>::infinity();
	const auto clip = [&](float from, float direction, float edge) {
		if (std::abs(direction) < 1e-9f) return std::abs(from) <= edge;
		const float a = (-edge - from) / direction, b = (edge - from) / direction;
		enter = std::max(enter, std::min(a, b));
		leave = std::min(leave, std::max(a, b));
		return enter <= leave;
	};
	// The depth comes first, so that a flat box is met on its plane.
	const bool is_met = clip(start.z, step.z, is_flat ? 0 : std::abs(half.z)) &&
	                    clip(start.x, step.x, std::abs(half.x)) && clip(start.y, step.y, std::abs(half.y));
	if (!is_met) return {};
	return enter;
}

// The place of a collider in the order of drawing: greater ones cover smaller ones.
static auto rank_of(const Collider& collider, float distance)
{
	const UIWidget* const widget = collider.object().in_parents<UIWidget>().get();
	UIPanel* const panel = widget ? widget->panel() : nullptr;
	if (!panel) return std::tuple{-1, std::ptrdiff_t(-1), std::ptrdiff_t(-1), -distance};
	const auto index = [](const auto& all, const auto* one) {
		return std::ranges::find(all, one) - all.begin();
	};
	return std::tuple{std::max(panel->first_queue(), widget->render_queue()), index(UIPanel::all(), panel),
	                  index(panel->widgets(), widget), -distance};
}

static bool is_clipped(const SceneObject& object, Vec3 point)
{
	const UIPanel* const panel = object.in_parents<UIPanel>().get();
	return panel && !panel->shows(point);
}

Hit hit_test(Vec2 screen_point, uint32_t layers)
{
	if (Input::current().is_blocked(screen_point)) return {};
	Hit best;
	std::optional<decltype(rank_of(std::declval<Collider>(), 0))> best_rank;
	std::optional<Ray> rays[32];
	for (const Collider* collider : Collider::all()) {
		SceneObject& object = collider->object();
		if (!(layers >> object.layer & 1)) continue;
		auto& ray = rays[object.layer];
		if (!ray) ray.emplace(UICamera::of(object.layer), screen_point);
		const auto distance = meet(*ray, *collider);
		if (!distance || is_clipped(object, ray->at(*distance))) continue;
		const auto rank = rank_of(*collider, *distance);
		if (best_rank && rank <= *best_rank) continue;
		best = {&object, ray->at(*distance)};
		best_rank = rank;
	}
	return best;
}

} // namespace engine

#include "tests/support/touch_targets.h"

#include "engine/core/random.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button.h"
#include "engine/ui/touch/hit_test.h"
#include "engine/ui/ui_camera.h"
#include "game/ui/base/ui_base.h"
#include "platform/overlay.h"

#include <optional>

using namespace engine;

static std::optional<Vec2> find_free_place(const Collider& collider, Random& random)
{
	constexpr int NUM_TRIES = 3;
	const Bounds bounds = collider.bounds();
	const Camera camera = UICamera::of(collider.object().layer);
	Vec3 point = bounds.center;
	for (int i = 0; i < NUM_TRIES; ++i) {
		const Vec2 place = camera.world_to_view(point).xy();
		if (View::BOUNDS.contains(place) &&
		    hit_test(View::main().to_screen(place)).object.get() == &collider.object())
			return place;
		point.x = random.range(bounds.min().x, bounds.max().x);
		point.y = random.range(bounds.min().y, bounds.max().y);
	}
	return {};
}

static std::string describe(const SceneObject& object)
{
	const Component* owner = object.in_parents<game::UIBase>().get();
	if (!owner) owner = object.in_parents<platform::Overlay>().get();
	std::string name(owner ? owner->class_name() : "Scene");
	const Ref<UIButton> button = object.get<UIButton>();
	if (!button) return name + " " + object.name;
	for (const CallbackEntry& entry : button->on_click().entries())
		if (const Component* const target = entry.component())
			name += " " + std::string(target->class_name()) + "." + entry.action;
	return name;
}

std::vector<TouchTarget> find_touch_targets(Random& random)
{
	std::vector<TouchTarget> targets;
	for (const Collider* const collider : Collider::all())
		if (const std::optional<Vec2> place = find_free_place(*collider, random)) {
			SceneObject& object = collider->object();
			targets.push_back({&object, *place, describe(object), bool(object.get<UIButton>())});
		}
	return targets;
}

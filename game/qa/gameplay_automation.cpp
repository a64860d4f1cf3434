#include "game/qa/gameplay_automation.h"

#include "engine/input/input.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button.h"
#include "engine/ui/touch/hit_test.h"
#include "engine/ui/ui_camera.h"
#include "framework/runtime/collections/list_extensions.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace game {

static bool is_allowed(const engine::UIButton& button)
{
	return button.is_enabled() &&
	       std::ranges::none_of(button.on_click().entries(), [](const engine::CallbackEntry& entry) {
		       return entry.action == "on_unavailable_click" || entry.action == "on_quit_game_click";
	       });
}

// Returns the middle of a random button that a finger can reach, in view units, or nullopt if there is none.
static std::optional<engine::Vec2> choose_place()
{
	std::vector<const engine::Collider*> colliders;
	for (const engine::Collider* const collider : engine::Collider::all())
		if (const auto button = collider->object().get<engine::UIButton>(); button && is_allowed(*button))
			colliders.push_back(collider);
	hadrix::ListExtensions::shuffle(colliders, GameplayAutomation::CLASS_NAME);

	for (const engine::Collider* const collider : colliders) {
		const engine::SceneObject& object = collider->object();
		const engine::Vec2 place =
		    engine::UICamera::of(object.layer).world_to_view(collider->bounds().center).xy();
		if (engine::View::BOUNDS.contains(place) &&
		    engine::hit_test(engine::View::main().to_screen(place)).object.get() == &object)
			return place;
	}
	return std::nullopt;
}

void GameplayAutomation::start()
{
	if (Data() && !IsActive()) start_coroutine(play_routine(), s_coroutine_play);
}

engine::Routine GameplayAutomation::play_routine()
{
	engine::Input& input = engine::Input::current();
	for (;;) {
		co_await engine::after(Data()->m_interval);
		if (input.touch()) continue; // somebody is using the mouse
		if (const std::optional<engine::Vec2> place = choose_place()) {
			input.press(*place);
			input.release();
		}
	}
}

} // namespace game

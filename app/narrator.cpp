#include "app/narrator.h"

#include "engine/input/input.h"
#include "engine/motion/tween_values.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/ui/ui_camera.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

#include <cstdio>
#include <string>
#include <string_view>

namespace game {

// Returns "x,y" in pixels from the window's upper left corner.
static std::string pixel_of(const engine::SceneObject& object)
{
	const engine::View& view = engine::View::main();
	const engine::Vec2 point =
	    view.to_screen(engine::UICamera::of(object.layer).world_to_view(object.world_position()).xy());
	const float height = 2 * view.to_screen({0, 0}).y; // the view is centred in the window
	return std::to_string(int(point.x)) + "," + std::to_string(int(height - point.y));
}

static std::string hand_of(TutorialBase& step)
{
	const auto find_shown = [&](std::string_view name) {
		engine::SceneObject* const found = step.object().find(name);
		return found && found->active_in_hierarchy() ? found : nullptr;
	};
	if (const engine::SceneObject* const hand = find_shown("tap_hand")) return pixel_of(*hand);
	engine::SceneObject* const hand = find_shown("drag_hand");
	if (!hand) return "-";
	const engine::Ref<engine::TweenValues> tween = hand->get<engine::TweenValues>();
	const float shown_factor = tween->factor();
	const auto pixel_at = [&](float factor) {
		tween->sample(factor, /*is_finished=*/false);
		return pixel_of(*hand);
	};
	const std::string start = pixel_at(0);
	const std::string end = pixel_at(1);
	tween->sample(shown_factor, /*is_finished=*/false);
	return start + "," + end;
}

static void narrate_frame()
{
	static long s_frame = 0;
	const bool is_loaded = Main::IsGamePlayable() && !UIManager::IsLoading();
	const ScreenBase* const screen = is_loaded ? ScreenManager::get_active() : nullptr;
	TutorialBase* const step = is_loaded ? TutorialManager::get_active() : nullptr;
	const Ptr<Animal> animal = is_loaded ? AnimalManager::get_animal_oldest(/*is_on_disk=*/true) : nullptr;
	std::printf("frame=%ld screen=%s step=%s animals=%d meal=%d candies=%zu can_save=%d touch=%d hand=%s\n",
	            ++s_frame, screen ? screen->ClassName().c_str() : "-", step ? step->ClassName().c_str() : "-",
	            animal ? AnimalManager::NumAnimals() : 0, animal ? animal->FeedGoalPrevious() : 0,
	            is_loaded ? BoardManager::get_candy().size() : 0, is_loaded && Main::is_saving_available(),
	            engine::Input::current().touch().has_value(), step ? hand_of(*step).c_str() : "-");
	std::fflush(stdout);
}

void Narrator::start() { engine::Input::current().on_update_event.add<&narrate_frame>(); }

} // namespace game

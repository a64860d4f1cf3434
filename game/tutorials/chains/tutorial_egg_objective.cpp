/*
 * Has the player feed an animal and then points at the egg objective in the top bar. On a
 * heartbeat, is_due looks for an animal whose goal candy is on the board and stores the pair in a
 * static member, from which the first step later takes its animal and candy. The feeding itself is
 * handled by TutorialFeed.
 */
#include "game/tutorials/chains/tutorial_egg_objective.h"

#include "framework/services/variables/ab_variables.h"
#include "game/board/board_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/quests/objectives/widget_egg_objective.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

static const TutorialSteps<TutorialEggObjective_00, TutorialEggObjective_01> s_steps;

void TutorialEggObjective_00::register_step()
{
	if (TutorialManager::is_complete<Self, TutorialEggObjective_01>()) return;
	TutorialTrigger<Self>::on<&is_due>(TutorialManager::on_tutorial_heartbeat_event);
}

bool TutorialEggObjective_00::is_due()
{
	// The plain state checks come first, so the search through animals and board runs only when
	// the step could be shown.
	if (PlayerManager::Level() < hadrix::ABVariables::EGG_PLAYER_LEVEL_REQUIREMENT.Value()) return false;
	if (TutorialManager::is_ui_busy() || !HUD::Bottom()->IsBoardIdle()) return false;
	if (!BoardManager::has_empty_socket() || !ScreenManager::is_active<ScreenHabitat>()) return false;
	// This condition has a side effect: it refreshes the pair that get_animal and get_candy rely
	// on, so the step must not be shown without it.
	cache_animal_candy();
	return bool(s_animal_and_candy.first);
}

// The pair holds a definition, not a candy, so the candy is looked up on the board when the step
// starts. If none is found, TutorialFeed dismisses the step.
Ptr<Candy> TutorialEggObjective_00::get_candy() { return BoardManager::get_candy(s_animal_and_candy.second); }

void TutorialEggObjective_01::register_step() { TutorialTrigger<Self>::after<TutorialEggObjective_00>(); }

engine::SceneObject* TutorialEggObjective_01::get_target_transform()
{
	return SceneNode(HUD::Top()->get_widget_egg_objective()).get();
}

} // namespace game

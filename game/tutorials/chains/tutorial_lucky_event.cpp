#include "game/tutorials/chains/tutorial_lucky_event.h"

#include "game/board/board_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/ui/widget_lucky_event_box.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/tutorials/tutorial_trigger.h"

namespace game {

static const TutorialSteps<TutorialLuckyEvent_00> s_steps;

static bool is_due()
{
	return LuckyEventManager::IsUnlocked() && !TutorialManager::is_ui_busy() &&
	       ScreenHabitat::IsScreenIdle() && BoardManager::get_lucky_event_box();
}

void TutorialLuckyEvent_00::register_step()
{
	TutorialTrigger<Self>::on<&is_due>(TutorialManager::on_tutorial_heartbeat_event);
}

bool TutorialLuckyEvent_00::is_feature_used() { return Statistics::get_num_lucky_events_collected() >= 1; }

engine::SceneObject* TutorialLuckyEvent_00::get_target_transform()
{
	return SceneNode(HUD::Bottom()->get_widget_lucky_event_box()).get();
}

} // namespace game

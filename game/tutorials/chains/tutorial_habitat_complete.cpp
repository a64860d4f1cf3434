#include "game/tutorials/chains/tutorial_habitat_complete.h"

#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_complete.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_top.h"
#include "game/text/string_cache.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

static const TutorialSteps<TutorialHabitatComplete_00, TutorialHabitatComplete_01> s_steps;

// The celebration is also closed when another habitat loads. The habitat screen is not idle then.
static bool is_due()
{
	return ScreenHabitat::IsScreenIdle() && HabitatManager::is_full(HabitatManager::ActiveHabitatType());
}

engine::SceneObject* TutorialHabitatComplete::get_target_transform()
{
	return HUD::Top()->TransformWidgetObjective();
}

void TutorialHabitatComplete::set_text(const std::string& key)
{
	const HabitatType next = LineageManager::get_habitat_type_next(HabitatManager::ActiveHabitatType());
	if (next == HabitatType::Invalid)
		return UIHelper::set_loc(m_label_text_step, "TUTORIAL_HABITAT_COMPLETE_LAST");
	UIHelper::set_loc(m_label_text_step, key, {StringCache::DISPLAY_NAMES_HABITAT_TYPE[next]});
}

void TutorialHabitatComplete_00::register_step()
{
	TutorialTrigger<Self>::on<&is_due>(WidgetHabitatComplete::on_widget_habitat_complete_dismiss_event);
}

void TutorialHabitatComplete_00::on_show_start()
{
	TutorialHabitatComplete::on_show_start();
	set_text("TUTORIAL_HABITAT_COMPLETE_00");
}

void TutorialHabitatComplete_01::register_step()
{
	TutorialTrigger<Self>::on<&is_due>(WidgetHabitatComplete::on_widget_habitat_complete_dismiss_event);
}

void TutorialHabitatComplete_01::on_show_start()
{
	TutorialHabitatComplete::on_show_start();
	set_text("TUTORIAL_HABITAT_COMPLETE_01");
}

} // namespace game

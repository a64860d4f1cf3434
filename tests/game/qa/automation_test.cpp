#include "engine/core/developer_build.h"
#include "engine/core/loop.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/enums/ui_source.h"
#include "game/qa/gameplay_automation.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/game/hud/hud_fixture.h"

#include <set>
#include <string>

using namespace hud_test;

TEST_CASE("automation: the remote variable starts the bot only on a developer's device")
{
	for (const bool is_developer : {false, true})
		GameFolder().play([=] {
			engine::set_developer_build(is_developer);
			hadrix::ABVariables::DEBUG_IS_GAMEPLAY_AUTOMATION->var_value_changed_listener(true);
			run_until(&Main::IsGamePlayable);
			run_for(1);
			CHECK(GameplayAutomation::IsActive() == is_developer);
		});
}

TEST_CASE("automation: the bot finds its way through the screens and never quits the game")
{
	play_at_habitat([] {
		static std::set<std::string> s_seen;
		ScreenBase::on_screen_show_event
		    .add<+[](ScreenBase* screen) { s_seen.insert(screen->ClassName()); }>();
		GameplayAutomation::start();
		run_until([] { return s_seen.size() >= 3; }, 120);
		for (int round = 0; round < 10; ++round) {
			PopupManager::show<PopupQuitGame>({UISource::GameplayAutomation});
			run_for(1.5);
			REQUIRE_FALSE(engine::Loop::current().is_quitting());
		}
	});
}

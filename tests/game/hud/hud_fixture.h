// Brings the running game to a screen, and reads the HUD's texts and fly-offs.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/touch/button.h"
#include "game/app/main.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

namespace hud_test {

using namespace game;

inline void play_at_habitat(const std::function<void()>& script)
{
	GameFolder().play([&] {
		run_to_habitat();
		script();
	});
}

inline void wait_for_map()
{
	run_until([] { return Main::IsGamePlayable() && ScreenMap::IsScreenIdle() && !UIManager::IsLoading(); });
	run_for(0.2);
}

// Returns the texts of all visible labels below the node, separated by "|".
inline std::string texts_of(SceneNode node)
{
	std::string texts;
	for (const engine::UILabel* const label : node->all_in_children<engine::UILabel>(/*with_inactive=*/false))
		if (label->object().active_in_hierarchy()) texts += (texts.empty() ? "" : "|") + label->text();
	return texts;
}

inline std::string flying_texts() { return texts_of(FlyoffManager::get_transform(FlyoffDepth::UI)); }

template<class T> size_t num_flying()
{
	return std::ranges::count_if(
	    FlyoffManager::get_transform(FlyoffDepth::UI)->children(),
	    [](const auto& child) { return child->active_self() && child->template get<T>(); });
}

} // namespace hud_test

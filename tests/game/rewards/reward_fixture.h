// Helpers for the tests of rewards.
#pragma once

#include "engine/ui/touch/button.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/toasts/toaster.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/text/list_texts.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "tests/support/game_run.h"
#include "tests/support/touch.h"

#include <doctest/doctest.h>

namespace reward_fixture {

using namespace game;

inline void start_game()
{
	run_to_habitat();
	run_for(1);
}

inline void play_game(const std::function<void()>& script)
{
	GameFolder().play([&] {
		start_game();
		script();
	});
}

inline double balance(CurrencyType type) { return CurrencyManager::get_amount(type); }
inline double gems() { return balance(CurrencyType::Premium); }
inline double treats() { return balance(CurrencyType::Treat); }

inline RewardDefinitions definitions_of(const std::string& texts)
{
	return RewardManager::parse_definitions(texts);
}

inline Ptr<RewardBase> reward_of(const std::string& text, RewardSource source = RewardSource::Debug)
{
	return RewardManager::create_reward(RewardManager::parse_definition(text), source);
}

inline Ptr<RewardBundle> bundle_of(const std::string& texts, RewardSource source = RewardSource::Debug)
{
	return RewardManager::create_rewards(definitions_of(texts), source);
}

template<class T> void click_toast()
{
	Toaster::set_IsUnlocked(true);
	run_until([] { return HUD::Toaster()->get<T>()->IsShowing(); }, 120);
	Player::click(HUD::Toaster()->get<T>()->object());
}

// Lets the rewards screen run to its end, and closes it.
inline void watch_rewards_screen()
{
	run_until([] { return find_button(ScreenManager::get<ScreenRewards>(), "on_dismiss_click"); });
	run_until([] { return !ScreenManager::get<ScreenRewards>()->IsInputDisabled(); }, 1);
	tap(ScreenManager::get<ScreenRewards>(), "on_dismiss_click");
	run_until([] { return !ScreenManager::is_on_stack<ScreenRewards>(); }, 1);
}

} // namespace reward_fixture

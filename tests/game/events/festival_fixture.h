// The whole game with festivals, on a calendar that the test sets.
#pragma once

#include "engine/core/loop.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/quests/objectives/meta_objective.h"
#include "tests/support/festival.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

namespace festival {

using namespace game;
using Festivals = FestivalManager;

constexpr double DAY = 86400;

// Day 0 is the first active day of the rotation: Howling Nights, then Hatching Days from day 7.
inline engine::Date day(double number)
{
	return engine::Date(2024, 1, 3, 4, 0, 0, engine::Date::Utc).add_days(number);
}

inline void start_on(double number)
{
	start_with_festivals();
	engine::Date::set_utc_now(day(number));
	run_until(&Main::IsGamePlayable);
}

// Minimises the running game, and returns to it on that day.
inline void return_on(double number)
{
	engine::Loop::current().pause(true);
	Player::step();
	engine::Date::set_utc_now(day(number));
	engine::Loop::current().pause(false);
	run_for(0.2);
}

// Makes a save in which festivals are unlocked and the initial festival is over.
inline void make_veteran(GameFolder& folder)
{
	folder.play([] {
		engine::Date::set_utc_now(day(-20));
		run_until(&Main::IsGamePlayable);
		unlock_festivals();
		Festivals::set_IsInitialComplete(true);
	});
}

// Runs the script for a new player on the habitat screen, in the first minute of the initial festival.
inline void play_initial(const std::function<void()>& script)
{
	GameFolder().play([&] {
		start_on(0);
		run_to_habitat();
		unlock_festivals();
		run_for(0.5);
		script();
	});
}

inline double balloons() { return CurrencyManager::get_amount(CurrencyType::Festival); }
inline void earn(double amount)
{
	CurrencyManager::add_amount(CurrencyType::Festival, amount, CurrencySource::Debug);
}
inline MetaObjective& track(size_t index) { return *Festivals::get_meta_objectives().at(index); }
inline bool claim(size_t index, size_t step)
{
	return track(index).claim_reward(track(index).Objectives().at(step));
}

// Earns enough for every reward, and claims those that are left.
inline void claim_all()
{
	earn(Festivals::get_meta_objectives().back()->Objectives().back()->Goal());
	for (const Ptr<MetaObjective>& each : Festivals::get_meta_objectives()) {
		for (const auto& step : each->Objectives()) each->claim_reward(step);
		REQUIRE(each->claim_reward());
	}
}

inline bool is_claimed(size_t index, size_t step)
{
	return track(index).is_reward_claimed(track(index).Objectives().at(step));
}

template<class T, class Owner> T& field(Owner& owner, const char* name)
{
	return engine::find_field(owner, name).template as<T>();
}

} // namespace festival

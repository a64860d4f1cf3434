// Helpers for the tests of income, levels and their screens.
#pragma once

#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/button.h"
#include "engine/values/date.h"
#include "framework/services/session/network_state_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/ui/base/interface_piece.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "tests/framework/services/session/fake_time_servers.h"
#include "tests/support/ads.h"
#include "tests/support/game_run.h"
#include "tests/support/touch.h"

#include <doctest/doctest.h>

namespace economy_test {

using namespace game;

constexpr double MINUTE = 60;
constexpr double HOUR = 3600;
constexpr double DAY = 24 * HOUR;
constexpr LineageType EARTH = LineageType::Earth;

inline void wait_until_playable()
{
	run_until([] { return Main::IsGamePlayable() && ScreenManager::is_home_idle(); });
	run_for(1);
}

inline double balance(CurrencyType type) { return CurrencyManager::get_amount(type); }
inline double coins() { return balance(CurrencyType::Soft); }
inline double gems() { return balance(CurrencyType::Premium); }

inline void give(CurrencyType type, double amount)
{
	CurrencyManager::add_amount(type, amount, CurrencySource::DailyReward);
}

inline void give_xp_for(int32_t level)
{
	give(CurrencyType::XP, PlayerManager::get_xp_requirement(level) - balance(CurrencyType::XP));
}

inline void claim_level(int32_t level)
{
	give_xp_for(level);
	REQUIRE(PlayerManager::update_level());
}

inline Ptr<Animal> adopt(AnimalType type = AnimalType::Tiger)
{
	const Ptr<Animal> animal = AnimalManager::create_animal(type, AnimalSource::UnitTest);
	REQUIRE(animal);
	Player::step(3);
	return animal;
}

// Sets the device's clock. Before the first frame of a launch, this is the time at which the game starts.
inline void set_device_hours(double hours_since_midnight)
{
	engine::Date::set_utc_now(engine::Date(2027, 3, 1).add_seconds(hours_since_midnight * HOUR));
}

// Minimises the game, moves the device's clock, and runs the first frames after the return.
inline void stay_away(double seconds)
{
	engine::Loop::current().pause(true);
	Player::step();
	engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(seconds));
	engine::Loop::current().pause(false);
	Player::step(5);
}

// Touches the piece's video button and watches the video to its end.
inline void watch_video_of(InterfacePiece* piece)
{
	start_ads();
	tap(piece, "on_watch_video_click");
	watch_video();
}

} // namespace economy_test

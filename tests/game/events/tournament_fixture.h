// The whole game with tournaments unlocked, played against the servers' stand-in on a clock that the test
// sets.
#pragma once

#include "framework/accounts/user_ids.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/economy/statistics/statistic_counters.h"
#include "game/events/tournament/restful_server_call.h"
#include "game/events/tournament/tournament_leaderboard.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/support/servers.h"

namespace tournament {

using namespace game;
using namespace economy_test;
using engine::Value, engine::ValueList, engine::ValueMap;
using hadrix::ABVariables, hadrix::UserIDs, hadrix::UserIDType;
using Manager = TournamentManager;

// Hours since the start of the stand-in's tournament of Friday 5 March 2027.
constexpr double PREVIEW = -12;
constexpr double ACTIVE = 1;
constexpr double SCORING = 48.01;
constexpr double CONCLUDING = 50;
constexpr double END = 144; // when the next one is announced
constexpr double WEEK = 168;
inline engine::Date at(double hours)
{
	return engine::Date(2027, 3, 5, 12, 0, 0, engine::Date::Utc).add_seconds(hours * HOUR);
}

// Runs the game in long frames, for the manager's waits of a minute and more.
inline void wait(double seconds)
{
	for (double passed = 0; passed < seconds; passed += 0.25) {
		engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(0.25));
		Player::step(1, 0.25f);
	}
}

inline void await_state(FeatureState state)
{
	for (int second = 0; second < 70 && Manager::FeatureState() != state; ++second) wait(1);
	REQUIRE(Manager::FeatureState() == state);
}

// Uses the back key, because an offer on the board reopens its popup until it is declined.
inline void close_popups()
{
	for (int round = 0; round < 3; ++round) {
		PopupManager::navigate_backwards();
		PopupManager::dismiss_all();
		wait(0.75);
	}
}

inline void set_days(const char* days) { ABVariables::TOURNAMENT_DAYS->var_value_changed_listener(days); }

inline void unlock()
{
	PlayerManager::set_Level(Manager::PLAYER_LEVEL_REQUIREMENT);
	Main::set_Session(Manager::SESSION_REQUIREMENT);
	counters::rewards_of_source(RewardSource::Tournament) = 1;
}

// Starts the game at that hour, and returns when the habitat screen is shown.
inline void start_at(double hours)
{
	engine::Date::set_utc_now(at(hours));
	set_days("Friday");
	ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(99);
	for (const char* const name :
	     {"ScreenTournamentLauncher", "ScreenTournamentLeaderboard", "ScreenTournamentRewards",
	      "PopupAnimalTournament", "PopupTournamentLogin", "PopupTournamentState", "PopupTournamentUserName"})
		UITemplateManager::register_dormant(name);
	go_online();
	run_to_habitat();
}

// Leaves the running game, comes back at that hour and waits until the server has confirmed the state.
inline void return_at(double hours, FeatureState state)
{
	stay_away((at(hours) - engine::Date::utc_now()).total_seconds());
	await_state(state);
}

// Unlocks tournaments for a new player with one animal, and sets the manager up as the next start would.
inline void begin_at(double hours, FeatureState state)
{
	start_at(hours);
	unlock();
	adopt();
	Manager::setup();
	await_state(state);
	close_popups();
}

inline void play_active(const std::function<void()>& script)
{
	GameFolder().play([&] {
		begin_at(ACTIVE, FeatureState::Active);
		script();
	});
}

inline void ask_to_enroll() { Manager::on_player_complete_listener(/*is_reset=*/true, CurrencyDelta()); }

// Returns after the heartbeat has posted the first score.
inline void enroll()
{
	ask_to_enroll();
	wait(6);
	REQUIRE(Manager::IsEnrolled());
	close_popups();
}

// Passes made-up reply data to one of the manager's callbacks for server calls.
inline void receive(void (*receiver)(hadrix::QVServerRelay&), ValueMap data)
{
	RESTfulServerCall call(RESTfulActionType::Invalid);
	call.debug_set_response_data(std::move(data));
	receiver(call);
}

inline Value row(const std::string& name, Value profit, const char* percentile, const std::string& sub_id)
{
	return ValueMap{{"display_name", name},
	                {"profit_per_second", std::move(profit)},
	                {"percentile", percentile},
	                {"user_sub_id", sub_id}};
}

inline Ptr<TournamentLeaderboard> fetch_leaderboard()
{
	static Ptr<TournamentLeaderboard> s_fetched;
	s_fetched = nullptr;
	Manager::request_leaderboard(
	    [](const Ptr<TournamentLeaderboard>& leaderboard) { s_fetched = leaderboard; });
	run_until([] { return s_fetched != nullptr; }, 2);
	return s_fetched;
}

} // namespace tournament

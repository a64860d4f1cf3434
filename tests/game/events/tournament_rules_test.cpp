#include "engine/core/developer_build.h"
#include "engine/system/languages.h"
#include "framework/runtime/lifecycle/unit_test_mode.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/events/tournament/tournament_emulator.h"
#include "game/events/tournament/tournament_save.h"
#include "game/events/tournament/ui/widget_tournament_league.h"
#include "game/util/enum_list.h"
#include "platform/facebook/scripted_facebook_module.h"
#include "tests/game/events/tournament_fixture.h"
#include "tests/support/festival.h"

#include <algorithm>
#include <cmath>

using namespace tournament;
using platform::ServerError;
using enum RESTfulActionType;

namespace {

// One outgoing call, with the game time in seconds at which it was reported.
struct Sent {
	RESTfulActionType action;
	ValueMap data;
	double time;
};
std::vector<Sent> s_sent;

void note_sent(RESTfulActionType action, const ValueMap& data)
{
	s_sent.push_back({action, data, Main::CurrentTime()});
}
// Calls sent before this subscription are not in the list, so where a test calls it decides which
// call is counted as the first.
void record_calls() { RESTfulServerCall::on_restful_server_call_send_event.add<&note_sent>(); }

// Filters a copy, so s_sent keeps the calls of the other actions.
std::vector<Sent> sent(RESTfulActionType action)
{
	std::vector<Sent> calls = s_sent;
	std::erase_if(calls, [&](const Sent& each) { return each.action != action; });
	return calls;
}

// Compares the pauses between successive calls of one action, with a tolerance of two seconds for
// the length of frames and the delay of sending.
void check_gaps(RESTfulActionType action, const std::vector<double>& seconds)
{
	const std::vector<Sent> calls = sent(action);
	// Three gaps need four calls. The exact count also catches a call too many, and it keeps
	// calls[i + 1] within the list.
	REQUIRE(calls.size() == seconds.size() + 1);
	for (size_t i = 0; i < seconds.size(); ++i)
		CHECK(std::abs(calls[i + 1].time - calls[i].time - seconds[i]) < 2);
}

// The dates of the stand-in's tournament, as a reply to the state request.
ValueMap state_reply(const char* state)
{
	// Preview lasts 24 hours, the active state 48, scoring one hour, and the conclusion runs until
	// hour 144.
	return {{"date_preview", at(-24).text()},  {"date_active", at(0).text()},
	        {"date_scoring", at(48).text()},   {"date_concluding", at(49).text()},
	        {"date_end", at(144).text()},      {"state", state},
	        {"token", "tournament-2027-03-05"}};
}
void receive_state(ValueMap tournament)
{
	receive(&Manager::on_get_tournament_state_result, {{"tournament", std::move(tournament)}});
}

// Moves the clock without running a frame. The game keeps its own copy of the time, which must be
// updated before the manager is asked about it.
void set_clock(engine::Date date)
{
	engine::Date::set_utc_now(date);
	Main::update_times();
}

} // namespace

TEST_CASE("tournament: each rank gives its percentile, and each profit its sort key")
{
	using enum Percentile;
	// Each limit belongs to the better percentile: 0.01 is still TopOne, while 0.0101 is TopTwo.
	// Rank 15 of 500 gives 0.03, which is exactly the limit of TopThree.
	for (const auto& [fraction, bucket] : {std::pair{0.f, TopOne},
	                                       {0.01f, TopOne},
	                                       {0.0101f, TopTwo},
	                                       {15 / 500.f, TopThree},
	                                       {0.1f, TopTen},
	                                       {0.25f, TopTwentyFive},
	                                       {0.5f, TopFifty},
	                                       {400 / 500.f, TopEighty},
	                                       {0.9f, TopNinety},
	                                       {0.95f, TopHundred}})
		CHECK(Manager::calculate_percentile(fraction) == bucket);
	// The key is the power of ten times 10000 plus the first four digits: 1234567 gives 6 * 10000
	// + 1234 = 61234. Further digits are cut off, so 1234612 shares that key, but 999999 counts as
	// a full million. Profits below 1 and values that are not finite give 0.
	for (const auto& [profit, key] : {std::pair{1234567.0, 61234},
	                                  {1234612.0, 61234},
	                                  {2e6, 62000},
	                                  {999999.0, 61000},
	                                  {1.0, 1000},
	                                  {0.5, 0},
	                                  {0.0, 0},
	                                  {-7.0, 0},
	                                  {HUGE_VAL, 0},
	                                  {std::nan(""), 0}})
		CHECK(TournamentContestant("", "", profit, TopTen).SortOrder() == key);
}

TEST_CASE("tournament: the authored leagues cover every profit, reward every percentile and fit the rivals")
{
	play_active([] {
		const Ptr<TournamentDefinition> definition = Manager::get_definition(EARTH);
		CHECK(definition->get_league(0) == definition->get_league(TierType::Bronze, SubTier::_00));
		// The last league must reach the largest value of the game, or a very high profit would
		// belong to no league.
		CHECK(definition->Leagues().back()->ProfitMax() >= Main::MAX_VALUE);
		enroll();
		Ptr<TournamentLeauge> lower;
		for (const Ptr<TournamentLeauge>& league : definition->Leagues()) {
			INFO(league->UniqueID());
			CHECK(league->IsValid());
			CHECK(WidgetTournamentLeague::SPRITE_NAMES.contains(league->TierType()));
			// The lower limit belongs to the league itself. Together with the next check, this
			// leaves neither a gap nor an overlap between neighbours.
			CHECK(definition->get_league(league->ProfitMin()) == league);
			CHECK((!lower || (lower->ProfitMax() == league->ProfitMin() &&
			                  league->is_above(lower->TierType(), lower->SubTier()))));
			lower = league;
			for (const Percentile bucket : EnumList::all<Percentile>()) {
				const Ptr<TournamentReward> reward = definition->get_reward(league, bucket);
				CHECK((reward ? reward->Rewards().size() : 0) == (bucket == Percentile::Invalid ? 0 : 2));
			}

			Manager::send_server_call(TournamentEnroll,
			                          {{"tier_type", EnumHelper::get_string(league->TierType())},
			                           {"sub_tier", EnumHelper::get_string(league->SubTier())},
			                           {"display_name", "ada"}},
			                          &Manager::on_enroll_result);
			run_for(0.1);
			CHECK(league->contains_profit(fetch_leaderboard()->ContestantAbove->ProfitPerSecond()));
		}
	});
}

TEST_CASE("tournament: tournaments need all of their conditions, and stay locked for a blacklisted player")
{
	GameFolder().play([] {
		// Has to be checked before start_at(), which sets the days to Friday.
		CHECK(ABVariables::TOURNAMENT_DAYS.Value().empty());
		record_calls();
		start_at(ACTIVE);
		// Takes any call sent during set-up as the sign that tournaments are open. The list is
		// cleared first, so calls from the round before do not count.
		const auto asks_server = [] {
			s_sent.clear();
			Manager::setup();
			run_for(0.1);
			return !s_sent.empty();
		};
		// Each entry spoils exactly one condition: the day, the player's level, the session or the
		// earlier tournament reward. The loop first restores all of them, so a failure points to
		// the condition just spoiled.
		for (void (*const spoil)() : std::initializer_list<void (*)()>{
		         [] { set_days(""); }, [] { SaveSystem::set_int(PlayerManager::SAVE_KEY_LEVEL, 15); },
		         [] { Main::set_Session(1); },
		         [] { counters::rewards_of_source(RewardSource::Tournament) = 0; }}) {
			set_days("Friday");
			unlock();
			CHECK(Manager::IsUnlocked());
			spoil();
			CHECK_FALSE(asks_server());
		}
		unlock();
		// Brings the balance to exactly 99,999 gems, which is still accepted. One more gem makes
		// 100,000 and locks tournaments.
		give(CurrencyType::Premium, 99'999 - gems());
		CHECK(asks_server());
		give(CurrencyType::Premium, 1);
		CHECK_FALSE(asks_server());
	});
}

TEST_CASE("tournament: the state changes with the dates as long as the server confirms it")
{
	GameFolder().play([] {
		using enum FeatureState;
		begin_at(PREVIEW, Preview);
		// At hour -12 the preview is already running, so this is the time until it ends at hour 0,
		// not until it begins.
		CHECK(Manager::get_seconds_until_state(Preview) == doctest::Approx(12 * HOUR).epsilon(0.01));

		set_clock(at(0));
		Manager::update_state();
		CHECK(Manager::FeatureState() == Invalid); // the server last said Preview
		CHECK(Manager::IsWaitingForServer());
		// While the manager waits for the server, the countdown shows a minute instead of the time
		// left in a state.
		CHECK(Manager::SecondsRemaining() == 60);
		ValueMap incomplete = state_reply("Active");
		// A reply that lacks one field is rejected as a whole, even though its state and dates
		// would fit.
		incomplete.erase("token");
		receive_state(incomplete);
		CHECK(Manager::FeatureState() == Invalid);
		receive_state(state_reply("Active"));
		CHECK(Manager::FeatureState() == Active);
		CHECK(Manager::SecondsRemaining() == doctest::Approx(48 * HOUR));

		// Names of days are matched with their case, so "friday" does not admit a Friday
		// tournament. The empty entry in "Monday||Friday" does no harm.
		for (const auto& [days, state] :
		     {std::pair{"friday|Saturday", Invalid}, {"Monday||Friday", Active}}) {
			set_days(days);
			// Forgets the dates accepted before, so that the state below comes from the new reply
			// under the new days.
			Manager::clear_dates();
			receive_state(state_reply("Active"));
			CHECK(Manager::FeatureState() == state);
		}
		// The hours lie exactly on the limits, and a state begins on its date. At hour 144 the
		// reply still says "Concluding", but the dates are over, so the state is Invalid.
		for (const auto& [hours, state] : {std::pair{48, Scoring}, {49, Concluding}, {144, Invalid}}) {
			set_clock(at(hours));
			receive_state(state_reply(hours == 48 ? "Scoring" : "Concluding"));
			CHECK(Manager::FeatureState() == state);
		}
	});
}

TEST_CASE("tournament: a festival hides the tournament")
{
	GameFolder().play([] {
		start_with_festivals();
		start_at(ACTIVE);
		unlock();
		Manager::setup();
		wait(65);
		REQUIRE(FestivalManager::IsActive());
		CHECK_FALSE(Manager::IsAvailable());
		// Takes the festival away by raising its level requirement. The state is Active at once,
		// without another reply, so the tournament was followed while it was hidden.
		ABVariables::FESTIVAL_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(99);
		CHECK(Manager::FeatureState() == FeatureState::Active);
	});
}

TEST_CASE("tournament: dates that are missing are requested again after 60, 120 and 180 seconds")
{
	GameFolder().play([] {
		start_at(ACTIVE);
		unlock();
		cut_off_servers();
		// Subscribes after the start of the game, so that only the requests from the set-up below
		// are counted.
		record_calls();
		Manager::setup();
		// The three pauses add up to 360 seconds, and 370 leaves room for the fourth request.
		// Asking every second must not cause requests of its own.
		for (int second = 0; second < 370; ++second) { // The launcher asks this in every second.
			CHECK_FALSE(Manager::is_enroll_available(EARTH));
			wait(1);
		}
		check_gaps(TournamentGetState, {60, 120, 180});
	});
}

TEST_CASE("tournament: dates that have run out are requested again every minute until the server agrees")
{
	play_active([] {
		cut_off_servers();
		record_calls();
		set_clock(at(SCORING));
		CHECK(Manager::SecondsRemaining() == 60); // This call also requests the dates.
		// Long enough for the second and third requests, after 60 and 120 seconds, which both
		// fail.
		wait(130);
		CHECK(Manager::FeatureState() == FeatureState::Invalid);
		restore_servers();
		await_state(FeatureState::Scoring);
		// The fourth request is the one that gets an answer. Unlike the pauses for missing dates,
		// these do not grow.
		check_gaps(TournamentGetState, {60, 60, 60});
	});
}

TEST_CASE("tournament: an enrollment is sent every minute until it is confirmed in the active state")
{
	GameFolder().play([] {
		// Six minutes before the active state begins, so the first confirmation comes during the
		// preview.
		begin_at(-0.1, FeatureState::Preview);
		record_calls();
		refuse_action("tournament/enroll", ServerError::DatabaseError);
		ask_to_enroll();
		// Covers the first attempt and the one after 60 seconds, both refused. The attempt after
		// 120 seconds falls into the next wait and is accepted.
		wait(70);
		restore_servers();
		wait(60);
		check_gaps(TournamentEnroll, {60, 60});
		CHECK_FALSE(Manager::IsEnrolled()); // confirmed, but too early
		// The token stays pending, and that keeps the manager sending the enrollment.
		CHECK(Manager::TournamentPending() == "tournament-2027-03-05");
		const Value data = sent(TournamentEnroll).back().data;
		for (const auto& [key, text] : {std::pair{"country_id", "NA"},
		                                {"tier_type", "Bronze"},
		                                {"sub_tier", "_00"},
		                                {"action", "tournament/enroll"},
		                                {"token", "tournament-2027-03-05"}})
			CHECK(data[key] == Value(text));

		wait(180);
		CHECK(Manager::IsEnrolled());
		CHECK(Manager::TournamentPending().empty());
		s_sent.clear();
		// Longer than the pause between attempts, so an enrollment that was still being repeated
		// would show up here.
		wait(65);
		CHECK(sent(TournamentEnroll).empty());
	});
}

TEST_CASE("tournament: a new best profit is posted once, with a decimal point, and again if the post failed")
{
	play_active([] {
		// German writes a decimal comma. The number sent to the server must still read "2.25", or
		// it could not be parsed there.
		engine::set_player_language("German");
		record_calls();
		refuse_action("tournament/post_profit_per_second", ServerError::DatabaseError);
		adopt(AnimalType::HorseArabian);
		enroll();
		CHECK(sent(TournamentGetLeaderboard).size() == 1);
		CHECK(fetch_leaderboard()->Global->size() == 4); // the player's row has no score yet

		restore_servers();
		// Leaves room for more than the two posts expected: the refused one and its repetition
		// after 125 seconds. A third must not follow, because the best profit has not changed.
		wait(260);
		check_gaps(TournamentPostProfit, {125});
		CHECK(*sent(TournamentPostProfit).back().data.find("profit_per_second") == Value("2.25"));
		CHECK(fetch_leaderboard()->Global->back()->ProfitPerSecond() == 2.25);
	});
}

TEST_CASE("tournament: a best profit that was not posted before the game closed is posted at the next start")
{
	// Both parts use the same folder, so the second start loads what the first one saved.
	GameFolder folder;
	folder.play([] {
		begin_at(ACTIVE, FeatureState::Active);
		enroll();
		refuse_action("tournament/post_profit_per_second", ServerError::DatabaseError);
		adopt(AnimalType::LionZodiac);
		wait(130);
		// The new best is kept in the game even though the server refused it. The second part
		// depends on that.
		REQUIRE(Manager::ProfitPerSecondMax() == ProfitManager::ProfitPerSecond());
	});
	folder.play([] {
		// Uses start_at() instead of begin_at(), because the level, the animals and the enrollment
		// have to come from the save.
		start_at(ACTIVE + 1);
		wait(10);
		CHECK(fetch_leaderboard()->Global->front()->ProfitPerSecond() ==
		      doctest::Approx(Manager::ProfitPerSecondMax()));
	});
}

TEST_CASE("tournament: a player enters with the current profit, not with the best of the last tournament")
{
	play_active([] {
		// Plays the part of a best profit left over from an earlier tournament. Enrolling must
		// replace it with what the player earns now.
		TournamentSave::profit_max(EARTH) = 1e6;
		REQUIRE(Manager::ProfitPerSecondMax() == 1e6);
		enroll();
		CHECK(Manager::ProfitPerSecondMax() < 1e6);
	});
}

TEST_CASE("tournament: the league rises with the best profit, and never falls")
{
	play_active([] {
		// Writes the best profit directly into the save and assigns the league again, without
		// having to earn the profit.
		const auto league_for = [](double profit) {
			TournamentSave::profit_max(EARTH) = profit;
			Manager::assign_league();
			return Manager::ActiveLeagueName();
		};
		CHECK(league_for(0) == "Bronze 1");
		CHECK(league_for(4000) == "Bronze 2");
		CHECK(league_for(16000) == "Silver 1");
		// A profit of 8000 alone would not lift a player to Silver 1, as the league already
		// reached is kept.
		CHECK(league_for(8000) == "Silver 1");
		Manager::DebugTierType = TierType::Gold;
		Manager::DebugSubTier = SubTier::_02;
		// The forced league has no effect until the build is a developer build.
		CHECK(league_for(0) == "Silver 1");
		engine::set_developer_build(true);
		// Sub-tiers are numbered from 0 in identifiers but from 1 in displayed names, so _02 is
		// shown as 3.
		CHECK(league_for(0) == "Gold 3");
		Manager::clear_data(/*is_silent=*/true);
		CHECK(Manager::get_current_league(EARTH)->UniqueID() == "Gold_02");
		CHECK_FALSE(Manager::get_current_league(LineageType::Invalid));
	});
}

TEST_CASE("tournament: malformed rows are dropped, and friends are recognised by the end of their id")
{
	play_active([] {
		using hadrix::QVFacebookManager;
		// Only the first and last rows are sound. The others have an empty name, a profit of zero,
		// a profit that is text, an unknown percentile, or no fields at all. An enormous profit is
		// no reason to drop a row.
		const ValueList rows{row("ada", 900, "TopTen", "zzzz"),
		                     row("", 800, "TopTen", "a"),
		                     row("bob", 0, "TopTen", "b"),
		                     row("cy", "many", "TopTen", "c"),
		                     row("di", 700, "Best", "d"),
		                     Value("text"),
		                     ValueMap(),
		                     row("eve", 1e300, "TopOne", "e")};
		const TournamentContestants kept = Manager::build_contestants(&rows);
		REQUIRE(kept.size() == 2);
		CHECK(kept[0]->DisplayName() == "ada");
		CHECK(kept[1]->Percentile() == Percentile::TopOne);

		enroll();
		// The unknown name "Best" in the second reply leaves the percentile from the first in
		// place.
		for (const auto& [name, bucket] :
		     {std::pair{"TopTen", Percentile::TopTen}, {"Best", Percentile::TopTen}}) {
			receive(&Manager::on_post_profit_result, {{"results", ValueMap{{"percentile", name}}}});
			CHECK(Manager::Percentile() == bucket);
			CHECK(Manager::PreviousPercentile() == Percentile::TopHundred);
		}

		platform::ScriptedFacebookModule::install().add_friends(3);
		QVFacebookManager::login();
		run_until(&QVFacebookManager::FriendsLoaded);
		const TournamentContestants friends = fetch_leaderboard()->Friends.value();
		// Three friends and the player make four rows. The player's own is the last, hence the
		// index 3 below.
		REQUIRE(friends.size() == 4);
		for (const auto& each : friends) CHECK(each->DisplayName() == each->Friend()->FullName);
		CHECK(friends.back()->Friend() == QVFacebookManager::CurrentUser());
		CHECK(Manager::FriendIndex() == 3);
		CHECK(Manager::PreviousFriendIndex() == 3);
	});
}

TEST_CASE("tournament: a server call is valid only with data and without an error")
{
	GameFolder().play([] {
		run_until(&Main::IsGamePlayable);
		record_calls();
		struct Case {
			ValueMap result;
			int32_t code;
			std::string message;
			bool is_valid;
		};
		// A success whose data is not a map is invalid even though its error code is 0, and so is
		// a failure with code 0. A failure that brings no code gets 60100 and "Unknown Error".
		for (const Case& each :
		     {Case{{{"success", true}, {"data", ValueMap()}}, 0, "", true},
		      Case{{{"success", true}, {"data", "text"}}, 0, "", false},
		      Case{{{"success", false}, {"code", 0}}, 0, "", false},
		      Case{{{"success", false}, {"code", 80002}, {"msg", "Lost"}}, 80002, "Lost", false},
		      Case{{{"success", false}}, 60100, "Unknown Error", false}}) {
			RESTfulServerCall call(TournamentGetState);
			call.process_server_response(each.result);
			CHECK(int32_t(call.ResponseErrorCode) == each.code);
			CHECK(call.ResponseErrorMessage == each.message);
			CHECK(RESTfulServerCall::validate_response(&call, {}) == each.is_valid);
			// A required key that is missing from the data makes even the first case invalid.
			CHECK_FALSE(RESTfulServerCall::validate_response(&call, {"token"}));
		}

		// Without an address a call finishes inside send(). The staging switch needs a debug build.
		RESTfulServerCall::URL_STAGING = "";
		RESTfulServerCall::set_IsStaging(true);
		// Outside a developer build the staging switch is ignored, so the address is not the empty
		// one.
		CHECK_FALSE(RESTfulServerCall::get_url().empty());
		engine::set_developer_build(true);
		Manager::request_dates();
		// The call has ended inside send(), and the manager must not be left waiting for a reply
		// that cannot come.
		CHECK_FALSE(Manager::IsWaitingForServer());
		CHECK(s_sent.empty());

		RESTfulServerCall::set_IsStaging(false);
		hadrix::UnitTestManager::set_unit_testing_active(true);
		Manager::request_dates();
		hadrix::UnitTestManager::set_unit_testing_active(false);
		run_for(1);
		CHECK(s_sent.size() == 1);
		CHECK(Manager::IsWaitingForServer());
	});
}

TEST_CASE("tournament: in a debug build, the emulator can replace the server")
{
	GameFolder().play([] {
		using enum Percentile;
		using Emulator = TournamentEmulator;
		start_at(ACTIVE);
		unlock();
		Manager::set_IsEmulating(true);
		// The wish to emulate is remembered but has no effect yet. Turning on the developer build
		// below is enough to activate it.
		CHECK_FALSE(Manager::IsEmulating());
		engine::set_developer_build(true);
		record_calls();
		Emulator::set_DateActive(at(0));
		Manager::setup();
		// Holds directly after set-up, without any wait, because no reply has to arrive first.
		REQUIRE(Manager::FeatureState() == FeatureState::Active);
		ask_to_enroll();
		CHECK(Manager::TournamentID() == "TournamentEmulator");

		CHECK_FALSE(Emulator::build_contestants(nullptr));
		// The sizes add up to 500 rivals. TopOne has six because places 0 to 5 all give at most 5
		// / 500 = 0.01, and TopHundred is left with 49.
		for (const auto& [bucket, size] : {std::pair{TopOne, 6u},
		                                   {TopTwo, 5u},
		                                   {TopThree, 5u},
		                                   {TopTen, 35u},
		                                   {TopTwentyFive, 75u},
		                                   {TopFifty, 125u},
		                                   {TopEighty, 150u},
		                                   {TopNinety, 50u},
		                                   {TopHundred, 49u}})
			CHECK(Emulator::get_global_contestants(nullptr, bucket).size() == size);

		// The player's row is the middle one of five, except at the ends of the percentile.
		const TournamentContestants rivals = Emulator::get_global_contestants(nullptr, TopTen);
		Emulator::PercentileOverride = TopTen;
		Manager::request_current_percentile({});
		// The first profit beats all rivals and the last beats none, so the player's row is at an
		// end. The middle one equals that of rival 17, the centre of the 35, and lands in row 2.
		for (const auto& [profit, own_row] :
		     {std::pair{1e12, 0}, {rivals[17]->ProfitPerSecond(), 2}, {1.0, 4}}) {
			TournamentSave::profit_max(EARTH) = profit;
			const Ptr<TournamentLeaderboard> leaderboard = fetch_leaderboard();
			REQUIRE(leaderboard->Global->size() == 5);
			CHECK(leaderboard->Global->at(size_t(own_row))->UniqueID() ==
			      UserIDs::get_user_id(UserIDType::PlayerID));
			// The neighbours come from the adjoining percentiles: the weakest rival of the better
			// one and the strongest of the worse one.
			CHECK(leaderboard->ContestantAbove == Emulator::get_global_contestants(nullptr, TopThree).back());
			CHECK(leaderboard->ContestantBelow ==
			      Emulator::get_global_contestants(nullptr, TopTwentyFive).front());
		}
		Emulator::PercentileOverride = TopHundred;
		// Going on from the last percentile switches the override off, so the percentile is again
		// worked out from the profit.
		Emulator::cycle_percentile_override();
		CHECK(Emulator::get_percentile(rivals[17]->ProfitPerSecond()) == TopTen);
		CHECK(Emulator::get_percentile(1) == TopHundred);

		return_at(24.1, FeatureState::Concluding);
		CHECK(Manager::claim_reward());
		CHECK_FALSE(Manager::claim_reward());
		wait(11);
		// Neither enrolling, the leaderboards nor the reward may have reached for the server while
		// the emulator was in charge.
		CHECK(s_sent.empty());
	});
}

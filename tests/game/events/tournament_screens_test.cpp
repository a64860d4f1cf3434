/*
 * Plays the tournament's screens, popups and toast through simulated taps, drags and typing, then
 * compares what is shown with what the manager, the save and the statistics hold. The helpers at
 * the top form two paths: from the toast over the launcher to the name popup, and from the
 * announcement to the claim on the leaderboard. The test cases join these paths by moving the
 * clock from one tournament state to the next. Buttons and displays are looked up by the names of
 * their handlers and fields, given as strings, so a renamed member shows up when the tests run and
 * not when they are compiled.
 */
#include "engine/system/preferences.h"
#include "engine/ui/texture.h"
#include "engine/ui/touch/text_input.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/ui_source.h"
#include "game/events/tournament/tournament_save.h"
#include "game/events/tournament/ui/popup_animal_tournament.h"
#include "game/events/tournament/ui/popup_tournament_login.h"
#include "game/events/tournament/ui/popup_tournament_state.h"
#include "game/events/tournament/ui/popup_tournament_user_name.h"
#include "game/events/tournament/ui/screen_tournament_launcher.h"
#include "game/events/tournament/ui/screen_tournament_leaderboard.h"
#include "game/events/tournament/ui/screen_tournament_rewards.h"
#include "game/events/tournament/ui/toast_tournament_timer.h"
#include "game/events/tournament/ui/widget_scrollable_tournament_contestant.h"
#include "game/events/tournament/ui/widget_tournament_reward.h"
#include "game/ui/popups/popup_generic_message.h"
#include "game/ui/popups/popup_no_internet.h"
#include "platform/facebook/scripted_facebook_module.h"
#include "tests/game/events/tournament_fixture.h"
#include "tests/game/shop/offers_fixture.h"
#include "tests/support/touch.h"

#include <algorithm>
#include <cmath>

using namespace tournament;
using Leaderboard = ScreenTournamentLeaderboard;
using Row = WidgetScrollableTournamentContestant;

namespace {

// One call takes away one screen or popup. open_all() relies on this when it unwinds its stack of
// four, and the half second gives the closing time to finish before a test looks at what lies
// below.
void go_back()
{
	Player::tap(engine::Key::Escape);
	run_for(0.5);
}

void tap_toast()
{
	close_popups();
	run_to_habitat();
	wait(46); // the toast's cooldown
	// Popups can open while the cooldown passes, so they are closed a second time before the tap.
	// The wait for the server then keeps a request that is still open from getting in the way of
	// the toast.
	close_popups();
	run_until([] { return !Manager::IsWaitingForServer(); });
	shop::tap_toast<ToastTournamentTimer>();
}

// Looks at the whole hierarchy: an object that is active itself but lies under an inactive parent
// counts as not shown. The field must hold a Ref<SceneObject> that is set, because the result is
// dereferenced at once.
template<class Owner> bool is_shown(Owner* owner, const char* field)
{
	return engine::find_field(*owner, field)
	    .template as<engine::Ref<engine::SceneObject>>()
	    ->active_in_hierarchy();
}

// Inactive children are left out, so an index into the result counts visible pieces. REQUIRE ends
// the test on a null piece before it is dereferenced.
template<class T> std::vector<T*> shown(const engine::Component* piece)
{
	REQUIRE(piece);
	return piece->object().all_in_children<T>(/*with_inactive=*/false);
}

Row* own_row(Leaderboard* screen)
{
	for (Row* const each : shown<Row>(screen))
		if (is_shown(each, "m_sprite_highlight")) return each;
	// FAIL throws and ends the test, so the return after it merely satisfies the compiler.
	FAIL("no row is highlighted");
	return nullptr;
}

void write_name(PopupTournamentUserName* popup, const std::string& name)
{
	engine::UIInput* const input = shown<engine::UIInput>(popup).at(0);
	Player::click(input->object());
	// The length is read once, after the click. A field that the click has already cleared gets no
	// Backspace, and the shrinking text cannot cut the loop short.
	for (size_t left = input->text().size(); left > 0; --left) Player::tap(engine::Key::Backspace);
	Player::type(name);
}

void enter_by_touch()
{
	tap_toast();
	tap(wait_for<ScreenTournamentLauncher>(), "on_enroll_click");
	auto* const popup = wait_for<PopupTournamentUserName>();
	// The typed name goes through the field's filter: capitals become small letters, and the space
	// and the exclamation mark are dropped, so "Mari Gold!" is saved as "marigold".
	write_name(popup, "Mari Gold!");
	tap(popup, "on_confirm_click");
	run_until(&Manager::IsEnrolled, 2);
	CHECK(UserIDs::get_user_id(UserIDType::Username) == "marigold");
	wait(6);
}

void follow_announcement()
{
	// The condition has a side effect: as long as another popup or none is active, each check
	// navigates back one step, until the announcement comes to the front.
	run_until([] {
		if (PopupManager::is_active<PopupTournamentState>()) return true;
		PopupManager::navigate_backwards();
		return false;
	});
	tap(wait_for<PopupTournamentState>(), "on_claim_click");
}

// Claims on the leaderboard that is opening, and checks that the prize is paid once.
void claim_by_touch(double gems_expected)
{
	auto* const screen = wait_for<Leaderboard>();
	const double gems_before = gems();
	const int32_t rewards_before = Statistics::get_num_rewards(RewardSource::Tournament);
	// The position is taken before the first click, so that the second click hits the same spot
	// whatever the first one has done to the button.
	const engine::Vec2 button =
	    Player::place_of(shown<WidgetTournamentReward>(screen).at(0)->get_button("on_claim_click")->object());
	Player::click(button);
	// The second click and the state event arrive while the first claim is still under way.
	// Neither may pay the prize again or close the screen early.
	Player::click(button);
	Manager::on_tournament_state_changed_event();
	run_for(0.1);
	CHECK(ScreenManager::is_active<Leaderboard>());
	run_until([] { return !ScreenManager::is_active<Leaderboard>(); }, 10);
	// The screen is read after it has closed, to make sure that the claim button closed it and not
	// a step back or the connection timeout.
	CHECK(screen->DismissSource() == UISource::WidgetTournamentRewardButtonClaim);
	CHECK(gems() == gems_before + gems_expected);
	// One claim books two rewards in the statistics, so a prize that was paid twice would raise
	// the count by 4.
	CHECK(Statistics::get_num_rewards(RewardSource::Tournament) == rewards_before + 2);
	CHECK_FALSE(Manager::claim_reward());
	run_for(1);
	CHECK_FALSE(PopupManager::is_active<PopupTournamentState>());
}

} // namespace

// All three play() calls use one folder, so the saved game outlives each restart. The first call
// covers the first tournament and enters the second, the next claims the second after a restart,
// and the last goes through the third.
TEST_CASE(
    "tournament: a player enters, rises and claims the prize, in three tournaments with and without restarts")
{
	using enum FeatureState;
	GameFolder folder;
	folder.play([] {
		begin_at(ACTIVE, Active);
		enter_by_touch();
		CHECK(Manager::Percentile() == Percentile::TopHundred);

		adopt(AnimalType::LionZodiac);
		// Leaves time for the higher income to become the best one and for the new percentile to
		// arrive, which moves the player from TopHundred to TopOne.
		wait(130);
		CHECK(Manager::ProfitPerSecondMax() == ProfitManager::ProfitPerSecond());
		CHECK(Manager::Percentile() == Percentile::TopOne);
		tap_toast();
		auto* const screen = wait_for<Leaderboard>();
		CHECK(shows(own_row(screen), "marigold"));
		CHECK(is_shown(own_row(screen), "m_sprite_delta_up"));
		go_back();

		return_at(SCORING, Scoring);
		// During Scoring the result is not final yet, so a claim must be refused although the
		// player is enrolled.
		CHECK_FALSE(Manager::claim_reward());
		close_popups();
		return_at(CONCLUDING, Concluding);
		follow_announcement();
		claim_by_touch(60);

		// The next one, in the same run. The player's income now belongs to a higher league.
		return_at(END - 0.01, Concluding);
		// The clock was set just short of the end, so the change from Concluding to Preview
		// happens while the game is running.
		await_state(Preview);
		return_at(WEEK + ACTIVE, Active);
		CHECK_FALSE(Manager::IsEnrolled());
		enter_by_touch();
		CHECK(Manager::ActiveLeagueName() == "Gold 1");
	});
	folder.play([] {
		start_at(WEEK + CONCLUDING);
		await_state(Concluding);
		REQUIRE(Manager::IsEnrolled());
		// Here the way to the prize is the toast and not the announcement, since tap_toast()
		// closes the popups first.
		tap_toast();
		claim_by_touch(10);
	});
	folder.play([] {
		start_at(2 * WEEK + ACTIVE);
		await_state(Active);
		// The claim in the run before must have released the second tournament, so that the player
		// can enter the third.
		CHECK(Manager::TournamentID().empty());
		enter_by_touch();
		close_popups();
		return_at(2 * WEEK + CONCLUDING, Concluding);
		follow_announcement();
		claim_by_touch(10);
	});
}

TEST_CASE("tournament: every screen and popup opens, refreshes and closes in every state")
{
	GameFolder().play([] {
		// Opens the leaderboard with and without servers, then stacks the launcher, the rewards,
		// the animals and the state popup. The calls of refresh() check that a piece can be
		// rebuilt while it is open.
		const auto open_all = [] {
			close_popups();
			for (const bool has_server : {true, false}) {
				has_server ? restore_servers() : cut_off_servers();
				auto* const leaderboard = open<Leaderboard>();
				leaderboard->refresh();
				// Data needs both a server and an enrolled player. An enrolled player without a
				// connection sees the same display as one who has not entered.
				CHECK(is_shown(leaderboard, "m_display_no_data") == !(has_server && Manager::IsEnrolled()));
				go_back();
			}
			restore_servers();
			open<ScreenTournamentLauncher>()->refresh();
			tap(ScreenManager::get<ScreenTournamentLauncher>(), "on_rewards_click");
			wait_for<ScreenTournamentRewards>()->refresh();
			tap(ScreenManager::get<ScreenTournamentRewards>(), "on_animals_click");
			CHECK(is_shown(wait_for<PopupAnimalTournament>(), "m_display_empty"));
			PopupManager::show<PopupTournamentState>({UISource::DebugMenu});
			wait_for<PopupTournamentState>()->refresh();
			for (int piece = 0; piece < 4; ++piece) go_back();
			CHECK(ScreenManager::is_home_idle());
		};
		start_at(PREVIEW);
		open_all(); // locked
		unlock();
		adopt();
		// The game was started while the feature was still locked, so the manager is set up again
		// after the unlock.
		Manager::setup();
		await_state(FeatureState::Preview);
		open_all();
		return_at(ACTIVE, FeatureState::Active);
		open_all();
		enroll();
		open_all();
		return_at(SCORING, FeatureState::Scoring);
		open_all();
		return_at(CONCLUDING, FeatureState::Concluding);
		open_all();
	});
}

TEST_CASE("tournament: the leaderboard shows the prizes, the friends, and names without interpreting markup")
{
	play_active([] {
		enroll();
		auto* const screen = open<Leaderboard>();
		// Hands a percentile to the manager as if the server had replied, then lists the prizes
		// that are visible, in the order of their widgets.
		const auto prizes_at = [&](const char* bucket) {
			receive(&Manager::on_request_current_percentile_result,
			        {{"results", ValueMap{{"percentile", bucket}}}});
			std::vector<Percentile> buckets;
			for (const auto* const each : shown<WidgetTournamentReward>(screen))
				buckets.push_back(each->TournamentReward()->Percentile());
			return buckets;
		};
		CHECK(prizes_at("TopOne") == std::vector{Percentile::TopOne});
		CHECK(shows(screen, "You are at the top!"));
		// Below the top, the player sees the prize of the current bucket and that of the next
		// better one.
		CHECK(prizes_at("TopTen") == std::vector{Percentile::TopTen, Percentile::TopThree});

		const std::string name = UserIDs::get_user_id(UserIDType::Username);
		const std::string id = UserIDs::get_user_id(UserIDType::PlayerID);
		// The first row has the player's id but another name, the second has the name but another
		// id, and the third has both. The highlight must fall on the third, index 2, so a match of
		// one of the two is not enough.
		const ValueList same{row("[ff0000]red", 9, "TopTen", id), row(name, 8, "TopTen", "none"),
		                     row(name, 7, "TopTen", id)};
		receive(&Manager::on_request_leaderboard_result, {{"global", ValueMap{{"same", same}}}});
		run_for(0.1);
		REQUIRE(shown<Row>(screen).size() == 3);
		CHECK(own_row(screen) == shown<Row>(screen)[2]);
		CHECK(is_shown(own_row(screen), "m_sprite_delta_down"));
		for (const auto* const label : shown<engine::UILabel>(screen))
			if (label->text() == "[ff0000]red") CHECK_FALSE(label->supports_encoding());

		platform::ScriptedFacebookModule::install().add_friends(14);
		hadrix::QVFacebookManager::login();
		run_until(&hadrix::QVFacebookManager::FriendsLoaded);
		go_back();
		close_popups();
		// Opening the leaderboard again brings back the same object, so the pointer taken at the
		// start of the test stays in use.
		open<Leaderboard>();
		CHECK(is_shown(screen, "m_display_global"));
		tap(screen, "on_friends_click", 1);
		const auto best = std::dynamic_pointer_cast<TournamentContestant>(shown<Row>(screen).at(0)->Data());
		CHECK(std::ranges::any_of(shown<engine::UITexture>(shown<Row>(screen)[0]), [&](const auto* picture) {
			return picture->texture_name() == best->Friend()->Picture();
		}));

		// Three drags move the list to its end, and two seconds let it come to rest before
		// positions are measured.
		for (int drag = 0; drag < 3; ++drag) Player::drag({0, -300}, {0, 100});
		run_for(2);
		// The row passes if its centre is less than 20 units from y = -320: -305 is accepted, -340
		// is not.
		const auto is_last_in_view = [](const Row* each) { // the player has the lowest score
			const auto contestant = std::dynamic_pointer_cast<TournamentContestant>(each->Data());
			return contestant->Friend() == hadrix::QVFacebookManager::CurrentUser() &&
			       std::abs(Player::place_of(each->object()).y + 320) < 20;
		};
		CHECK(std::ranges::any_of(shown<Row>(screen), is_last_in_view));

		tap(screen, "on_global_click");
		CHECK(is_shown(screen, "m_display_global"));

		// It reopens on the friends only if nothing but the player's place among them has changed.
		for (const Percentile previous : {Percentile::TopHundred, Percentile::TopTen}) {
			go_back();
			// With the lowest score the player is not at index 2, so the place among the friends
			// has changed in both rounds. The saved percentile then decides which page opens.
			TournamentSave::previous_friend_index = 2;
			TournamentSave::previous_percentile = previous;
			open<Leaderboard>();
			CHECK(is_shown(screen, "m_display_friends") == (previous == Manager::Percentile()));
		}
	});
}

TEST_CASE("tournament: the leaderboard closes after 20 seconds of waiting, and late replies leave it alone")
{
	play_active([] {
		enroll();
		auto* const screen = open<Leaderboard>();
		// This handler does nothing with the reply, so the manager goes on treating the request as
		// open and the screen keeps showing that it is connecting.
		const auto never_counted = [](hadrix::QVServerRelay&) {};
		Manager::send_server_call(RESTfulActionType::TournamentGetState, {}, never_counted);
		run_for(19);
		CHECK(is_shown(screen, "m_display_connecting"));
		// 19 s and 19 + 4 = 23 s lie on either side of the limit of 20 s.
		run_for(4);
		CHECK(screen->DismissSource() == UISource::ScreenTournamentLeaderboardConnecting);

		// The replies come first to a closed screen and then after its object has been destroyed.
		// In both cases the handlers must run without it.
		for (const bool is_destroyed : {false, true}) {
			if (is_destroyed) screen->object().destroy();
			Player::step();
			receive(&Manager::on_request_current_percentile_result,
			        {{"results", ValueMap{{"percentile", "TopTen"}}}});
			receive(&Manager::on_request_leaderboard_result, {});
			CHECK(Manager::PreviousPercentile() ==
			      Percentile::TopHundred); // the player has not seen the new percentile
		}
	});
}

TEST_CASE("tournament: a name that is too short is refused, and the login popup leads to the name")
{
	play_active([] {
		PopupManager::show<PopupTournamentLogin>({UISource::DebugMenu});
		tap(wait_for<PopupTournamentLogin>(), "on_guest_click");
		auto* const popup = wait_for<PopupTournamentUserName>();
		const std::string name = UserIDs::get_user_id(UserIDType::Username);
		CHECK(shows(popup, name));
		// set_text() passes by the filter for typed characters, so the space gets into the field
		// and the check on confirming has to refuse the name.
		shown<engine::UIInput>(popup).at(0)->set_text("a b");
		tap(popup, "on_confirm_click");
		wait_for<PopupGenericMessage>();
		// The first step back closes the message and must leave the rejected text in place. The
		// second leaves the name popup without saving or entering.
		go_back();
		CHECK(shows(popup, "a b"));
		go_back();
		wait(1);
		CHECK(UserIDs::get_user_id(UserIDType::Username) == name);
		CHECK(Manager::TournamentPending().empty());
		CHECK_FALSE(Manager::IsEnrolled());
	});
}

TEST_CASE("tournament: a default name gets a new number, and typing is restricted once its prefix is gone")
{
	GameFolder().play([] {
		// The name has to be in the preferences before the game starts, so that the player is
		// known by it from the beginning.
		engine::Preferences::set_string(UserIDs::USERNAME_KEY, "Player#7");
		start_at(ACTIVE);
		PopupManager::show<PopupTournamentUserName>({UISource::DebugMenu});
		engine::UIInput* const input = shown<engine::UIInput>(wait_for<PopupTournamentUserName>()).at(0);
		const std::string offered = input->text();
		// "Player#" has 7 characters, so 11 means a new number of four. The inner parentheses are
		// needed because doctest cannot take apart an expression with &&.
		CHECK((offered.starts_with("Player#") && offered.size() == 11));
		Player::click(input->object());
		Player::type("X!");
		CHECK(input->text() == offered + "X!");
		// The text now has 11 + 2 = 13 characters, and 7 Backspaces leave "Player". Without the
		// "#" the filter applies: "X" becomes "x" and "!" is dropped, while the capital P that was
		// already there stays.
		for (int count = 0; count < 7; ++count) Player::tap(engine::Key::Backspace);
		Player::type("X!");
		CHECK(input->text() == "Playerx");
	});
}

TEST_CASE(
    "tournament: a click clears the name that a new player was given, and Return confirms the typed one")
{
	play_active([] {
		PopupManager::show<PopupTournamentUserName>({UISource::DebugMenu});
		engine::UIInput* const input = shown<engine::UIInput>(wait_for<PopupTournamentUserName>()).at(0);
		Player::click(input->object());
		Player::type("ada");
		// Escape throws away the typed text and brings back the name that was given.
		Player::tap(engine::Key::Escape);
		CHECK(input->text() == UserIDs::get_user_id(UserIDType::Username));

		Player::click(input->object());
		Player::type("ada");
		// Leaving the field keeps "ada" as the player's own choice. The next click therefore does
		// not clear it, and "m" makes it "adam".
		input->set_selected(false);
		Player::click(input->object()); // A name that fits is kept.
		Player::type("m");
		Player::tap(engine::Key::Return);
		run_until(&Manager::IsEnrolled, 2);
		CHECK(UserIDs::get_user_id(UserIDType::Username) == "adam");
	});
}

TEST_CASE("tournament: the popup announces a promotion once")
{
	play_active([] {
		const char* const welcome = "You are in! Your best income is your score.";
		PopupManager::show<PopupTournamentState>({UISource::DebugMenu});
		CHECK_FALSE(shows(wait_for<PopupTournamentState>(), welcome));
		go_back();

		// The best income is set before the player enrols, because the league and with it the
		// promotion follow from it.
		TournamentSave::profit_max(EARTH) = 4000;
		ask_to_enroll();
		CHECK(is_shown(wait_for<PopupTournamentState>(), "m_display_promotion"));
		CHECK(shows(wait_for<PopupTournamentState>(), welcome));
		go_back();
		// The second showing has the same league but no promotion, as the first one has used up
		// the news.
		PopupManager::show<PopupTournamentState>({UISource::DebugMenu});
		auto* const popup = wait_for<PopupTournamentState>();
		CHECK(shows(popup, "Bronze 2"));
		CHECK_FALSE(is_shown(popup, "m_display_promotion"));
	});
}

TEST_CASE(
    "tournament: the toast announces the preview, needs a connection, and goes if the player did not enter")
{
	GameFolder().play([] {
		begin_at(PREVIEW, FeatureState::Preview);
		tap_toast();
		CHECK(is_shown(wait_for<PopupTournamentState>(), "m_display_preview"));
		tap(PopupManager::get_active(), "on_animals_click");
		wait_for<PopupAnimalTournament>();
		close_popups();

		auto* const toast = HUD::Toaster()->get<ToastTournamentTimer>();
		// The toast must be idle before the connection is cut, so that the click meets a toast
		// that would otherwise respond.
		run_until([] { return HUD::Toaster()->is_idle<ToastTournamentTimer>(); }, 90);
		hadrix::NetworkStateManager::debug_disconnect();
		Player::click(toast->object());
		wait_for<PopupNoInternet>();
		close_popups();

		return_at(CONCLUDING, FeatureState::Concluding);
		go_online();
		wait(13);
		// A player who did not enter has nothing to claim, so in Concluding the toast has no
		// reason to appear and no announcement may be waiting.
		CHECK_FALSE(toast->is_relevant());
		CHECK_FALSE(PopupTournamentState::IsPending());
	});
}

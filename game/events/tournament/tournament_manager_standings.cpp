// The player's score, percentile and leaderboard, and the server calls that exchange them.
#include "game/events/tournament/tournament_manager.h"

#include "engine/values/number_text.h"
#include "engine/values/split.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/collections/dictionary_extensions.h"
#include "framework/social/facebook/qv_facebook_friend.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/animals/animal.h"
#include "game/app/main.h"
#include "game/economy/profit/profit_manager.h"
#include "game/events/tournament/restful_server_call.h"
#include "game/events/tournament/tournament_emulator.h"
#include "game/events/tournament/tournament_leaderboard.h"
#include "game/events/tournament/tournament_save.h"

#include <algorithm>
#include <utility>

namespace game {

using engine::Value;
using engine::ValueList;
using engine::ValueMap;
using hadrix::QVFacebookFriend;
using hadrix::QVFacebookManager;

// Keeps the player's best profit, percentile and place among friends current, through the server
// or the emulator. heartbeat_routine() drives it: a higher profit sets s_is_dirty, and a later
// pass posts it and asks for the percentile, while the leaderboard is refreshed by age. Requests
// leave through send_server_call(), which raises s_server_call_counter, and each result handler
// starts with validate_response(), which lowers it. Parsed results end up in TournamentSave, and
// callbacks run after that.
static constexpr double HEARTBEAT_PASS = 5; // seconds
// The number of trailing characters that get_sub_id() keeps of a friend's id.
static constexpr size_t SUB_ID_LENGTH = 4;

// ---- Server calls

void TournamentManager::send_server_call(RESTfulActionType action, ValueMap data, void (*receiver)(Relay&))
{
	// The receiver brings the counter down again through validate_response(), so a call without
	// one is not sent.
	if (!receiver) return;
	// Before enrolment the active id names the tournament to join; afterwards the two ids are
	// equal.
	data["token"] = IsEnrolled() ? TournamentID() : s_active_tournament_id;
	if (!data.contains("user_id"))
		data["user_id"] = hadrix::UserIDs::get_user_id(hadrix::UserIDType::PlayerID);
	++s_server_call_counter; // first, because the call may finish inside send()
	RESTfulServerCall::send(action, std::move(data), receiver);
}

RESTfulServerCall* TournamentManager::validate_response(Relay& relay)
{
	// Lowered before the reply is checked, so a failed call counts as finished too. The floor
	// keeps an uncounted reply from making it negative.
	s_server_call_counter = std::max(0, s_server_call_counter - 1);
	// A relay of another type becomes null here, and the result is then null whichever way the
	// check goes.
	auto* const call = dynamic_cast<RESTfulServerCall*>(&relay);
	return RESTfulServerCall::validate_response(call, {}) ? call : nullptr;
}

// ---- The best profit

double TournamentManager::ProfitPerSecondStart() { return TournamentSave::profit_start(ActiveLineageType()); }

double TournamentManager::get_profit_per_second_max(LineageType lineage_type)
{
	return lineage_type == LineageType::Invalid ? 0 : TournamentSave::profit_max(lineage_type).get();
}

void TournamentManager::set_ProfitPerSecondMax(double profit_per_second)
{
	// Written as a negation so that NaN is rejected as well. With 120 saved, 90 and 120 change
	// nothing, while 150 is stored and marks the score for posting.
	if (!(profit_per_second > ProfitPerSecondMax())) return;
	TournamentSave::profit_max(ActiveLineageType()) = profit_per_second;
	s_is_dirty = true;
}

void TournamentManager::on_animal_profit_changed_listener(const Ptr<Animal>& animal)
{
	// The animal only decides whether to look; the score is the overall ProfitPerSecond(), not
	// this animal's share.
	if (IsEnrolled() && FeatureState() == FeatureState::Active && animal &&
	    animal->LineageType() == ActiveLineageType())
		set_ProfitPerSecondMax(ProfitManager::ProfitPerSecond());
}

engine::Routine TournamentManager::heartbeat_routine()
{
	while (FeatureState() == FeatureState::Active) {
		co_await engine::after(HEARTBEAT_PASS);
		// Every continue in this loop returns to the wait above, so a skipped pass cannot become a
		// busy loop.
		if (!IsEnrolled() || IsWaitingForServer()) continue;
		if (Main::CurrentTime() - s_time_of_request_leaderboard > LEADERBOARD_DELAY) request_leaderboard({});
		// Also read here, so that a rise without an animal event is counted.
		set_ProfitPerSecondMax(ProfitManager::ProfitPerSecond());
		if (!s_is_dirty) continue;
		s_is_dirty = false; // before the post, whose failure sets it again
		post_profit();
		request_current_percentile({});
		co_await WAIT_FOR_HEARTBEAT;
	}
	// After the active phase, each of these states that holds when its turn comes gets one
	// refresh, after 2 * 5 = 10 seconds.
	for (const game::FeatureState state : {FeatureState::Scoring, FeatureState::Concluding}) {
		if (FeatureState() != state) continue;
		co_await engine::after(2 * HEARTBEAT_PASS);
		request_leaderboard({});
		request_current_percentile({});
	}
}

static ValueMap get_profit_data()
{
	// Sends the best profit, not the current one, for both the post and the percentile request.
	return {{"profit_per_second", engine::number_text(TournamentManager::ProfitPerSecondMax())}};
}

void TournamentManager::post_profit()
{
	if (IsEmulating()) return;
	send_server_call(RESTfulActionType::TournamentPostProfit, get_profit_data(), &on_post_profit_result);
}

void TournamentManager::on_post_profit_result(Relay& relay)
{
	// A good reply also carries a percentile, which is stored at once.
	if (const RESTfulServerCall* const call = validate_response(relay))
		parse_results(*call);
	else
		s_is_dirty = true;
}

// ---- The percentile

Percentile TournamentManager::Percentile() { return TournamentSave::percentile; }
Percentile TournamentManager::PreviousPercentile() { return TournamentSave::previous_percentile; }

void TournamentManager::set_Percentile(game::Percentile percentile)
{
	// Repeating a value must not touch the previous one: after a move from TopFifty to TopTen, a
	// second TopTen still leaves TopFifty as the previous percentile.
	if (percentile == Percentile()) return;
	TournamentSave::previous_percentile = Percentile();
	TournamentSave::percentile = percentile;
}

Percentile TournamentManager::calculate_percentile(float fraction)
{
	using enum game::Percentile;
	// The limits must stay in ascending order, because the first one that is not exceeded wins. A
	// fraction of 0.15 passes 0.1 and stops at 0.25, giving TopTwentyFive; 0.95 passes them all
	// and gives TopHundred.
	static constexpr std::pair<float, game::Percentile> LIMITS[] = {
	    {0.01f, TopOne},        {0.02f, TopTwo},  {0.03f, TopThree}, {0.1f, TopTen},
	    {0.25f, TopTwentyFive}, {0.5f, TopFifty}, {0.8f, TopEighty}, {0.9f, TopNinety}};
	for (const auto& [limit, percentile] : LIMITS)
		if (fraction <= limit) return percentile;
	return TopHundred;
}

void TournamentManager::request_current_percentile(engine::Callback callback)
{
	// Nothing is sent in these cases, so the callback runs before this method returns. A player
	// who is not enrolled keeps the stored percentile.
	if (!IsEnrolled() || IsEmulating()) {
		if (IsEnrolled()) set_Percentile(TournamentEmulator::get_percentile(ProfitPerSecondMax()));
		if (callback) callback();
		return;
	}
	// An empty callback keeps the earlier one, so replies to the heartbeat's own requests still
	// reach the last caller that gave one.
	if (callback) on_request_current_percentile_callback = std::move(callback);
	send_server_call(RESTfulActionType::TournamentGetPercentile, get_profit_data(),
	                 &on_request_current_percentile_result);
}

void TournamentManager::on_request_current_percentile_result(Relay& relay)
{
	const RESTfulServerCall* const call = validate_response(relay);
	if (!call) return;
	parse_results(*call);
	// Called through a copy, so the callback may replace the stored one while it runs.
	if (const engine::Callback callback = on_request_current_percentile_callback) callback();
}

static Percentile read_percentile(const Value& name)
{
	return EnumHelper::parse_enum<Percentile>(name.get_or(std::string()));
}

void TournamentManager::parse_results(const RESTfulServerCall& call)
{
	const game::Percentile percentile = read_percentile(call.get_response("results")["percentile"]);
	// A missing or unknown percentile leaves the last known one in place.
	if (percentile != Percentile::Invalid) set_Percentile(percentile);
}

// ---- The leaderboard

void TournamentManager::request_leaderboard(LeaderboardCallback callback)
{
	// Stamped when asking, not when answered, so a failed call also waits out LEADERBOARD_DELAY
	// before the heartbeat asks again.
	s_time_of_request_leaderboard = Main::CurrentTime();
	if (IsEmulating()) {
		const Ptr<TournamentLeaderboard> leaderboard = TournamentEmulator::get_leaderboard();
		parse_leaderboard(leaderboard);
		if (callback) callback(leaderboard);
		return;
	}
	// Built once and then reused; an empty list is tried again on the next request.
	if (s_friend_ids.empty()) build_friend_ids();
	// Unlike the percentile request, an empty callback here clears the stored one.
	on_request_leaderboard_callback = std::move(callback);
	send_server_call(RESTfulActionType::TournamentGetLeaderboard, {{"friends", s_friend_ids}},
	                 &on_request_leaderboard_result);
}

void TournamentManager::on_request_leaderboard_result(Relay& relay)
{
	const RESTfulServerCall* const call = validate_response(relay);
	if (!call) return;
	const auto leaderboard = std::make_shared<TournamentLeaderboard>();
	const Value& global = call->get_response("global");
	// A missing list is not turned into an empty one, because parse_leaderboard() checks whether
	// Friends is set.
	if (const ValueList* const friends = call->get_response("friends").get_if<ValueList>())
		leaderboard->Friends = build_contestants(friends);
	if (const ValueList* const same = global["same"].get_if<ValueList>())
		leaderboard->Global = build_contestants(same);
	leaderboard->ContestantAbove = build_contestant(global["above"].get_if<ValueMap>());
	leaderboard->ContestantBelow = build_contestant(global["below"].get_if<ValueMap>());

	// Parsed first, so the callback already sees the new friend index.
	parse_leaderboard(leaderboard);
	if (const LeaderboardCallback callback = on_request_leaderboard_callback) callback(leaderboard);
}

Ptr<TournamentContestant> TournamentManager::build_contestant(const ValueMap* data)
{
	using hadrix::DictionaryExtensions;
	const auto text = [&](const char* key) {
		return DictionaryExtensions::string_or_default(data, key, {}, /*show_errors=*/false);
	};
	const std::string name = text("display_name");
	const std::string sub_id = text("user_sub_id");
	const game::Percentile percentile = read_percentile(text("percentile"));
	const double profit =
	    DictionaryExtensions::double_or_default(data, "profit_per_second", 0, /*show_errors=*/false);
	// An entry without a known percentile, a name or a profit is dropped as incomplete.
	if (percentile == Percentile::Invalid || name.empty() || profit == 0) return nullptr;

	// A known friend replaces the name from the server, and lets parse_leaderboard() recognise the
	// player by full id.
	if (Ptr<QVFacebookFriend> social_friend = find_friend(sub_id))
		return std::make_shared<TournamentContestant>(std::move(social_friend), profit, percentile);
	return std::make_shared<TournamentContestant>(sub_id, name, profit, percentile);
}

TournamentContestants TournamentManager::build_contestants(const ValueList* list)
{
	TournamentContestants contestants;
	if (!list) return contestants;
	// Rejected entries are left out, so the list holds no nulls and positions count only usable
	// contestants.
	for (const Value& entry : *list)
		if (Ptr<TournamentContestant> contestant = build_contestant(entry.get_if<ValueMap>()))
			contestants.push_back(std::move(contestant));
	return contestants;
}

// ---- Friends

int32_t TournamentManager::FriendIndex() { return TournamentSave::friend_index; }
int32_t TournamentManager::PreviousFriendIndex() { return TournamentSave::previous_friend_index; }

void TournamentManager::cache_previous_values()
{
	// Makes the previous values equal to the current ones, so later differences are measured from
	// this moment.
	TournamentSave::previous_friend_index = FriendIndex();
	TournamentSave::previous_percentile = Percentile();
}

void TournamentManager::parse_leaderboard(const Ptr<TournamentLeaderboard>& leaderboard)
{
	const Ptr<QVFacebookFriend> player = QVFacebookManager::CurrentUser();
	if (!leaderboard || !player || !leaderboard->Friends) return;
	const TournamentContestants& friends = *leaderboard->Friends;
	const auto own = std::ranges::find_if(friends, [&](const Ptr<TournamentContestant>& each) {
		return each->Friend() && each->Friend()->Id == player->Id;
	});
	// The index counts from 0, so third place is stored as 2. If the player is not in the list,
	// the last index stays.
	if (own != friends.end()) TournamentSave::friend_index = int32_t(own - friends.begin());
	// The default marks a tournament with no earlier place, as enroll() leaves it. Copying the
	// current index makes the first leaderboard show no movement.
	if (PreviousFriendIndex() == DEFAULT_FRIEND_INDEX) TournamentSave::previous_friend_index = FriendIndex();
}

std::string TournamentManager::get_sub_id(const Ptr<QVFacebookFriend>& social_friend)
{
	const std::string id = social_friend ? social_friend->Id : "";
	// Keeps the last four characters: "12345678" gives "5678". Taking the smaller length stops the
	// unsigned subtraction from wrapping, so "42" stays whole.
	return id.substr(id.size() - std::min(id.size(), SUB_ID_LENGTH));
}

Ptr<QVFacebookFriend> TournamentManager::find_friend(const std::string& sub_id)
{
	const auto matches = [&](const Ptr<QVFacebookFriend>& each) {
		return each && each->Id.ends_with(sub_id);
	};
	// The player is not expected among the friends, so is tried separately and first.
	if (matches(QVFacebookManager::CurrentUser())) return QVFacebookManager::CurrentUser();
	for (const Ptr<QVFacebookFriend>& each : QVFacebookManager::Friends())
		if (matches(each)) return each;
	return nullptr;
}

void TournamentManager::build_friend_ids()
{
	std::vector<std::string> ids = QVFacebookManager::FriendIds();
	// The player's own id goes along so that the friends' leaderboard can include the player,
	// whose place is needed for the friend index.
	if (const Ptr<QVFacebookFriend> player = QVFacebookManager::CurrentUser()) ids.push_back(player->Id);
	s_friend_ids = engine::join(ids, ",");
}

} // namespace game

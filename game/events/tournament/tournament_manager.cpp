// The set-up, the dates and the state of the tournament.
#include "game/events/tournament/tournament_manager.h"

#include "engine/values/split.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/animals/animal.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/tournament/restful_server_call.h"
#include "game/events/tournament/tournament_emulator.h"
#include "game/events/tournament/tournament_save.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/util/time_helper.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace game {

using engine::Date;
using hadrix::ABVariables;

// Reaching either amount is enough: 500,000 acquired with a balance of 100,000 is blacklisted.
static constexpr double BLACKLIST_PREMIUM_ACQUIRED = 1'000'000;
static constexpr double BLACKLIST_PREMIUM_BALANCE = 100'000;
// The index must match day_of_week(), where Sunday is 0, because s_days is filled by this index
// and read by that number.
static constexpr std::string_view DAY_NAMES[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                 "Thursday", "Friday", "Saturday"};

TournamentManager::Dates TournamentManager::s_dates;

// ---- Set-up

void TournamentManager::on_wake()
{
	ManagerSingleton::on_wake();
	// Static values outlive the manager object, so an override from an earlier wake is dropped
	// here.
	TournamentEmulator::PercentileOverride = Percentile::Invalid;
	RESTfulServerCall::URL_DEVELOPMENT = m_url_development;
	RESTfulServerCall::URL_STAGING = m_url_staging;
	RESTfulServerCall::URL_RELEASE = m_url_release;
}

void TournamentManager::setup()
{
	AssetBundleManager::s_users[AssetBundleManager::Tournaments] = {&IsWaitingForAssetBundle,
	                                                                &check_asset_bundles};
	// Listeners and coroutines of an earlier setup are stopped first, so that they do not act on
	// the state being reset below.
	remove_listeners();
	stop_all_coroutines();
	check_asset_bundles();
	clear_dates();
	s_out_of_sync_multiplier = 1;
	s_feature_state = FeatureState::Invalid;
	// The lineage stays Invalid until setup_routine() has usable dates and a definition. If the
	// routine gives up early, there is no active lineage.
	if (ActiveLineageType() != LineageType::Invalid) TournamentSave::lineage_type = LineageType::Invalid;
	if (!IsBlacklisted() && IsUnlocked()) start_coroutine(setup_routine(), s_coroutine_setup);
}

engine::Routine TournamentManager::setup_routine()
{
	// With emulation on, the dates are set before this returns and no call is counted. Otherwise
	// the loop below checks once a second until the calls in flight are done.
	request_dates();
	while (s_server_call_counter > 0) co_await engine::after(1);
	if (s_dates.active == TimeHelper::DEFAULT_DATE ||
	    !TimeHelper::is_consecutive(s_dates.preview, s_dates.active, s_dates.concluding, s_dates.end))
		co_return;

	const LineageType lineage =
	    ActiveLineageType() == LineageType::Invalid ? find_available_lineage() : ActiveLineageType();
	const Ptr<TournamentDefinition> definition = get_definition(lineage);
	if (!definition) co_return;
	// An older cached date means that the save belongs to an earlier tournament. If day 1 is
	// cached and the new one starts on day 8, the save is cleared and day 8 stored; a later setup
	// for the same tournament finds equal dates and keeps the enrollment.
	if (get_date_cached(lineage) < s_dates.active) {
		clear_data(/*is_silent=*/false);
		TournamentSave::date_cached(lineage) = s_dates.active;
	}

	// This has to follow clear_data(), which resets the lineage, and come before
	// ProfitPerSecondMax(), which reads the profit of the active lineage.
	TournamentSave::lineage_type = lineage;
	// The flag is not saved, so the last run may have ended with a best profit that was never posted.
	s_is_dirty = IsEnrolled() && ProfitPerSecondMax() > 0;
	// The definition must be in place before update_state(), because get_local_state() gives
	// Invalid without one.
	assign_definition(definition);
	add_listeners();
	update_state();
	request_current_percentile({});
	rebuild_emulated_contestants();
	on_tournament_assign_league_event();
}

void TournamentManager::add_listeners()
{
	remove_listeners();
	listen<&on_animal_profit_changed_listener>(Animal::on_animal_profit_changed_event);
	listen<&on_bundle_load_succeeded_listener>(hadrix::DownloadManager::on_bundle_load_succeeded_event);
	listen<&on_friends_loaded_listener>(hadrix::QVFacebookManager::on_friends_loaded_event);
	listen<&on_main_unpause_listener>(Main::on_main_unpause_event);
	listen<&on_popup_dismiss_listener>(PopupBase::on_popup_dismiss_event);
}

void TournamentManager::check_asset_bundles()
{
	s_is_asset_bundle_on_disk = AssetBundleManager::is_available_on_disk(AssetBundleType::Festivals_00);
}

void TournamentManager::clear_dates()
{
	s_days.reset();
	// Names must match exactly. "Friday|Saturday" sets bits 5 and 6, and an unknown name sets
	// nothing. With no bit set, get_local_state() gives Invalid whatever the dates.
	for (const std::string& day : engine::split(ABVariables::TOURNAMENT_DAYS.Value(), "|"))
		for (size_t i = 0; i < s_days.size(); ++i)
			if (day == DAY_NAMES[i]) s_days.set(i);
	s_dates = {};
	s_time_of_request_dates = 0;
}

void TournamentManager::clear_data(bool is_silent)
{
	s_definition = nullptr;
	// The announced state is reset too, so the next update_state() compares against Invalid.
	s_feature_state = s_feature_state_previous = s_feature_state_server = FeatureState::Invalid;
	s_out_of_sync_multiplier = 1;
	TournamentSave::lineage_type = LineageType::Invalid;
	set_Percentile(Percentile::Invalid);
	TournamentSave::is_reward_claimed = false;
	TournamentSave::previous_friend_index = DEFAULT_FRIEND_INDEX;
	TournamentSave::previous_percentile = Percentile::TopHundred;
	TournamentSave::id = "";
	TournamentSave::pending = "";
	if (!is_silent) on_tournament_state_changed_event();
}

// ---- State

FeatureState TournamentManager::FeatureState()
{
	if (s_feature_state == FeatureState::Invalid || !s_is_asset_bundle_on_disk || !IsUnlocked() ||
	    FestivalManager::FeatureState() != FeatureState::Invalid)
		return FeatureState::Invalid;
	// If the clock already gives Scoring while the server still says Active, the result is Invalid
	// until the two agree. Emulation needs no such agreement.
	return IsEmulating() || s_feature_state == s_feature_state_server ? s_feature_state
	                                                                  : FeatureState::Invalid;
}

bool TournamentManager::IsUnlocked()
{
	// Enrollment comes first, so a player who has entered keeps access even if the day list
	// becomes empty.
	if (IsEnrolled()) return true;
	return !ABVariables::TOURNAMENT_DAYS.Value().empty() &&
	       PlayerManager::Level() >= PLAYER_LEVEL_REQUIREMENT && Main::Session() >= SESSION_REQUIREMENT &&
	       Statistics::get_num_rewards(RewardSource::Tournament) > 0;
}

bool TournamentManager::IsBlacklisted()
{
	return Main::IsTimeCheater() ||
	       Statistics::get_num_acquired(CurrencyType::Premium) >= BLACKLIST_PREMIUM_ACQUIRED ||
	       CurrencyManager::get_amount(CurrencyType::Premium) >= BLACKLIST_PREMIUM_BALANCE;
}

bool TournamentManager::IsWaitingForAssetBundle()
{
	// This reads s_feature_state because FeatureState() is itself Invalid while the bundle is
	// missing, which would make the answer always false.
	return !s_is_asset_bundle_on_disk && ActiveLineageType() != LineageType::Invalid &&
	       s_feature_state != FeatureState::Invalid;
}

LineageType TournamentManager::ActiveLineageType() { return TournamentSave::lineage_type; }

FeatureState TournamentManager::get_local_state()
{
	const Date now = Main::Date();
	// The weekday tested is that of the start, not of today, so a tournament that starts on an
	// allowed Friday goes on through the days after it.
	if (!s_definition || !s_days[size_t(s_dates.active.day_of_week())] || now < s_dates.preview)
		return FeatureState::Invalid;
	// Each state includes its own start and excludes the next one: at exactly s_dates.scoring the
	// state is Scoring. The chain relies on the dates being in ascending order.
	if (now < s_dates.active) return FeatureState::Preview;
	if (now < s_dates.scoring) return FeatureState::Active;
	if (now < s_dates.concluding) return FeatureState::Scoring;
	return now < s_dates.end ? FeatureState::Concluding : FeatureState::Invalid;
}

void TournamentManager::update_state()
{
	// FeatureState() depends on this flag, so it is refreshed before the state is compared below.
	check_asset_bundles();
	send_enrollment();
	s_feature_state = get_local_state();
	// Copying the state makes the comparisons with the server in SecondsRemaining() hold during
	// emulation.
	if (IsEmulating()) s_feature_state_server = s_feature_state;
	// New dates are requested when the present state is due to end, or after 60 seconds while the
	// clock and the server disagree.
	if (s_feature_state != FeatureState::Invalid)
		wait_to_call(&on_wait_to_request_dates, s_wait_to_request_dates, SecondsRemaining());

	if (FeatureState() == s_feature_state_previous) return;
	// The new state is stored before the event goes out, so a listener that calls update_state()
	// does not announce the same change again.
	s_feature_state_previous = FeatureState();
	start_coroutine(heartbeat_routine(), s_coroutine_heartbeat);
	on_tournament_state_changed_event();
}

// ---- Time

double TournamentManager::SecondsRemaining()
{
	if (s_feature_state != s_feature_state_server) return OUT_OF_SYNC_SECONDS;
	const game::FeatureState state = FeatureState();
	// Here the clock and the server agree, but there is no state to count down: no tournament is
	// running, or it is hidden by the lock, a festival or missing content.
	if (state == FeatureState::Invalid) return TimeHelper::SECONDS_IN_DAYS_07;
	const Date date = state == FeatureState::Preview   ? s_dates.active
	                  : state == FeatureState::Active  ? s_dates.scoring
	                  : state == FeatureState::Scoring ? s_dates.concluding
	                                                   : s_dates.end;
	// The state should have ended by now, so the dates or the state are stale. Calling this getter
	// can therefore lead to a request.
	if (date <= Main::Date()) {
		process_out_of_sync();
		return OUT_OF_SYNC_SECONDS;
	}
	// A date in the future ends the back-off, so the next stale spell starts again at 60 seconds.
	s_out_of_sync_multiplier = 1;
	return (date - Main::Date()).total_seconds();
}

bool TournamentManager::IsWaitingForServer()
{
	if (IsEmulating()) return false;
	if (s_server_call_counter > 0) return true;
	if (s_feature_state == FeatureState::Invalid || s_feature_state_server == FeatureState::Invalid)
		return false;
	// The exact comparison works because SecondsRemaining() returns the constant itself when out
	// of sync.
	return s_feature_state != s_feature_state_server || SecondsRemaining() == OUT_OF_SYNC_SECONDS;
}

double TournamentManager::get_seconds_until_state(game::FeatureState state)
{
	const Date date = state == FeatureState::Preview      ? s_dates.preview
	                  : state == FeatureState::Active     ? s_dates.active
	                  : state == FeatureState::Scoring    ? s_dates.scoring
	                  : state == FeatureState::Concluding ? s_dates.concluding
	                  : state == FeatureState::Invalid    ? s_dates.end
	                                                      : TimeHelper::DEFAULT_DATE;
	return std::abs((date - Main::Date()).total_seconds());
}

// While the dates stay stale, the requests follow each other after 60, 120, 180, ... seconds.
void TournamentManager::process_out_of_sync()
{
	const double seconds_since_request = Main::CurrentTime() - s_time_of_request_dates;
	// With a multiplier of 1 this waits until 60 seconds after the last request, then with 2 until
	// 120 after the next. A call still in flight holds back another.
	if (s_server_call_counter > 0 || seconds_since_request < s_out_of_sync_multiplier * OUT_OF_SYNC_SECONDS)
		return;
	s_out_of_sync_multiplier += 1;
	wait_to_call(&on_wait_to_request_dates, s_wait_to_request_dates);
}

void TournamentManager::request_dates()
{
	if (IsEmulating()) {
		set_emulator_dates();
		update_state();
		return;
	}
	// The time is taken when the request is sent, so a failed call also counts towards the
	// back-off.
	s_time_of_request_dates = Main::CurrentTime();
	send_server_call(RESTfulActionType::TournamentGetState, {}, &on_get_tournament_state_result);
}

void TournamentManager::on_get_tournament_state_result(Relay& relay)
{
	if (const RESTfulServerCall* const call = validate_response(relay)) {
		const engine::Value& tournament = call->get_response("tournament");
		const auto text = [&](const char* key) { return tournament[key].get_if<std::string>(); };
		const auto date = [&](const char* key) { return TimeHelper::get_date(*text(key)); };
		const auto keys = {"date_preview", "date_active", "date_scoring", "date_concluding",
		                   "date_end",     "state",       "token"};
		// All seven fields are checked before any is dereferenced. A reply that lacks one, or
		// holds something other than text there, changes neither the dates nor the server's state.
		if (!std::ranges::all_of(keys, text)) return;

		s_active_tournament_id = *text("token");
		// The values fill Dates by position and share one type, so a swapped pair would still
		// compile.
		s_dates = {date("date_preview"), date("date_active"), date("date_scoring"), date("date_concluding"),
		           date("date_end")};
		s_feature_state_server = EnumHelper::parse_enum<game::FeatureState>(*text("state"));
	}
	// This also runs after a failed call, with the dates and the server state already held.
	update_state();
}

// ---- Emulation

bool TournamentManager::IsEmulating()
{
	// The saved flag alone does nothing: outside debug builds the server stays in use.
	return hadrix::DebugManager::IsDebugBuild() && TournamentSave::is_emulating;
}

void TournamentManager::set_IsEmulating(bool is_emulating) { TournamentSave::is_emulating = is_emulating; }

void TournamentManager::set_emulator_dates()
{
	s_active_tournament_id = TournamentEmulator::TOURNAMENT_ID;
	// The other dates follow from this single reading. A start on day 10 gives preview on day 9,
	// scoring on day 11, concluding one minute later and the end three days after that. The
	// start's weekday must still be in s_days, as get_local_state() checks it during emulation
	// too.
	s_dates.active = TournamentEmulator::DateActive();
	s_dates.preview = s_dates.active.add_days(-1);
	s_dates.scoring = s_dates.active.add_days(1);
	s_dates.concluding = s_dates.scoring.add_seconds(TimeHelper::SECONDS_IN_MINUTES_01);
	s_dates.end = s_dates.concluding.add_days(3);
}

void TournamentManager::rebuild_emulated_contestants()
{
	if (IsEmulating()) TournamentEmulator::build_contestants(s_active_league);
}

} // namespace game

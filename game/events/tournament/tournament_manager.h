// Runs the tournaments: contests of a few days, held by the server, for the highest profit per second.
#pragma once

#include "engine/core/event.h"
#include "engine/values/date.h"
#include "engine/values/value.h"
#include "game/base/manager_singleton.h"
#include "game/enums/feature_state.h"
#include "game/enums/lineage_type.h"
#include "game/enums/percentile.h"
#include "game/enums/restful_action_type.h"
#include "game/events/tournament/tournament_definition.h"
#include "game/util/ptr.h"

#include <bitset>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {
class QVFacebookFriend;
class QVServerRelay;
} // namespace hadrix

namespace game {

class Animal;
class CurrencyDelta;
class PopupBase;
class RESTfulServerCall;
class TournamentContestant;
struct TournamentLeaderboard;

// The server announces a tournament with five dates, which lead through Preview, Active, Scoring and
// Concluding. While it is Active the player may enroll in a league, and the best profit is posted. While it
// is Concluding the player claims the league's prize for the percentile bucket that the server reports.
class TournamentManager : public ManagerSingleton<TournamentManager> {
	COMPONENT(TournamentManager, ManagerSingleton<TournamentManager>)
	FIELDS(m_tournament_definitions, m_url_development, m_url_staging, m_url_release)

	using LeaderboardCallback = std::function<void(const Ptr<TournamentLeaderboard>&)>;
	using Relay = hadrix::QVServerRelay;

	static constexpr int32_t PLAYER_LEVEL_REQUIREMENT = 16;
	static constexpr int32_t SESSION_REQUIREMENT = 2;
	static constexpr double LEADERBOARD_DELAY = 600;  // least seconds between the heartbeat's requests
	static constexpr double OUT_OF_SYNC_SECONDS = 60; // step of the back-off while the dates are stale
	static constexpr double HEARTBEAT_DELAY = 120;    // seconds of rest after each post
	static constexpr engine::Wait WAIT_FOR_HEARTBEAT{engine::Wait::Update, HEARTBEAT_DELAY};
	static constexpr int32_t DEFAULT_FRIEND_INDEX = 10000; // no position among the friends yet

	static inline engine::Event<> on_tournament_assign_league_event;
	static inline engine::Event<> on_tournament_enroll_event;
	static inline engine::Event<> on_tournament_state_changed_event;

	static void setup();
	static void refresh() { check_asset_bundles(); }
	static void check_asset_bundles();
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }

	// ---- State. It is Invalid while locked, during a festival, while content is missing, and while the
	// server reports another state than the game clock gives.
	static game::FeatureState FeatureState();
	static bool IsAvailable() { return FeatureState() != game::FeatureState::Invalid; }
	static bool IsUnlocked();
	static bool IsBlacklisted();
	static bool IsEnrolled();
	static bool IsAssetBundleOnDisk() { return s_is_asset_bundle_on_disk; }
	static bool IsWaitingForAssetBundle();
	static void update_state();
	static void clear_data(bool is_silent); // forgets the enrollment, but keeps the league
	static void clear_dates();

	// ---- Time. The first two request new dates when they find the present ones stale.
	static double SecondsRemaining(); // until the next state; 60 while out of sync, a week while Invalid
	static bool IsWaitingForServer();
	// The distance to the start of a state, also once it has passed. Invalid stands for the end.
	static double get_seconds_until_state(game::FeatureState state);
	static void request_dates();
	static void process_out_of_sync();

	// ---- Saved values. The league, the cached date and the profits are those of ActiveLineageType().
	static std::string TournamentID();      // the tournament that the player last enrolled in
	static std::string TournamentPending(); // the tournament whose enrollment awaits the server's reply
	static LineageType ActiveLineageType();
	static game::Percentile Percentile();
	static game::Percentile PreviousPercentile();
	static int32_t FriendIndex();
	static int32_t PreviousFriendIndex();
	static void cache_previous_values(); // call once the player has seen the standings
	static bool IsRewardClaimed();
	static TierType CurrentTierType();
	static SubTier CurrentSubTier();
	static engine::Date DateCached() { return get_date_cached(ActiveLineageType()); }
	static double ProfitPerSecondMax() { return get_profit_per_second_max(ActiveLineageType()); }
	static double ProfitPerSecondStart();
	static engine::Date get_date_cached(LineageType lineage_type); // the active date that the save belongs to
	static double get_profit_per_second_max(LineageType lineage_type);

	// ---- Enrollment
	static bool is_enroll_available(LineageType lineage_type); // Invalid asks for any; may request dates
	static void on_player_complete_listener(bool is_reset, const CurrencyDelta& delta); // asks to enroll
	static void send_enrollment();
	static void enroll(const std::string& tournament_id);

	// ---- Leagues. A player's league only ever rises.
	static const Ptr<TournamentLeauge>& ActiveLeague() { return s_active_league; } // may be null
	static std::string ActiveLeagueName(); // with its sub-tier; empty without a league
	static LineageType find_available_lineage();
	static bool is_lineage_available(LineageType lineage_type) { return lineage_type == LineageType::Earth; }
	static Ptr<TournamentDefinition> get_definition(LineageType lineage_type);
	static Ptr<TournamentLeauge> get_current_league(LineageType lineage_type);
	static void assign_definition(Ptr<TournamentDefinition> definition); // null picks the lineage's own
	static void assign_league();

	// ---- Rewards. Lookups return null or an empty list if there is none.
	static Ptr<TournamentReward> get_unclaimed_reward();
	static bool claim_reward(); // grants it; returns false if there is none
	static Ptr<TournamentReward> get_reward(game::Percentile percentile);
	static Ptr<TournamentReward> get_reward(const Ptr<TournamentLeauge>& league, game::Percentile percentile);
	static Ptr<TournamentReward> get_reward(LineageType lineage_type, const Ptr<TournamentLeauge>& league,
	                                        game::Percentile percentile);
	static const TournamentRewards& get_rewards(const Ptr<TournamentLeauge>& league);
	static Ptr<AnimalDefinition> get_random_animal_definition(game::Percentile) { return nullptr; }

	// ---- Standings. The manager keeps the last callback of each kind and calls it for later replies too, so
	// a callback must check that its object still exists. A failed request calls nothing.
	static void request_leaderboard(LeaderboardCallback callback); // an empty callback replaces the kept one
	static void request_current_percentile(engine::Callback callback); // an empty callback does not
	static void post_profit();
	static game::Percentile calculate_percentile(float fraction); // 0 is the best rank, 1 the worst
	static Ptr<TournamentContestant> build_contestant(const engine::ValueMap* data); // null if malformed
	static std::vector<Ptr<TournamentContestant>> build_contestants(const engine::ValueList* list);
	static void parse_leaderboard(const Ptr<TournamentLeaderboard>& leaderboard); // updates FriendIndex()
	static Ptr<hadrix::QVFacebookFriend> find_friend(const std::string& sub_id);  // may return the player
	static std::string get_sub_id(const Ptr<hadrix::QVFacebookFriend>& social_friend);
	static void build_friend_ids();

	// ---- Server calls. Each receiver begins with validate_response(), which counts the call as finished.
	static void send_server_call(RESTfulActionType action, engine::ValueMap data, void (*receiver)(Relay&));
	static RESTfulServerCall* validate_response(Relay& relay); // null if the call failed
	static void parse_results(const RESTfulServerCall& call);
	static void on_get_tournament_state_result(Relay& relay);
	static void on_enroll_result(Relay& relay);
	static void on_post_profit_result(Relay& relay);
	static void on_request_current_percentile_result(Relay& relay);
	static void on_request_leaderboard_result(Relay& relay);

	// ---- These have an effect only in debug builds.
	static bool IsEmulating(); // TournamentEmulator replaces the server
	static void set_IsEmulating(bool is_emulating);
	static inline TierType DebugTierType = TierType::Invalid; // with DebugSubTier, the league to assign
	static inline SubTier DebugSubTier = SubTier::Invalid;

protected:
	void on_wake() override;

private:
	struct Dates {
		engine::Date preview;
		engine::Date active;
		engine::Date scoring;
		engine::Date concluding;
		engine::Date end;
	};

	static engine::Routine setup_routine();
	static engine::Routine heartbeat_routine();
	static game::FeatureState get_local_state();
	static void set_emulator_dates();
	static void rebuild_emulated_contestants();
	static void set_Percentile(game::Percentile percentile);
	static void set_ProfitPerSecondMax(double profit_per_second); // ignores all but a new best

	static void on_animal_profit_changed_listener(const Ptr<Animal>& animal);
	static void on_bundle_load_succeeded_listener() { update_state(); }
	static void on_friends_loaded_listener() { build_friend_ids(); }
	static void on_main_unpause_listener() { update_state(); }
	static void on_popup_dismiss_listener(PopupBase* popup);
	static void on_wait_to_request_dates() { request_dates(); }
	static void on_wait_to_send_enrollment() { send_enrollment(); }

	static inline game::FeatureState s_feature_state = game::FeatureState::Invalid; // by the game clock
	static inline game::FeatureState s_feature_state_server = game::FeatureState::Invalid;
	static inline game::FeatureState s_feature_state_previous = game::FeatureState::Invalid; // last announced
	static Dates s_dates;
	static inline std::bitset<7> s_days;              // the days on which a tournament may start; Sunday is 0
	static inline std::string s_active_tournament_id; // the server's current tournament
	static inline bool s_is_asset_bundle_on_disk = false;

	static inline Ptr<TournamentDefinition> s_definition;
	static inline Ptr<TournamentLeauge> s_active_league;

	static inline double s_out_of_sync_multiplier = 0;
	static inline double s_time_of_request_dates = 0; // seconds of the game clock
	static inline double s_time_of_request_leaderboard = 0;
	static inline int32_t s_server_call_counter = 0; // calls in flight
	static inline bool s_is_dirty = false;           // the best profit has yet to be posted
	static inline std::string s_friend_ids;          // comma-separated
	static inline LeaderboardCallback on_request_leaderboard_callback;
	static inline engine::Callback on_request_current_percentile_callback;

	static inline engine::RoutineSlot s_coroutine_setup;
	static inline engine::RoutineSlot s_coroutine_heartbeat;
	static inline engine::RoutineSlot s_wait_to_request_dates;
	static inline engine::RoutineSlot s_wait_to_send_enrollment;

	std::vector<Ptr<TournamentDefinition>> m_tournament_definitions;
	std::string m_url_development; // the server's base URLs
	std::string m_url_staging;
	std::string m_url_release;
};

} // namespace game

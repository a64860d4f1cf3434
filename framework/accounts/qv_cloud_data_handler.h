// Loads and posts per-user data on the publisher's social API.
#pragma once

#include "engine/core/event.h"
#include "engine/core/routine.h"
#include "engine/values/enum.h"
#include "engine/values/value.h"

#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace hadrix {

class GetData;
class PostUserData;
class QVServerRelay;

// One load runs at a time. Posts are sent one after the other and wait in a queue while the device is
// offline. Outcomes are reported only through the events, possibly before the call returns.
class QVCloudDataHandler {
public:
	// Requests and replies carry the names.
	CLASS_ENUM(UserDataTypes, TotalLevelsComplete, LevelHighScores, LastPlayedTime, TotalAppRequestsSent,
	           RecentAppRequestsSent, TotalAppRequestsAccepted, RecentAppRequestsAccepted, FriendsInvited)

	static constexpr const char* USER_DATA_KEY = "UserData";
	static constexpr float RETRY_DELAY_SECONDS = 5;
	static constexpr int32_t MAX_LOAD_RETRIES = 3;

	static void initialize(const std::string& advertiser_id);

	// ---- Loading. Every load asks for the requested types.
	static void add_requested_user_data_types(std::span<const UserDataTypes> data_types);
	static void remove_requested_user_data_types(std::span<const UserDataTypes> data_types);
	static void load_data(const std::string& main_user_id,
	                      const std::optional<engine::ValueMap>& secondary_user_ids,
	                      const std::optional<std::vector<std::string>>& friend_ids);
	static bool DataLoaded() { return s_is_data_loaded; } // from a successful load until the next one starts
	static const engine::ValueMap* get_all_data();        // null unless DataLoaded()
	static const engine::ValueMap* get_user_data();       // user id -> type name -> value; may be null

	// ---- Posting. A post is sent at most 1 + its MaxRetries times.
	static void post_user_data(std::shared_ptr<PostUserData> post_form);
	static bool IsPostProcessBusy() { return s_post_process_busy || !s_data_post_queue.empty(); }
	static void clear_user_data(const std::vector<std::string>& /*user_ids*/) {} // clients may not clear data

	// ---- Random data for tests, in the shape of a load's result
	static void load_fake_data(int32_t num_users, int32_t max_num_levels, int32_t max_friends,
	                           int32_t max_app_request_num);
	static engine::ValueMap generate_test_data(int32_t num_users, int32_t max_num_levels, int32_t max_friends,
	                                           int32_t max_app_request_num);

	// An event that also calls a new listener at once if the data is already loaded.
	class DataLoadedEvent : private engine::Event<> {
	public:
		template<auto Method> void add(engine::OwnerOf<Method> object)
		{
			Event::add<Method>(object);
			if (DataLoaded()) (object->*Method)();
		}
		template<auto Function> void add()
		{
			Event::add<Function>();
			if (DataLoaded()) Function();
		}
		using Event::remove;
		using Event::operator();
	};
	using FailedEvent = engine::Event<const std::string& /*error*/>;

	static inline DataLoadedEvent OnDataLoadedEvent;
	static inline FailedEvent OnDataLoadFailedEvent; // refused, or failed after the last retry
	static inline engine::Event<> OnDataPostSucceededEvent;
	static inline FailedEvent OnDataPostFailedEvent;             // refused, or failed after the last retry
	static inline engine::Event<> OnClearUserDataSucceededEvent; // never raised
	static inline FailedEvent OnClearUserDataFailedEvent;        // never raised

private:
	static void on_load_data_finished_listener(QVServerRelay& relay);
	static void on_post_player_data_finished_listener(QVServerRelay& relay);
	static void on_network_connected_changed_listener(bool is_connected);
	static engine::Routine retry_data_load(std::shared_ptr<GetData> data_form);
	static engine::Routine retry_data_post(std::shared_ptr<PostUserData> post_form);
	static void start_data_post(const std::shared_ptr<PostUserData>& post_form);
	static void start_next_post();

	static void invoke_load_data_success_event();
	static void invoke_load_data_failed_event(const std::string& error) { OnDataLoadFailedEvent(error); }
	static void invoke_post_player_data_success_event() { OnDataPostSucceededEvent(); }
	static void invoke_post_player_data_failed_event(const std::string& error)
	{
		OnDataPostFailedEvent(error);
	}

	static inline bool s_get_process_busy = false;  // false while a load waits for its retry
	static inline bool s_post_process_busy = false; // true while a post waits for its retry
	static inline bool s_is_data_loaded = false;
	static inline std::optional<engine::ValueMap> s_data;
	static inline std::deque<std::shared_ptr<PostUserData>> s_data_post_queue;
	static inline std::vector<std::string> s_requested_data_type_names;
};

} // namespace hadrix

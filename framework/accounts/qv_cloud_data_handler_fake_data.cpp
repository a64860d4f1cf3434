// Random user data for tests.
#include "framework/accounts/qv_cloud_data_handler.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/runtime/numbers/random_helper.h"

#include <algorithm>

namespace hadrix {

using engine::ValueList;
using engine::ValueMap;

// 150 days, or 12,960,000 seconds, which fits an int32_t.
static constexpr int32_t MAX_SECONDS_SINCE_PLAYED = 150 * 86400;

// Excludes `max`. Returns `min` for an empty range.
static int32_t draw(int32_t min, int32_t max) { return max > min ? RandomHelper::random(min, max) : min; }

static std::string user_name(int32_t index) { return "QVTestUser_" + std::to_string(index); }

static ValueList draw_friends(int32_t user, int32_t num_users, int32_t max_friends)
{
	// Capped at the number of other users, or the loop below could not end. With 3 users and a
	// draw of 7, the count is 2.
	const size_t count = size_t(std::min(draw(0, max_friends), num_users - 1));
	ValueList friends;
	while (friends.size() < count) {
		const int32_t other = draw(0, num_users);
		const engine::Value name = user_name(other);
		// The user's own name and repeated names are dropped and drawn again.
		if (other != user && std::find(friends.begin(), friends.end(), name) == friends.end())
			friends.push_back(name);
	}
	return friends;
}

static ValueMap draw_high_scores(int32_t num_levels, int32_t max_num_levels)
{
	ValueMap scores;
	while (scores.size() < size_t(num_levels)) {
		// Names come from a range half as large again as max_num_levels, so the loop finds enough
		// different ones. For 10 the names end in 0 to 14, while at most 9 are needed.
		const std::string level = "level_id_" + std::to_string(draw(0, int32_t(1.5 * max_num_levels)));
		if (!scores.contains(level)) scores.set(level, draw(1, 5000));
	}
	return scores;
}

ValueMap QVCloudDataHandler::generate_test_data(int32_t num_users, int32_t max_num_levels,
                                                int32_t max_friends, int32_t max_app_request_num)
{
	using enum UserDataTypes;
	// Read once, so that all users' times count back from the same moment.
	const double now = DateTimeUtilities::get_epoch_utc_timestamp_double();
	ValueMap users;
	for (int32_t index = 0; index < num_users; ++index) {
		ValueMap user;
		const auto set = [&user](UserDataTypes type, engine::Value value) {
			user[engine::name_of(type)] = std::move(value);
		};
		set(LastPlayedTime, now - draw(0, MAX_SECONDS_SINCE_PLAYED));
		// The total is drawn from the recent count upwards, so it cannot be smaller. With a
		// maximum of 10 and 4 recent ones, it is 4 to 9.
		const int32_t accepted = draw(0, max_app_request_num);
		set(RecentAppRequestsAccepted, accepted);
		set(TotalAppRequestsAccepted, draw(accepted, max_app_request_num));
		const int32_t sent = draw(0, max_app_request_num);
		set(TotalAppRequestsSent, sent);
		set(RecentAppRequestsSent, draw(sent, max_app_request_num));
		set(FriendsInvited, draw_friends(index, num_users, max_friends));
		// The same number sets the total and the count of scores, so the two agree.
		const int32_t num_levels = draw(0, max_num_levels);
		set(TotalLevelsComplete, num_levels);
		set(LevelHighScores, draw_high_scores(num_levels, max_num_levels));
		users.set(user_name(index), std::move(user));
	}
	return {{USER_DATA_KEY, std::move(users)}};
}

void QVCloudDataHandler::load_fake_data(int32_t num_users, int32_t max_num_levels, int32_t max_friends,
                                        int32_t max_app_request_num)
{
	// Skips load_data and its busy flag, so a real load still under way replaces this data when it
	// succeeds.
	s_data = generate_test_data(num_users, max_num_levels, max_friends, max_app_request_num);
	invoke_load_data_success_event();
}

} // namespace hadrix

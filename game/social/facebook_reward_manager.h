// The rules of exchanging reward keys with Facebook friends, and of inviting them.
#pragma once

#include "game/base/listening.h"
#include "game/base/saved_time.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"

#include <map>
#include <string>
#include <vector>

namespace hadrix {
class QVFacebookFriend;
}

namespace game {

enum class CurrencyType : int32_t;

// A request type is the name of a CurrencyType when it asks for that currency, and AGREEMENT followed by the
// name when it gives it. An empty type is refused everywhere.
//
// The daily limits reset lazily: only can_send_invites() and can_send_requests() start a new game day.
class FacebookRewardManager : public StaticListening<FacebookRewardManager> {
public:
	using Ids = std::vector<std::string>;

	static constexpr const char* AGREEMENT = "Agreement";
	static constexpr int32_t REWARD_KEY_REQUEST_AMOUNT = 5; // keys moved by one request or gift
	static constexpr int32_t LEVEL_REQUIREMENT = 7;
	static constexpr int32_t INVITE_LIMIT_PER_DAY = 5;
	static constexpr int32_t REQUEST_LIMIT_PER_DAY = 10; // friends asked, for each request type
	static constexpr const char* SAVE_KEY_FACEBOOK_INVITE_COUNT = "Social::InviteCount";
	static constexpr const char* SAVE_KEY_FACEBOOK_INVITE_TIME = "Social::InviteTime";
	static constexpr const char* SAVE_KEY_FACEBOOK_REQUEST_LIST = "Social::RequestType{0}";
	static constexpr const char* SAVE_KEY_FACEBOOK_REQUEST_TIME = "Social::RequestTime{0}";

	static void setup();
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }
	static bool IsAvailable();
	static std::string DescriptionUnavailable(); // empty while available

	// ---- Invites
	static bool can_send_invites();
	static int32_t NumDailyInviteSent() { return s_num_invites; }
	static void set_NumDailyInviteSent(int32_t count);
	static int32_t NumRemainingInvites();

	// ---- Asking friends. The limit only decides whether the player may begin; one send may exceed it.
	static bool can_send_requests(const std::string& app_request_type);
	static int32_t get_num_requests_sent(const std::string& app_request_type);
	static int32_t get_num_requests_remaining(const std::string& app_request_type);
	static double get_seconds_remaining(const std::string& app_request_type); // negative once a reset is due
	static std::vector<Ptr<hadrix::QVFacebookFriend>>
	get_available_friends(const std::string& app_request_type);
	static void update_sent_app_requests(const Ids& friend_ids, const std::string& app_request_type);
	// Reads the ids of the friends asked today from the save, and caches them.
	static Ids build_friend_id_request_list(const std::string& app_request_type);
	static void clear_friend_id_request_list(const std::string& app_request_type);
	static const std::string& get_save_key_request_list(const std::string& app_request_type);
	static SavedTime request_time(const std::string& app_request_type); // at which the daily limit ends

	// ---- Received requests
	static void clean_up_requests(); // discards those without a named sender or a known currency
	static bool is_agreement(const std::string& app_request_type);
	// Returns the currency that a request asks for or gives. Logs an unknown name and returns Invalid.
	static CurrencyType parse_currency_type(const std::string& app_request_type);

private:
	static void on_app_invite_completed_listener(const Ids& friend_ids, const std::string& request_id);

	static inline Saved<int32_t> s_num_invites{SAVE_KEY_FACEBOOK_INVITE_COUNT, 0, {.min = 0}};
	static inline SavedTime s_invite_reset_time{SAVE_KEY_FACEBOOK_INVITE_TIME, by_next_reset};

	// ---- By request type
	static inline std::map<std::string, Ids> s_friend_id_requests;
	static inline std::map<std::string, std::string> s_save_key_request_list;
	static inline std::map<std::string, std::string> s_save_key_request_time;
};

} // namespace game

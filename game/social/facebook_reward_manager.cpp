#include "game/social/facebook_reward_manager.h"

#include "engine/content/texts.h"
#include "engine/core/log.h"
#include "engine/values/format.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/currency_type.h"
#include "game/util/enum_helper.h"

#include <algorithm>
#include <ranges>

namespace game {

using hadrix::QVFacebookManager;

void FacebookRewardManager::setup()
{
	add_listeners();
	QVFacebookManager::initialize(/*enable_logging=*/false);
}

void FacebookRewardManager::add_listeners()
{
	remove_listeners();
	listen<&on_app_invite_completed_listener>(QVFacebookManager::on_app_invite_completed_event);
}

bool FacebookRewardManager::IsAvailable()
{
	return QVFacebookManager::IsLoggedIn() || PlayerManager::Level() >= LEVEL_REQUIREMENT ||
	       Statistics::get_num_acquired(CurrencyType::RewardKey) > 0;
}

std::string FacebookRewardManager::DescriptionUnavailable()
{
	return IsAvailable() ? "" : engine::Texts::format("DESCRIPTION_LOCKED_ANIMAL_EARTH", {LEVEL_REQUIREMENT});
}

// ---- Invites

bool FacebookRewardManager::can_send_invites()
{
	if (!QVFacebookManager::IsLoggedIn()) return false;
	if (Main::CurrentTime() > s_invite_reset_time) {
		s_invite_reset_time = Main::Midnight();
		set_NumDailyInviteSent(0);
	}
	return NumRemainingInvites() > 0;
}

void FacebookRewardManager::set_NumDailyInviteSent(int32_t count) { s_num_invites = std::max(count, 0); }

int32_t FacebookRewardManager::NumRemainingInvites()
{
	return std::max(INVITE_LIMIT_PER_DAY - NumDailyInviteSent(), 0);
}

void FacebookRewardManager::on_app_invite_completed_listener(const Ids& friend_ids,
                                                             const std::string& request_id)
{
	if (friend_ids.empty() || request_id.empty() || request_id == QVFacebookManager::APP_INVITE_REQUEST_TYPE)
		return;
	s_num_invites += int32_t(friend_ids.size());
}

// ---- Asking friends

bool FacebookRewardManager::can_send_requests(const std::string& app_request_type)
{
	if (app_request_type.empty()) return false;
	if (get_seconds_remaining(app_request_type) < 0) {
		request_time(app_request_type) = Main::Midnight();
		clear_friend_id_request_list(app_request_type);
	}
	return get_num_requests_remaining(app_request_type) > 0;
}

int32_t FacebookRewardManager::get_num_requests_sent(const std::string& app_request_type)
{
	const auto cached = s_friend_id_requests.find(app_request_type);
	if (cached != s_friend_id_requests.end()) return int32_t(cached->second.size());
	return int32_t(build_friend_id_request_list(app_request_type).size());
}

int32_t FacebookRewardManager::get_num_requests_remaining(const std::string& app_request_type)
{
	if (app_request_type.empty()) return 0;
	return std::max(REQUEST_LIMIT_PER_DAY - get_num_requests_sent(app_request_type), 0);
}

double FacebookRewardManager::get_seconds_remaining(const std::string& app_request_type)
{
	return request_time(app_request_type) - Main::CurrentTime();
}

std::vector<Ptr<hadrix::QVFacebookFriend>>
FacebookRewardManager::get_available_friends(const std::string& app_request_type)
{
	Ids asked = build_friend_id_request_list(app_request_type);
	std::ranges::sort(asked);
	QVFacebookManager::FriendList friends = QVFacebookManager::Friends();
	std::erase_if(friends, [&](const auto& user) { return std::ranges::binary_search(asked, user->Id); });
	return friends;
}

void FacebookRewardManager::update_sent_app_requests(const Ids& friend_ids,
                                                     const std::string& app_request_type)
{
	if (friend_ids.empty() || app_request_type.empty()) return;
	Ids& asked = s_friend_id_requests[app_request_type];
	std::ranges::sort(asked);
	for (const std::string& id : friend_ids)
		if (std::ranges::find(asked, id) == asked.end()) asked.push_back(id);

	std::string text;
	for (const std::string& id : asked) text += id + ",";
	text.pop_back();
	SaveSystem::set_string(get_save_key_request_list(app_request_type), text);
}

FacebookRewardManager::Ids
FacebookRewardManager::build_friend_id_request_list(const std::string& app_request_type)
{
	if (app_request_type.empty()) return {};
	const std::string text = SaveSystem::get_string(get_save_key_request_list(app_request_type));
	Ids asked;
	for (const auto id : std::views::split(text, ',')) asked.emplace_back(id.begin(), id.end());
	return s_friend_id_requests[app_request_type] = asked;
}

void FacebookRewardManager::clear_friend_id_request_list(const std::string& app_request_type)
{
	if (app_request_type.empty()) return;
	SaveSystem::set_string(get_save_key_request_list(app_request_type), "");
	s_friend_id_requests[app_request_type] = {};
}

static const std::string& cached_key(std::map<std::string, std::string>& keys, const char* pattern,
                                     const std::string& app_request_type)
{
	std::string& key = keys[app_request_type];
	if (key.empty() && !app_request_type.empty()) key = engine::format(pattern, app_request_type);
	return key;
}

const std::string& FacebookRewardManager::get_save_key_request_list(const std::string& app_request_type)
{
	return cached_key(s_save_key_request_list, SAVE_KEY_FACEBOOK_REQUEST_LIST, app_request_type);
}

SavedTime FacebookRewardManager::request_time(const std::string& app_request_type)
{
	return {cached_key(s_save_key_request_time, SAVE_KEY_FACEBOOK_REQUEST_TIME, app_request_type),
	        by_next_reset};
}

// ---- Received requests

static bool is_usable(const hadrix::QVFacebookRequest* request)
{
	return request && request->Friend && !request->Friend->FullName.empty() &&
	       !request->Friend->FirstName.empty() &&
	       FacebookRewardManager::parse_currency_type(request->RequestType) != CurrencyType::Invalid;
}

void FacebookRewardManager::clean_up_requests()
{
	if (!QVFacebookManager::AreRequestsPending()) return;
	QVFacebookManager::RequestList unusable;
	for (const auto& request : QVFacebookManager::Requests())
		if (!is_usable(request.get())) unusable.push_back(request);
	QVFacebookManager::delete_app_request(unusable, /*discard_requests=*/true);
}

bool FacebookRewardManager::is_agreement(const std::string& app_request_type)
{
	return app_request_type.find(AGREEMENT) != std::string::npos;
}

CurrencyType FacebookRewardManager::parse_currency_type(const std::string& app_request_type)
{
	if (app_request_type.empty()) return CurrencyType::Invalid;
	const auto type =
	    EnumHelper::parse_enum<CurrencyType>(StringHelper::replace(app_request_type, AGREEMENT, ""));
	if (type == CurrencyType::Invalid)
		engine::log_warning("App request of an unknown type: " + app_request_type);
	return type;
}

} // namespace game

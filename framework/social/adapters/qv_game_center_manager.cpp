#include "framework/social/adapters/qv_game_center_manager.h"

#include "framework/accounts/user_ids.h"
#include "framework/runtime/device/platforms.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/services/metrics/metrics.h"
#include "platform/game_center/game_center_bridge.h"

namespace hadrix {

bool QVGameCenterManager::IsLoggedIn() { return Platforms::IsiOS() && s_is_authenticated; }

void QVGameCenterManager::initialize(bool auto_sign_in)
{
	if (!Platforms::IsiOS() || s_is_initialized) return;
	if (auto_sign_in) login();
	s_is_initialized = true;
	on_initialize_complete_event();
}

void QVGameCenterManager::login()
{
	if (!Platforms::IsiOS()) return on_login_failed_event();
	on_login_attempt_event();
	platform::GameCenterBridge::instance().authenticate(
	    [](bool is_success) {
		    if (!is_success) on_login_failed_event();
	    },
	    &authentication_info_retrieval_finished);
}

void QVGameCenterManager::authentication_info_retrieval_finished(const std::string& json)
{
	if (json.empty()) return on_login_failed_event();
	s_is_authenticated = true;
	s_session_token = json;
	const engine::Value information = JSONUtility::decode_json(json);
	s_user_id = information[JSON_KEY_PLAYER_ID].get_or(std::string());
	s_user_name = information[JSON_KEY_DISPLAY_NAME].get_or(std::string());
	UserIDs::set_user_id(UserIDType::GameCenter, s_user_id);
	if (s_user_id.empty()) return on_login_failed_event();
	on_login_complete_event();
	Metrics::track_event(MetricEventData("Hadrix:Social:GameCenter:Connect"), MetricsLevel::Normal);
}

void QVGameCenterManager::logout()
{
	if (!Platforms::IsiOS()) return;
	s_is_authenticated = false;
	s_user_id.clear();
	s_user_name.clear();
	UserIDs::set_user_id(UserIDType::GameCenter, "");
	on_logout_complete_event();
}

} // namespace hadrix

#include "framework/social/adapters/qv_google_play_games_manager.h"

#include "engine/content/templates.h"
#include "engine/system/preferences.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/device/platforms.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/session/session_manager.h"
#include "framework/social/adapters/qv_google_play_games_friend.h"

#include <algorithm>

namespace hadrix {

using engine::Preferences;
using platform::PlayGamesClient;

static PlayGamesClient& client() { return PlayGamesClient::instance(); }

QVGooglePlayGamesManager& QVGooglePlayGamesManager::Instance()
{
	static const auto s_instance = [] {
		const auto authored = engine::load_record<Self>(std::string("data/") + GAMES_MANAGER_NAME);
		return authored ? authored : std::make_shared<Self>();
	}();
	return *s_instance;
}

bool QVGooglePlayGamesManager::UsesIdToken() const
{
	return m_is_oauth_authenticated && !AppIDs::GooglePlayGamesWebClientID().empty();
}

void QVGooglePlayGamesManager::initialize(bool auto_sign_in, bool enable_cloud_save, bool enable_logging,
                                          bool use_oauth)
{
	if (m_is_initialized || Platforms::IsiOS()) return;
	SessionManager::OnApplicationResumeEvent().add<&Self::on_application_resume_listener>(this);
	m_is_oauth_authenticated = use_oauth;

	if (enable_cloud_save)
		client().initialize({.mode = PlayGamesClient::Mode::SavedGames});
	else if (UsesIdToken())
		client().initialize({.mode = PlayGamesClient::Mode::IdToken, .oauth_scope = "email"});
	else
		client().initialize({.mode = PlayGamesClient::Mode::ServerAuthCode, .force_refresh = false});
	client().set_debug_logging(enable_logging);
	client().activate();
	m_is_initialized = true;

	if (client().is_authenticated())
		load_data();
	else if (auto_sign_in && Preferences::get_int(AUTO_SIGN_IN_AVAILABLE_SAVE_KEY, 1) == 1)
		login(/*is_silent=*/true);
	on_initialize_complete_event();
}

// ---- Signing in and out

bool QVGooglePlayGamesManager::IsLoggedIn() const
{
	return !Platforms::IsiOS() && m_current_user && client().is_authenticated();
}

void QVGooglePlayGamesManager::login(bool is_silent)
{
	if (Platforms::IsiOS()) return;
	on_login_attempt_event();
	client().authenticate(
	    [self = engine::Ref(this), is_silent](bool is_success) {
		    if (self) self->on_login_complete(is_success, is_silent);
	    },
	    is_silent);
}

void QVGooglePlayGamesManager::on_login_complete(bool is_success, bool was_silent)
{
	if (is_success && client().is_authenticated()) {
		load_data();
		on_login_complete_event();
		Preferences::set_int(AUTO_SIGN_IN_AVAILABLE_SAVE_KEY, 1);
		Metrics::track_event(MetricEventData("Hadrix:Social:GooglePlayGames:Connect"), MetricsLevel::High);
		return;
	}
	Preferences::set_int(AUTO_SIGN_IN_AVAILABLE_SAVE_KEY, 0);
	if (was_silent)
		login(/*is_silent=*/false);
	else
		on_login_failed_event();
}

void QVGooglePlayGamesManager::logout()
{
	if (!IsLoggedIn()) return;
	m_current_user.reset();
	m_friends.clear();
	client().sign_out();
	Preferences::set_int(AUTO_SIGN_IN_AVAILABLE_SAVE_KEY, 0);
	UserIDs::set_user_id(UserIDType::GooglePlayGames, "");
	on_logout_complete_event();
}

// ---- The player's record

void QVGooglePlayGamesManager::load_data()
{
	if (Platforms::IsiOS()) return;
	m_last_data_request = QVDateTime::Now();
	load_current_user();
}

void QVGooglePlayGamesManager::load_current_user()
{
	if (Platforms::IsiOS()) return;
	const User user =
	    std::make_shared<QVGooglePlayGamesFriend>(client().local_user(), client().user_display_name());
	m_current_user = user;
	UserIDs::set_user_id(UserIDType::GooglePlayGames, user->Id);
	on_current_user_updated_event(user);
}

void QVGooglePlayGamesManager::on_application_resume_listener(bool)
{
	if (client().is_authenticated() &&
	    (QVDateTime::Now() - m_last_data_request).total_seconds() >= SECONDS_BETWEEN_DATA_REQUESTS)
		load_data();
}

// ---- Friends

void QVGooglePlayGamesManager::load_friends()
{
	if (Platforms::IsiOS()) return;
	client().load_friends([self = engine::Ref(this)](bool is_success) {
		if (self) self->on_friends_loaded(is_success);
	});
}

// Friends that the service no longer lists stay.
void QVGooglePlayGamesManager::on_friends_loaded(bool is_success)
{
	if (!is_success) return;
	const std::vector<PlayGamesClient::Profile> profiles = client().friends();
	for (const PlayGamesClient::Profile& profile : profiles) {
		User user = find_in_friends(profile.id);
		if (user)
			user->load_user(profile, "");
		else
			user = m_friends.emplace_back(std::make_shared<QVGooglePlayGamesFriend>(profile, ""));
		on_friend_loaded_event(user);
	}
	on_friends_loaded_event();
	if (!profiles.empty()) m_friends_loaded = true;
}

QVGooglePlayGamesManager::User QVGooglePlayGamesManager::find_in_friends(const std::string& user_id) const
{
	const auto found = std::ranges::find(m_friends, user_id, &QVGooglePlayGamesFriend::Id);
	return found == m_friends.end() ? nullptr : *found;
}

QVGooglePlayGamesManager::User QVGooglePlayGamesManager::get_friend(const std::string& user_id) const
{
	if (user_id.empty()) return nullptr;
	return m_current_user && m_current_user->Id == user_id ? m_current_user : find_in_friends(user_id);
}

std::vector<std::string> QVGooglePlayGamesManager::FriendIds() const
{
	std::vector<std::string> ids;
	for (const User& user : m_friends) ids.push_back(user->Id);
	return ids;
}

std::vector<QVGooglePlayGamesManager::User> QVGooglePlayGamesManager::get_friends_sorted_by_name() const
{
	std::vector<User> sorted = m_friends;
	std::ranges::stable_sort(sorted, {}, &QVGooglePlayGamesFriend::UserName);
	return sorted;
}

} // namespace hadrix

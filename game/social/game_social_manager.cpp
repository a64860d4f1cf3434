#include "game/social/game_social_manager.h"

#include "framework/runtime/device/platforms.h"
#include "framework/social/adapters/game_center_account_adapter.h"
#include "framework/social/adapters/google_play_games_account_adapter.h"
#include "framework/social/social_adapter_config.h"
#include "framework/social/social_manager.h"
#include "platform/play_games/play_games_client.h"

namespace game {

using hadrix::SocialManager;

static constexpr const char* PLATFORM_ADAPTER_ID = hadrix::Platforms::IsiOS()
                                                       ? hadrix::GameCenterAccountAdapter::ADAPTER_ID
                                                       : hadrix::GooglePlayGamesAccountAdapter::ADAPTER_ID;

void GameSocialManager::add_listeners()
{
	remove_listeners();
	listen<&on_social_login_complete_listener>(SocialManager::on_login_event);
	listen<&on_social_logout_complete_listener>(SocialManager::on_logout_event);
}

bool GameSocialManager::IsLoggedIn()
{
	const auto* const adapter = hadrix::SocialAdapterConfig::get_social_adapter(PLATFORM_ADAPTER_ID);
	return adapter && adapter->IsLoggedIn();
}

void GameSocialManager::login()
{
	if (IsLoggedIn()) on_game_social_login_complete_event();
	SocialManager::Instance().login(PLATFORM_ADAPTER_ID);
}

void GameSocialManager::logout() { SocialManager::Instance().logout(PLATFORM_ADAPTER_ID); }

void GameSocialManager::show_platform_achievements()
{
	platform::PlayGamesClient::instance().show_achievements();
}

void GameSocialManager::on_social_login_complete_listener(const std::string&, ErrorCode code,
                                                          const std::string&)
{
	if (code == ErrorCode::None)
		on_game_social_login_complete_event();
	else
		on_game_social_login_failed_event();
}

void GameSocialManager::on_social_logout_complete_listener(const std::string&, ErrorCode code,
                                                           const std::string&)
{
	if (code == ErrorCode::None) on_game_social_logout_complete_event();
}

} // namespace game

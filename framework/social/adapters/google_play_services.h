// Whether the game platform's services are installed on the device.
#pragma once

#include "platform/play_games/play_games_client.h"

namespace hadrix {

class GooglePlayServices {
public:
	static bool IsInstalled() { return Plugin::instance().is_google_play_available(); }
	static bool HasUserDeclinedInstall() { return Plugin::instance().has_user_declined_install(); }

private:
	using Plugin = platform::GooglePlayServicesActivityListener;
};

} // namespace hadrix

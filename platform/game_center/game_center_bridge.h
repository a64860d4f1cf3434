// Plugin interface for the sign-in to Game Center, which exists on iOS only.
#pragma once

#include "engine/core/function.h"
#include "platform/plugin.h"

#include <string>

namespace platform {

class GameCenterBridge : public Plugin<GameCenterBridge> {
public:
	static std::unique_ptr<GameCenterBridge> make_desktop();

	// Calls on_result once. After a success, on_information later receives the player's authentication
	// information as JSON. Both run on the main thread.
	virtual void authenticate(std::function<void(bool is_success)> on_result,
	                          std::function<void(const std::string&)> on_information) = 0;
};

} // namespace platform

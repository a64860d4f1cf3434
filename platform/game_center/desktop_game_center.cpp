#include "engine/core/main_thread.h"
#include "platform/game_center/game_center_bridge.h"
#include "platform/recorder.h"

#include <utility>

namespace platform {

namespace {

// The desktop has no such service, so every sign-in fails.
class DesktopGameCenter final : public GameCenterBridge {
public:
	void authenticate(std::function<void(bool)> on_result, std::function<void(const std::string&)>) override
	{
		record("GameCenterBridge", "authenticate");
		engine::call_on_main_thread([on_result = std::move(on_result)] { on_result(false); });
	}
};

} // namespace

std::unique_ptr<GameCenterBridge> GameCenterBridge::make_desktop()
{
	return std::make_unique<DesktopGameCenter>();
}

} // namespace platform

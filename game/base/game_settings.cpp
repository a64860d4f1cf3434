#include "game/base/game_settings.h"

#include "engine/content/templates.h"

namespace game {

GameSettings& GameSettings::Instance()
{
	static std::shared_ptr<GameSettings> s_instance;
	if (!s_instance) s_instance = engine::load_record<GameSettings>("data/GameSettings");
	if (!s_instance) s_instance = std::make_shared<GameSettings>();
	return *s_instance;
}

} // namespace game

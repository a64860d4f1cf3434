#include "game/app/save_notice.h"

#include "engine/content/texts.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/save/save_obstacle.h"
#include "game/save/save_writer.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_generic_message.h"

namespace game {

using engine::Texts;

static bool is_player_busy()
{
	return Main::IsPaused() || UIManager::IsInputLocked() || TutorialManager::is_any_active() ||
	       PopupManager::is_any_active(/*include_tombstone=*/true) || PopupManager::is_any_transitioning() ||
	       ScreenManager::is_any_transitioning();
}

std::string SaveNotice::get_reason() { return SaveObstacle::describe(SaveWriter::current().failure()); }

void SaveNotice::update()
{
	const bool is_failing = SaveWriter::current().failure() != 0;
	s_is_read = s_is_read && is_failing;
	if (!is_failing || s_is_read || is_player_busy()) return;
	s_is_read = true;
	PopupManager::show<PopupGenericMessage>(
	    {Texts::get("TITLE_ERROR"), Texts::get("PHRASE_NOT_SAVED"), get_reason(), UISource::MainStart});
}

} // namespace game

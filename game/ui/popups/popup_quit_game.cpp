#include "game/ui/popups/popup_quit_game.h"

#include "game/app/main.h"
#include "game/enums/ui_source.h"

namespace game {

void PopupQuitGame::on_show_start()
{
	PopupBase::on_show_start();
	Main::save(/*post_to_cloud=*/true, /*force_cloud=*/false);
}

void PopupQuitGame::on_quit_game_click()
{
	disable_input(this);
	Main::quit([popup = engine::Ref(this)] {
		if (!popup) return;
		popup->enable_input(popup);
		popup->dismiss(UISource::PopupQuitGameCancelled);
	});
}

} // namespace game

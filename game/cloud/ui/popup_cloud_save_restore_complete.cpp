#include "game/cloud/ui/popup_cloud_save_restore_complete.h"

#include "game/app/main.h"

namespace game {

void PopupCloudSaveRestoreComplete::on_quit_click() { Main::quit(); }

} // namespace game

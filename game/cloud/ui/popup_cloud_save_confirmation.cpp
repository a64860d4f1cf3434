/*
 * Locks the popup's input for INPUT_LOCK_SECONDS when it opens, so that a stray tap confirms
 * nothing. Confirming dismisses it and saves with both cloud flags set.
 */
#include "game/cloud/ui/popup_cloud_save_confirmation.h"

#include "game/app/main.h"
#include "game/enums/ui_source.h"

namespace game {

void PopupCloudSaveConfirmation::on_show_start()
{
	PopupBase::on_show_start();
	disable_input(this);
	enable_input(this, INPUT_LOCK_SECONDS);
}

void PopupCloudSaveConfirmation::on_confirm_click()
{
	dismiss(UISource::PopupCloudSaveConfirmationButtonConfirm);
	Main::save(/*post_to_cloud=*/true, /*force_cloud=*/true);
}

} // namespace game

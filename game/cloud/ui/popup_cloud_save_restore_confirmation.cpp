#include "game/cloud/ui/popup_cloud_save_restore_confirmation.h"

#include "engine/ui/label.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

void PopupCloudSaveRestoreConfirmation::show(const Arguments& arguments)
{
	if (arguments.size() < 2) return;
	invoke_show(EnumHelper::get_enum(arguments, CloudRestoreType::Invalid), arguments);
}

void PopupCloudSaveRestoreConfirmation::invoke_show(CloudRestoreType restore_type, const Arguments& arguments)
{
	if (restore_type == CloudRestoreType::Invalid) return;
	m_restore_type = restore_type;
	PopupBase::show(arguments);
}

void PopupCloudSaveRestoreConfirmation::on_show_start()
{
	PopupBase::on_show_start();
	disable_input(this);
	UIHelper::set_displayed(m_display_auto, m_restore_type == CloudRestoreType::RestoreCloudAuto);
	UIHelper::set_displayed(m_display_manual, m_restore_type == CloudRestoreType::RestoreCloudManual);
	UIHelper::set_displayed(m_display_device, m_restore_type == CloudRestoreType::RestoreDevice);

	const CurrencyType soft = LineageManager::ActiveCurrencySoft();
	const auto text_of = [soft](double amount) {
		return StringHelper::build_string(soft, amount, /*sign=*/0);
	};
	const std::string cloud = text_of(CloudSaveHandler::get_cloud_currency_soft(soft));
	const std::string device = text_of(Statistics::get_num_acquired(soft));
	if (m_restore_type == CloudRestoreType::RestoreDevice) {
		UIHelper::set_loc(m_label_description_00, "DESCRIPTION_DEVICE_LOAD_CONFIRM_00", {device});
		UIHelper::set_loc(m_label_description_01, "DESCRIPTION_DEVICE_LOAD_CONFIRM_01", {cloud});
	} else {
		UIHelper::set_loc(m_label_description_00, "DESCRIPTION_CLOUD_LOAD_CONFIRM_00", {cloud});
		UIHelper::set_loc(m_label_description_01, "DESCRIPTION_CLOUD_LOAD_CONFIRM_01", {device});
	}
	enable_input(this, INPUT_LOCK_SECONDS);
}

void PopupCloudSaveRestoreConfirmation::on_confirm_click()
{
	if (m_restore_type == CloudRestoreType::Invalid) return; // a second click in the popup's last frame
	PopupManager::dismiss_all();
	if (m_restore_type == CloudRestoreType::RestoreDevice) {
		CloudSaveHandler::clear_cloud_data();
		Main::save(/*post_to_cloud=*/true, /*force_cloud=*/true);
	} else {
		CloudSaveHandler::load();
	}
	m_restore_type = CloudRestoreType::Invalid;
}

} // namespace game

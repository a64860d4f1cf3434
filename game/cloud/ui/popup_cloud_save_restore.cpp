#include "game/cloud/ui/popup_cloud_save_restore.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "framework/accounts/qv_cloud_save_manager.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/cloud/ui/popup_cloud_save_restore_confirmation.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/ui_source.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/popups/popup_generic_message.h"

namespace game {

using hadrix::QVCloudSaveManager;
using hadrix::QVFacebookManager;

bool PopupCloudSaveRestore::show_if_pending(UISource source)
{
	if (!IsPending() || !UITemplateManager::has_template(CLASS_NAME)) return false;
	set_IsPending(false);
	if (!CloudSaveHandler::IsPendingData()) return false;
	s_is_automatic = true;
	PopupManager::show<PopupCloudSaveRestore>({source});
	return true;
}

void PopupCloudSaveRestore::on_show_start()
{
	PopupBase::on_show_start();
	disable_input(this);
	for (const auto& display : {m_display_auto, m_display_loading, m_display_manual, m_display_ready})
		UIHelper::set_displayed(display, false);
	if (s_is_automatic) {
		show_comparison();
	} else {
		UIHelper::set_displayed(m_display_loading, true);
		start_coroutine(polling_routine(), m_coroutine_polling);
	}
	enable_input(this, INPUT_LOCK_SECONDS);
}

void PopupCloudSaveRestore::on_dismiss_start()
{
	PopupBase::on_dismiss_start();
	s_is_automatic = false;
	set_IsPending(false);
}

// ---- Waiting for the copy

engine::Routine PopupCloudSaveRestore::polling_routine()
{
	while (!QVFacebookManager::IsInitialized() || !QVFacebookManager::IsLoggedIn() ||
	       CloudSaveHandler::PlayerID().empty())
		co_await engine::after(0.1);
	while (CloudSaveHandler::IsRequestingHeader || CloudPatchHandler::IsRequestingHeader)
		co_await engine::after(0.1);
	CloudSaveHandler::get_new_cloud_data();
}

void PopupCloudSaveRestore::add_listeners()
{
	using Self = PopupCloudSaveRestore;
	PopupBase::add_listeners();
	listen<&Self::on_header_info_load_success_listener>(QVCloudSaveManager::OnHeaderInfoLoadSuccessEvent);
	listen<&Self::on_header_info_load_failed_listener>(QVCloudSaveManager::OnHeaderInfoLoadFailedEvent);
	listen<&Self::on_save_state_load_success_listener>(QVCloudSaveManager::OnSaveStateLoadSuccessEvent);
	listen<&Self::on_save_state_load_failed_listener>(QVCloudSaveManager::OnSaveStateLoadFailedEvent);
}

void PopupCloudSaveRestore::on_header_info_load_success_listener()
{
	if (CloudSaveHandler::IsHeaderUsable) return;
	fail(UISource::PopupCloudSaveRestoreHeaderUnusable, "ERROR_CLOUD_SAVE_HEADER");
}

void PopupCloudSaveRestore::on_header_info_load_failed_listener()
{
	fail(UISource::PopupCloudSaveRestoreHeaderFailed, "ERROR_CLOUD_SAVE_HEADER");
}

// CloudSaveHandler subscribed earlier and has already read the state.
void PopupCloudSaveRestore::on_save_state_load_success_listener()
{
	if (!CloudSaveHandler::IsAppVersionCurrent()) return on_save_state_load_failed_listener();
	show_comparison();
}

void PopupCloudSaveRestore::on_save_state_load_failed_listener()
{
	fail(UISource::PopupCloudSaveRestoreLoadFailed, "ERROR_CLOUD_SAVE_STATE");
}

void PopupCloudSaveRestore::fail(UISource source, const char* message_key)
{
	dismiss(source);
	PopupManager::show<PopupGenericMessage>(
	    {engine::Texts::get("TITLE_ERROR"), engine::Texts::get(message_key), source});
}

// ---- The comparison

void PopupCloudSaveRestore::show_comparison()
{
	UIHelper::set_displayed(m_display_loading, false);
	UIHelper::set_displayed(m_display_ready, true);
	UIHelper::set_displayed(m_display_auto, s_is_automatic);
	UIHelper::set_displayed(m_display_manual, !s_is_automatic);
	start_coroutine(refresh_routine(), m_coroutine_refresh);
}

engine::Routine PopupCloudSaveRestore::refresh_routine()
{
	co_await engine::next_frame;
	while (true) {
		refresh();
		co_await engine::after(1);
	}
}

static void show_date(UIHelper::Label label_date, UIHelper::Label label_time, engine::Date date)
{
	UIHelper::set_value(label_date, date.to_local().text("MM/dd/yyyy"));
	UIHelper::set_value(label_time, date.to_local().text("hh:mm:ss tt"));
}

void PopupCloudSaveRestore::refresh()
{
	if (CloudSaveHandler::CloudDataNumAnimals < 1)
		UIHelper::set_value(m_label_animals_cloud, "?");
	else
		UIHelper::set_value(m_label_animals_cloud, CloudSaveHandler::CloudDataNumAnimals);
	UIHelper::set_value(m_label_animals_device, AnimalManager::NumAnimals());

	const CurrencyType soft = LineageManager::ActiveCurrencySoft();
	const auto show_amount = [soft](Label label, double amount) {
		UIHelper::set_value(label, soft, amount, /*sign=*/0);
	};
	show_amount(m_label_currency_cloud, CloudSaveHandler::get_cloud_currency_soft(soft));
	show_amount(m_label_currency_device, Statistics::get_num_acquired(soft));

	UIHelper::set_value(m_label_level_cloud, CloudSaveHandler::CloudDataPlayerLevel);
	UIHelper::set_value(m_label_level_device, PlayerManager::Level());
	show_date(m_label_date_cloud, m_label_time_cloud, CloudSaveHandler::CloudDataSaveDate);
	show_date(m_label_date_device, m_label_time_device, Main::Date());
}

void PopupCloudSaveRestore::on_cloud_click()
{
	const auto type =
	    s_is_automatic ? CloudRestoreType::RestoreCloudAuto : CloudRestoreType::RestoreCloudManual;
	PopupManager::show<PopupCloudSaveRestoreConfirmation>({type, UISource::PopupCloudSaveRestoreButtonCloud});
}

void PopupCloudSaveRestore::on_local_click()
{
	PopupManager::show<PopupCloudSaveRestoreConfirmation>(
	    {CloudRestoreType::RestoreDevice, UISource::PopupCloudSaveRestoreButtonLocal});
}

bool PopupCloudSaveRestore::navigate_backwards()
{
	if (!PopupBase::navigate_backwards()) return false;
	on_local_click();
	return true;
}

} // namespace game

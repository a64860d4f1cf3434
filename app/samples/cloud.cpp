// Screenshot samples of the cloud's popups.
#include "app/samples.h"
#include "engine/system/cryptography.h"
#include "game/app/main.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/cloud/ui/popup_cloud_patch.h"
#include "game/cloud/ui/popup_cloud_save_restore.h"
#include "game/cloud/ui/popup_cloud_save_restore_confirmation.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/ui_source.h"

namespace game {

// Feeds hand-made save data through the cloud handlers' own parsers, so that the popups find their
// data where a real download would have left it. Each SaveData is serialized, encoded as base64
// and given to parse_data(). The two restore samples share one copy, but one goes through the
// pending flag and the other passes a restore type as its argument.
static std::string payload_of(const SaveData& data)
{
	return engine::to_base64(SaveStateExporter::build_serialized_bytes(data).value());
}

static Arguments patch_of_every_kind()
{
	SaveData patch;
	patch.strings[CloudPatchHandler::SAVE_KEY_MESSAGE_TO_USER] =
	    "Sorry about the lost egg! Here is a new one, and a little more for your trouble.";
	// Counts and levels go in ints, currency amounts in doubles; 1.5e6 is 1,500,000 Soft.
	patch.ints = {{"Tiger", 1}, {"Giraffe", 1}, {"Basic_01_05", 1}, {"CloudPatchHandler::CandyLevel3", 4}};
	patch.doubles = {{"Premium", 250}, {"Soft", 1.5e6}, {"TokenGachaGold", 2}};
	CloudPatchHandler::parse_data(payload_of(patch));
	return {};
}
static const Sample s_patch{PopupCloudPatch::CLASS_NAME, &patch_of_every_kind};

static void receive_cloud_copy()
{
	SaveData copy;
	copy.ints = {{"AnimalManager::NumHexValues", 42}, {"PlayerManager::Level", 27}};
	// 90000 seconds of play time make 25 hours.
	copy.doubles = {{"Main::PlayTimeSeconds", 90000},
	                {Statistics::get_save_key_currency_acquired(CurrencyType::Soft), 8.25e9}};
	CloudSaveHandler::parse_data(payload_of(copy));
	// Adding -2.3 days dates the copy two days and about seven hours back.
	CloudSaveHandler::CloudDataSaveDate = Main::Date().add_days(-2.3);
}

static Arguments offered_copy()
{
	receive_cloud_copy();
	// The flag has to be set before show_if_pending(), which is asked to show the popup only if
	// one is pending.
	PopupCloudSaveRestore::set_IsPending(true);
	PopupCloudSaveRestore::show_if_pending(UISource::DebugMenu);
	return {};
}
static const Sample s_restore{PopupCloudSaveRestore::CLASS_NAME, &offered_copy};

static Arguments chosen_copy()
{
	receive_cloud_copy();
	return {CloudRestoreType::RestoreCloudAuto};
}
static const Sample s_confirmation{PopupCloudSaveRestoreConfirmation::CLASS_NAME, &chosen_copy};

} // namespace game

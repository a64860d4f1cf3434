/*
 * Fetches the player's save copy from the cloud, summarizes it and can put it in place of the
 * device's save. A completed Facebook login requests the header, and if that lists a copy, the
 * latest one is loaded. parse_data then fills the CloudData fields, and an event announces the
 * copy if it may be offered. load restores it, while IsAutoPostActive compares the same fields
 * with the device's progress. IsAutoPostSafe is updated along the way, as each answer or failure
 * arrives.
 */
#include "game/cloud/cloud_save_handler.h"

#include "framework/accounts/qv_cloud_save_manager.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/cloud_payload.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/currency_type.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/save/save_system.h"

#include <utility>

namespace game {

using hadrix::QVCloudSaveManager;

static constexpr const char* KEY_PLAY_TIME = "Main::PlayTimeSeconds";

void CloudSaveHandler::setup()
{
	add_listeners();
	// Also gives CloudDataSaveDate its base date, which its declaration does not set.
	clear_cloud_data();
}

void CloudSaveHandler::add_listeners()
{
	remove_listeners();
	listen<&on_header_info_load_success_listener>(QVCloudSaveManager::OnHeaderInfoLoadSuccessEvent);
	listen<&on_header_info_load_failed_listener>(QVCloudSaveManager::OnHeaderInfoLoadFailedEvent);
	listen<&on_save_state_load_success_listener>(QVCloudSaveManager::OnSaveStateLoadSuccessEvent);
	listen<&on_save_state_load_failed_listener>(QVCloudSaveManager::OnSaveStateLoadFailedEvent);
	listen<&on_save_state_post_success_listener>(QVCloudSaveManager::OnSaveStatePostSuccessEvent);
	listen<&on_save_state_post_failed_listener>(QVCloudSaveManager::OnSaveStatePostFailedEvent);
	listen<&on_login_complete_listener>(hadrix::QVFacebookManager::on_login_complete_event);
}

std::string CloudSaveHandler::PlayerID()
{
	return hadrix::UserIDs::get_user_id(hadrix::UserIDType::PlayerID);
}

// ---- Fetching

void CloudSaveHandler::on_login_complete_listener()
{
	// Only one of the two handlers may wait for a header, because both receive the same header
	// events and tell them apart by their own flags.
	if (IsRequestingHeader || CloudPatchHandler::IsRequestingHeader) return;
	IsRequestingHeader = true;
	QVCloudSaveManager::load_header(PlayerID(), std::nullopt);
}

void CloudSaveHandler::on_header_info_load_success_listener()
{
	if (!IsRequestingHeader) return;
	IsHeaderUsable = !QVCloudSaveManager::get_available_save_states(SAVE_TYPE).empty();
	// If the cloud lists no copy, an upload has nothing to overwrite and is safe at once.
	// Otherwise that is decided when the copy has been loaded.
	if (IsHeaderUsable)
		QVCloudSaveManager::load_latest_save_state(PlayerID(), std::nullopt, SAVE_TYPE);
	else
		IsAutoPostSafe = true;
	IsRequestingHeader = false;
}

void CloudSaveHandler::on_header_info_load_failed_listener()
{
	// A failed request of the patch handler arrives here too. The flag is false then, and
	// IsAutoPostSafe keeps its value.
	if (std::exchange(IsRequestingHeader, false)) IsAutoPostSafe = false;
}

void CloudSaveHandler::on_save_state_load_success_listener(const std::string& save_type, int32_t save_id,
                                                           const std::string& data)
{
	if (save_type != SAVE_TYPE) return;
	// Set before parse_data, which takes it back if a newer app version wrote the copy. In the
	// other order that refusal would be lost.
	IsAutoPostSafe = true;
	if (!parse_data(data)) return;
	// The save id serves as the time of the save in seconds since the Unix epoch: 86400 would be 2
	// January 1970.
	CloudDataSaveDate = hadrix::DateTimeUtilities::UNIX_EPOCH.add_seconds(save_id);
	on_cloud_save_available_event();
}

// A missing key reads as zero or an empty string, so a copy without some statistic still gives a
// full summary.
template<class T> static T value_of(const SaveData::Store<T>& table, std::string_view key)
{
	const auto found = table.find(key);
	return found == table.end() ? T() : found->second;
}

bool CloudSaveHandler::parse_data(const std::string& data)
{
	clear_cloud_data();
	std::string bytes = CloudPayload::decode(data);
	if (bytes.empty()) return false;
	std::optional<SaveData> copy = SaveStateExporter::load_from_data(std::move(bytes));
	// The play time is the one entry that a copy must have. Without it the body is rejected and
	// the summary stays cleared.
	if (!copy || !copy->doubles.contains(KEY_PLAY_TIME)) return false;

	const auto acquired = [&](CurrencyType type) {
		return value_of(copy->doubles, Statistics::get_save_key_currency_acquired(type));
	};
	CloudDataSecondsInGame = value_of(copy->doubles, KEY_PLAY_TIME);
	CloudDataCurrencySoft = acquired(CurrencyType::Soft);
	CloudDataNumAnimals = value_of(copy->ints, "AnimalManager::NumHexValues");
	CloudDataPlayerLevel = value_of(copy->ints, PlayerManager::SAVE_KEY_LEVEL);
	CloudDataPlayerXP = acquired(CurrencyType::XP);
	CloudDataVersion = value_of(copy->floats, "Main::Version");
	CloudDataTournamentID = value_of(copy->strings, "TournamentManager::ID");
	// Moved only after the last lookup, since `acquired` and value_of read from `copy`. Being
	// stored before the checks below, the copy stays pending even if they fail.
	s_cloud_data = std::move(copy);

	if (!IsAppVersionCurrent()) {
		IsAutoPostSafe = false;
		return false;
	}
	// A player who is in no tournament may be offered any copy; one who is enrolled only a copy
	// from the same tournament.
	return !TournamentManager::IsEnrolled() || CloudDataTournamentID == TournamentManager::TournamentID();
}

void CloudSaveHandler::clear_cloud_data()
{
	s_cloud_data.reset();
	CloudDataCurrencySoft = 0;
	CloudDataNumAnimals = 0;
	CloudDataPlayerLevel = 0;
	CloudDataPlayerXP = 0;
	CloudDataSecondsInGame = 0;
	CloudDataVersion = 0;
	CloudDataSaveDate = Main::BASE_DATE;
}

double CloudSaveHandler::get_cloud_currency_soft(CurrencyType type)
{
	return type == CurrencyType::Soft ? CloudDataCurrencySoft : 0;
}

bool CloudSaveHandler::IsAppVersionCurrent()
{
	const hadrix::AppInfo* const app = hadrix::AppInfo::Instance();
	// Without app info the version counts as 0, so a copy with a positive version is taken for
	// newer and refused.
	return CloudDataVersion <= (app ? app->Version() : 0);
}

// ---- Restoring

void CloudSaveHandler::load()
{
	if (IsPendingPost() || !IsAppVersionCurrent()) return;
	if (!IsPendingData() && s_last_post_data.empty()) return;
	on_cloud_save_load_begin_event();
	// The save file stays until the next save replaces it, so a crash before that loses nothing.
	SaveSystem::clear_all();
	SaveStateExporter::delete_save_file(SaveSystem::SAVE_FILE_NAME_SEED);
	// write_to_save leaves keys that the copy lacks untouched, so it is clear_all above that keeps
	// the device's old values from mixing with the restored ones.
	if (IsPendingData())
		CloudPayload::write_to_save(*s_cloud_data);
	else
		SaveSystem::load_game_state("", std::exchange(s_last_post_data, {}));
	on_cloud_save_load_complete_event();
}

// ---- Uploading

bool CloudSaveHandler::IsAutoPostActive()
{
	// Every cloud figure must be at most the device's. With level 12 on both sides that check
	// passes; with 13 in the cloud it fails, even if the device leads in all the others. A cleared
	// summary is all zeros and holds nothing back.
	return !IsPendingPost() && IsAutoPostSafe && CloudDataSecondsInGame <= Main::SecondsInGame() &&
	       CloudDataCurrencySoft <= Statistics::get_num_acquired(CurrencyType::Soft) &&
	       CloudDataNumAnimals <= AnimalManager::NumAnimals() &&
	       CloudDataPlayerLevel <= PlayerManager::Level() &&
	       CloudDataPlayerXP <= Statistics::get_num_acquired(CurrencyType::XP);
}

std::string CloudSaveHandler::LastPostedPlayerID()
{
	return SaveSystem::get_string(SAVE_KEY_LAST_POSTED_PLAYER_ID);
}

void CloudSaveHandler::set_LastPostedPlayerID(const std::string& id)
{
	SaveSystem::set_string(SAVE_KEY_LAST_POSTED_PLAYER_ID, id);
}

void CloudSaveHandler::on_save_state_post_success_listener()
{
	set_LastPostedPlayerID(s_pending_id);
	reset_pending();
}

} // namespace game

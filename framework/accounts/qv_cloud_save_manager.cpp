/*
 * Loads and posts save states by save type, guided by a header that lists the known save ids of
 * each type. load_header has to succeed first, because both load calls refuse while
 * s_save_state_header_info is empty; posting needs no header. Loads send their own requests, while
 * posts join the queue of QVCloudDataHandler. The finish listeners receive a plain relay and cast
 * it back to the request type to read the reply, and outcomes reach callers through the events.
 */
#include "framework/accounts/qv_cloud_save_manager.h"

#include "framework/accounts/qv_cloud_data_handler.h"
#include "framework/accounts/social_api_loads.h"
#include "framework/accounts/social_api_posts.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/text/object_parser.h"

#include <algorithm>

namespace hadrix {

static constexpr const char* NO_HEADER = "No header information has been loaded";
static constexpr const char* NO_USER_ID = "User id was missing";
static constexpr const char* NO_SAVE_TYPE = "Save Type was missing";
static constexpr const char* UNKNOWN_SAVE_TYPE = "Save Type not found";

const std::string& QVCloudSaveManager::DATA_OBFUSCATION_KEY()
{
	return FrameworkSettings::Instance().m_data_obfuscation_key;
}

// ---- The header

void QVCloudSaveManager::load_header(const std::string& user_id, const SecondaryIds& secondary_user_ids)
{
	if (user_id.empty()) return OnHeaderInfoLoadFailedEvent(NO_USER_ID);
	// Emptied before the request goes out, so state loads are refused until the new header
	// arrives, and stay refused if it fails. A call without a user id returns earlier and keeps
	// the old header.
	s_save_state_header_info.clear();
	const auto request = std::make_shared<GetHeaderData>(user_id, secondary_user_ids);
	request->on_call_finished_event.add(&on_load_header_finished_listener);
	request->MaxRetries = MAX_HEADER_GET_RETRY_ATTEMPTS;
	request->send();
}

void QVCloudSaveManager::on_load_header_finished_listener(QVServerRelay& relay)
{
	const auto* const request = dynamic_cast<GetHeaderData*>(&relay);
	if (!request) return OnHeaderInfoLoadFailedEvent("GetHeaderData not received from server");
	if (!request->IsSuccess()) return OnHeaderInfoLoadFailedEvent(request->ErrorText());
	// Parsed before the event, so that listeners can ask for the available states right away.
	parse_header_info(request->ReturnedData);
	OnHeaderInfoLoadSuccessEvent();
}

void QVCloudSaveManager::parse_header_info(const engine::ValueMap& returned_data)
{
	const engine::Value* const info = returned_data.find("HeaderInfo");
	const engine::ValueMap* const header = info ? info->get_if<engine::ValueMap>() : nullptr;
	// The header then stays empty, and later state loads report that none was loaded.
	if (!header) return;
	for (const auto& [save_type, value] : *header) {
		const engine::ValueList* const entries = value.get_if<engine::ValueList>();
		// A type that is already present keeps its ids, so a second reply adds new types but does
		// not merge lists.
		if (!entries || s_save_state_header_info.contains(save_type)) continue;
		// The type is entered even if its list turns out empty. Entries that do not convert to an
		// integer are left out and the rest are kept.
		std::vector<int32_t>& ids = s_save_state_header_info[save_type];
		for (const engine::Value& entry : *entries)
			if (int32_t id; ObjectParser::try_convert_to_int(entry, id, /*show_errors=*/false))
				ids.push_back(id);
	}
}

std::vector<int32_t> QVCloudSaveManager::get_available_save_states(const std::string& save_type)
{
	// Uses find instead of the index operator, which would add an empty entry for an unknown type
	// and make the header look loaded.
	const auto found = s_save_state_header_info.find(save_type);
	return found == s_save_state_header_info.end() ? std::vector<int32_t>() : found->second;
}

// ---- Loading a state

void QVCloudSaveManager::load_latest_save_state(const std::string& user_id,
                                                const SecondaryIds& secondary_user_ids,
                                                const std::string& save_type)
{
	if (s_save_state_header_info.empty()) return OnSaveStateLoadFailedEvent(NO_HEADER);
	if (save_type.empty()) return OnSaveStateLoadFailedEvent(NO_SAVE_TYPE);
	const std::vector<int32_t> ids = get_available_save_states(save_type);
	// This also covers a known type without ids, and it must come before the maximum, which is
	// undefined for an empty list.
	if (ids.empty()) return OnSaveStateLoadFailedEvent(UNKNOWN_SAVE_TYPE);
	// The latest state is the one with the highest id, wherever it stands in the list: 3, 9, 5
	// gives 9. The user id is checked in load_save_state.
	load_save_state(user_id, secondary_user_ids, save_type, std::ranges::max(ids));
}

void QVCloudSaveManager::load_save_state(const std::string& user_id, const SecondaryIds& secondary_user_ids,
                                         const std::string& save_type, int32_t save_id)
{
	if (s_save_state_header_info.empty()) return OnSaveStateLoadFailedEvent(NO_HEADER);
	if (user_id.empty()) return OnSaveStateLoadFailedEvent(NO_USER_ID);
	if (save_type.empty()) return OnSaveStateLoadFailedEvent(NO_SAVE_TYPE);
	// Only the type is looked up. The id has to be positive but need not be in the header's list,
	// so asking for an unlisted one still sends a request.
	if (!s_save_state_header_info.contains(save_type)) return OnSaveStateLoadFailedEvent(UNKNOWN_SAVE_TYPE);
	if (save_id <= 0) return OnSaveStateLoadFailedEvent("Save id not valid");
	const auto request = std::make_shared<GetStateData>(user_id, secondary_user_ids, save_type, save_id);
	request->on_call_finished_event.add(&on_get_state_finished_listener);
	request->MaxRetries = MAX_STATE_POST_RETRY_ATTEMPTS;
	request->send();
}

void QVCloudSaveManager::on_get_state_finished_listener(QVServerRelay& relay)
{
	const auto* const request = dynamic_cast<GetStateData*>(&relay);
	if (!request)
		return OnSaveStateLoadFailedEvent("QVCloudSaveManager: GetStateData not received from server");
	if (!request->IsSuccess()) return OnSaveStateLoadFailedEvent(request->ErrorText());
	// The type and id come from the request, so listeners can tell which of several loads has
	// ended.
	OnSaveStateLoadSuccessEvent(request->SaveType, request->SaveId, request->SaveData);
}

// ---- Posting a state

void QVCloudSaveManager::post_state(const std::string& user_id, const std::string& save_type,
                                    const std::string& json_data)
{
	if (user_id.empty()) return OnSaveStatePostFailedEvent(NO_USER_ID);
	if (save_type.empty()) return OnSaveStatePostFailedEvent(NO_SAVE_TYPE);
	if (json_data.empty()) return OnSaveStatePostFailedEvent("Save Data was missing");
	const auto request = std::make_shared<PostSaveState>(user_id, save_type, json_data);
	request->on_call_finished_event.add(&on_post_state_finished_listener);
	// Read by QVCloudDataHandler, which decides about retries after a failed attempt.
	request->MaxRetries = MAX_STATE_POST_RETRY_ATTEMPTS;
	// Handed over instead of sent here, so a state waits its turn behind other posts and stays
	// queued while offline.
	QVCloudDataHandler::post_user_data(request);
}

void QVCloudSaveManager::on_post_state_finished_listener(QVServerRelay& relay)
{
	// The data handler has a listener on the same request. That one raises the general post events
	// and moves the queue on, while this one raises only the save state events.
	const auto* const request = dynamic_cast<PostSaveState*>(&relay);
	if (!request)
		return OnSaveStatePostFailedEvent("QVCloudSaveManager: PostSaveState not received from server");
	if (!request->IsSuccess()) return OnSaveStatePostFailedEvent(request->ErrorText());
	// The header is not updated, so load_latest_save_state does not know of the new state until
	// load_header runs again.
	OnSaveStatePostSuccessEvent();
}

} // namespace hadrix

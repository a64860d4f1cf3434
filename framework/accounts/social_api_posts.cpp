/*
 * Builds the requests that store something. Each constructor throws at the first bad argument,
 * then packs the fields into UserData, which add_send_data() copies into "SendData" at every send.
 * Since UserData stays in the object, a retry carries the same payload.
 */
#include "framework/accounts/social_api_posts.h"

#include "framework/accounts/qv_cloud_save_manager.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"

namespace hadrix {

using engine::Value;
using engine::ValueMap;

void PostUserData::add_send_data(ValueMap& send_data) const
{
	// The key is sent even when there is no data, with a null value, because verify_sent_data()
	// expects to find it in the echo.
	send_data.set("UserData", UserData ? Value(*UserData) : Value());
}

bool PostUserData::verify_sent_data(const Value& echoed_request) const
{
	// The base check has to come first: it establishes that "SendData" is a map, without which the
	// pointer used here could be null.
	return UserDataRelay::verify_sent_data(echoed_request) &&
	       echoed_request["SendData"].get_if<ValueMap>()->contains("UserData");
}

PostSaveState::PostSaveState(std::string user_id, const std::string& save_type, const std::string& save_data)
{
	require(!user_id.empty(), "User id missing");
	require(!save_type.empty(), "Save State type missing");
	require(!save_data.empty(), "Save data missing");
	PlayerId = std::move(user_id);
	// Encrypted once, here, so each attempt sends the same text and the echo can be compared with
	// it directly. GetStateData decrypts with the same key, so a changed key would make states
	// already stored unreadable.
	const std::string& key = QVCloudSaveManager::DATA_OBFUSCATION_KEY();
	UserData = ValueMap{{"SaveStateType", save_type},
	                    {"SaveStateData", RaruzaRirurizod::qv_rc4_encrypt(key, save_data)}};
}

bool PostSaveState::verify_sent_data(const Value& echoed_request) const
{
	if (!UserData || !PostUserData::verify_sent_data(echoed_request)) return false;
	// Each field sent must come back equal, the encrypted payload included. Additional fields in
	// the echo are ignored.
	for (const auto& [field, sent] : *UserData)
		if (echoed_request["SendData"]["UserData"][field] != sent) return false;
	return true;
}

PostAppRequestAcceptedData::PostAppRequestAcceptedData(std::string user_id, const std::string& request_type,
                                                       const Texts& request_ids)
{
	require(!user_id.empty(), "User id missing");
	require(!request_type.empty(), "Request type missing");
	require(!request_ids.empty(), "Number of requests handled 0 or less");
	require(!has_empty(request_ids), "Request missing id");
	PlayerId = std::move(user_id);
	UserData = ValueMap{{"AppRequestType", request_type}, {"AppRequestIds", to_list(request_ids)}};
}

PostAppRequestSentData::PostAppRequestSentData(std::string user_id, const std::string& request_id,
                                               const std::string& request_type, const Texts& friend_ids)
{
	require(!user_id.empty(), "User id missing");
	require(!request_id.empty(), "Request id missing");
	require(!request_type.empty(), "App request type blank");
	require(!friend_ids.empty(), "No friends in list");
	require(!has_empty(friend_ids), "Friend invite list has empty friend ids.");
	PlayerId = std::move(user_id);
	UserData = ValueMap{{"AppRequestId", request_id},
	                    {"AppRequestType", request_type},
	                    {"AppRequestFriends", to_list(friend_ids)}};
}

} // namespace hadrix

/*
 * Builds the loading requests and judges their replies. Constructors validate the arguments,
 * add_send_data() writes the fields of the action, verify_sent_data() looks for them in the
 * server's echo, and read_returned_data() tests the shape of the result before storing it. A
 * refused reply therefore leaves the results of an earlier accepted one untouched.
 */
#include "framework/accounts/social_api_loads.h"

#include "framework/accounts/qv_cloud_save_manager.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/text/object_parser.h"

#include <algorithm>

namespace hadrix {

using engine::Value;
using engine::ValueList;
using engine::ValueMap;

// ---- GetData

GetData::GetData(std::string main_user_id, SecondaryIds secondary_ids, std::optional<Texts> friend_ids,
                 std::optional<Texts> data_types)
    : m_friend_ids(std::move(friend_ids)), m_data_types(std::move(data_types))
{
	// The lists have already been moved into the members, so the checks must read those and not
	// the emptied parameters. An absent list passes, while a single blank entry makes the
	// constructor throw.
	require(!main_user_id.empty(), "Main User id missing");
	require(!m_friend_ids || !has_empty(*m_friend_ids), "A friend id is missing");
	require(!m_data_types || !has_empty(*m_data_types), "Data type is blank");
	PlayerId = std::move(main_user_id);
	SecondaryPlayerIds = std::move(secondary_ids);
}

void GetData::add_send_data(ValueMap& send_data) const
{
	// An absent list leaves its field out of the request, whereas an empty one is sent as an empty
	// list.
	if (m_friend_ids) send_data.set("FriendIds", to_list(*m_friend_ids));
	if (m_data_types) send_data.set("RequestedUserDataTypes", to_list(*m_data_types));
}

bool GetData::verify_sent_data(const Value& echoed_request) const
{
	// A list that was absent or empty needs no echo; any other must come back equal to the one
	// sent.
	const auto is_echoed = [&](const char* field, const std::optional<Texts>& sent) {
		return !sent || sent->empty() || echoed_request["SendData"][field] == Value(to_list(*sent));
	};
	return UserDataRelay::verify_sent_data(echoed_request) && is_echoed("FriendIds", m_friend_ids) &&
	       is_echoed("RequestedUserDataTypes", m_data_types);
}

bool GetData::read_returned_data(const Value& return_data)
{
	const ValueMap* const users = return_data["UserData"].get_if<ValueMap>();
	// The main player must be present, and each returned user must carry every requested type.
	// With the types "a" and "b", one friend who has only "a" makes the whole reply invalid.
	// Without requested types, any map will do for a user.
	if (!users || !users->contains(PlayerId)) return false;
	const Texts types = m_data_types.value_or(Texts());
	for (const auto& [id, value] : *users) {
		const ValueMap* const user = value.get_if<ValueMap>();
		if (!user ||
		    !std::ranges::all_of(types, [&](const std::string& type) { return user->contains(type); }))
			return false;
	}
	ReturnedData = *return_data.get_if<ValueMap>();
	return true;
}

// ---- GetHeaderData

GetHeaderData::GetHeaderData(std::string main_user_id, SecondaryIds secondary_ids)
{
	require(!main_user_id.empty(), "Main User id missing");
	PlayerId = std::move(main_user_id);
	SecondaryPlayerIds = std::move(secondary_ids);
}

bool GetHeaderData::read_returned_data(const Value& return_data)
{
	const ValueMap* const returned = return_data.get_if<ValueMap>();
	// The key must exist, but only a map under it is examined further: each save type in it must
	// hold a list. A null "HeaderInfo" therefore passes.
	if (!returned || !returned->contains("HeaderInfo")) return false;
	if (const ValueMap* const header = return_data["HeaderInfo"].get_if<ValueMap>())
		for (const auto& [type, ids] : *header)
			if (!ids.get_if<ValueList>()) return false;
	ReturnedData = *returned;
	return true;
}

// ---- GetStateData

GetStateData::GetStateData(std::string user_id, SecondaryIds secondary_ids, std::string save_type,
                           int32_t save_id)
    : SaveType(std::move(save_type)), SaveId(save_id)
{
	require(!user_id.empty(), "User id missing");
	require(!SaveType.empty(), "Save State type missing");
	// Ids are times in seconds since 1970, so 0 and negative numbers cannot name a state.
	require(SaveId >= 1, "Save State id invalid");
	PlayerId = std::move(user_id);
	SecondaryPlayerIds = std::move(secondary_ids);
}

void GetStateData::add_send_data(ValueMap& send_data) const
{
	send_data.set("UserData", ValueMap{{"SaveStateType", SaveType}, {"SaveStateId", SaveId}});
}

bool GetStateData::verify_sent_data(const Value& echoed_request) const
{
	const Value& state = echoed_request["SendData"]["UserData"];
	int32_t id;
	return UserDataRelay::verify_sent_data(echoed_request) && state["SaveStateType"] == Value(SaveType) &&
	       ObjectParser::try_convert_to_int(state["SaveStateId"], id, /*show_errors=*/false);
}

bool GetStateData::read_returned_data(const Value& return_data)
{
	const std::string* const encrypted = return_data["SaveStateData"].get_if<std::string>();
	if (!encrypted || encrypted->empty()) return false;
	// The cast cannot yield null here, because a field has just been found in return_data.
	// ReturnedData keeps the payload encrypted; only SaveData holds it decrypted.
	ReturnedData = *return_data.get_if<ValueMap>();
	SaveData = RaruzaRirurizod::qv_rc4_decrypt(QVCloudSaveManager::DATA_OBFUSCATION_KEY(), *encrypted);
	return true;
}

} // namespace hadrix

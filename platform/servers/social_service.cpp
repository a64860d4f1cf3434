// The social API: save states by player and type, and user data. A request names its action in
// "SendData"/"ActionType"; every reply has a "Status" and echoes the whole request.
#include "platform/servers/servers.h"
#include "platform/servers/services.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace platform {

static constexpr int STATUS_SUCCESS = 0;
static constexpr int STATUS_INVALID_DATA = 50001;
static constexpr size_t STATES_KEPT = 10; // for each player and type; the oldest is dropped

// A player's table is {save type: [{"id", "data"}]}, oldest first.
static std::string states_table(const ServerCall& call) { return "states of " + call.text("PlayerId"); }

// An id is the time of storing, raised if necessary so that a later state always has a higher one.
static void save_state(const ServerCall& call, const Json& state)
{
	Json table = call.store.load(states_table(call));
	Json& states = table[state.at("SaveStateType").get<std::string>()];
	const int64_t last_id = states.empty() ? 0 : states.back().at("id").get<int64_t>();
	states.push_back(
	    {{"id", std::max(call.now, last_id + 1)}, {"data", state.at("SaveStateData").get<std::string>()}});
	if (states.size() > STATES_KEPT) states.erase(0);
	call.store.save(states_table(call), table);
}

static Json list_states(const ServerCall& call)
{
	const Json table = call.store.load(states_table(call));
	Json header = Json::object();
	for (const auto& [type, states] : table.items())
		for (const Json& state : states) header[type].push_back(state.at("id"));
	return {{"HeaderInfo", header}};
}

// Returns null if the player has no such state.
static Json load_state(const ServerCall& call, const Json& wanted)
{
	const std::string type = wanted.at("SaveStateType");
	for (const Json& state : call.store.load(states_table(call)).value(type, Json::array()))
		if (state.at("id") == wanted.at("SaveStateId"))
			return {{"SaveStateType", type},
			        {"SaveStateId", state.at("id")},
			        {"SaveStateData", state.at("data")}};
	return nullptr;
}

// The stand-in keeps no statistics, so every user has the values of a new one.
static Json get_user_data(const ServerCall& call, const Json& send_data)
{
	Json user = Json::object();
	for (const std::string type : send_data.value("RequestedUserDataTypes", Json::array())) {
		const bool is_number = type == "TotalLevelsComplete" || type == "LastPlayedTime";
		user[type] = is_number ? Json(0) : type == "FriendsInvited" ? Json::array() : Json::object();
	}
	Json users = {{call.text("PlayerId"), user}};
	for (const std::string id : send_data.value("FriendIds", Json::array())) users[id] = user;
	return {{"UserData", users}};
}

static Json serve(const ServerCall& call)
{
	Json reply = {{"Status", STATUS_SUCCESS}, {"SendData", call.body}};
	if (call.body.contains("ClearUsers")) return reply; // acknowledged only: anybody could send it

	const Json& send_data = call.body.at("SendData");
	const std::string action = send_data.at("ActionType");
	if (action == "SaveState") {
		save_state(call, send_data.at("UserData"));
	} else if (action == "GetSaveStateHeaderData") {
		reply["ReturnData"] = list_states(call);
	} else if (action == "LoadState") {
		reply["ReturnData"] = load_state(call, send_data.at("UserData"));
		if (reply["ReturnData"].is_null()) reply["Status"] = STATUS_INVALID_DATA;
	} else if (action == "GetData") {
		reply["ReturnData"] = get_user_data(call, send_data);
	} else if (action != "AppRequestsSent" && action != "AppRequestsAccepted") {
		reply["Status"] = STATUS_INVALID_DATA;
	}
	return reply;
}

void add_social_service(Servers& servers) { servers.add_action("/social", "", serve); }

} // namespace platform

// One request to the tournament server, and its reply.
#pragma once

#include "engine/core/event.h"
#include "framework/net/calls/qv_server_relay.h"
#include "game/enums/restful_action_type.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace game {

// Create it with std::make_shared and use it once. All calls share one connection and are not encrypted.
class RESTfulServerCall : public hadrix::QVServerRelay {
public:
	using FinishedCallback = std::function<void(hadrix::QVServerRelay&)>;

	static constexpr const char* SAVE_KEY_IS_STAGING = "RESTfulServerCall::IsStaging";
	static constexpr const char* KEY_ACTION = "action";
	static constexpr const char* KEY_ADVERTISER_ID = "advertiser_id";
	static constexpr const char* KEY_VENDOR_ID = "vendor_id";
	static const std::map<RESTfulActionType, std::string> ACTIONS;
	// The error codes with which a call still counts as valid.
	static inline const std::vector<ErrorCode> ERROR_WHITELIST;

	// The server's base URLs, which TournamentManager sets from its authored data. Empty means no server.
	static inline std::string URL_DEVELOPMENT;
	static inline std::string URL_STAGING;
	static inline std::string URL_RELEASE;

	using Event = engine::Event<RESTfulActionType, const engine::ValueMap&>;
	static inline Event on_restful_server_call_send_event;    // with the request's data
	static inline Event on_restful_server_call_receive_event; // with the result, before it is read

	static bool IsStaging(); // always false outside debug builds
	static void set_IsStaging(bool is_staging);
	static std::string get_url();
	static void connect_dispatch();
	static void set_dispatch_controls(hadrix::Dispatch& dispatch);

	static void send(RESTfulActionType action_type, engine::ValueMap data, FinishedCallback callback = {});
	static void send(RESTfulActionType action_type, FinishedCallback callback);
	// Returns true if the call ended without an error and its reply has data with all the required keys.
	static bool validate_response(const RESTfulServerCall* call,
	                              const std::vector<std::string>& required_keys);

	explicit RESTfulServerCall(RESTfulActionType action_type, engine::ValueMap data = {});
	void send() override; // Without a server the call finishes at once, with no data.
	void process_server_response(const engine::ValueMap& result) override;
	// Returns an empty value if the reply lacks the key.
	const engine::Value& get_response(std::string_view key) const;
	void debug_set_response_data(engine::ValueMap data);

	RESTfulActionType ActionType;
	engine::ValueMap Data; // of the request

private:
	static inline std::shared_ptr<hadrix::Dispatch> s_dispatch;

	bool m_has_response_data = false; // tells an empty ResponseData from a missing one
};

} // namespace game

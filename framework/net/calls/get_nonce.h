// Asks the server for a nonce that authorises one secure call. See QVServerRelay::get_nonce().
#pragma once

#include "framework/net/calls/qv_server_relay.h"

namespace hadrix {

class GetNonce : public QVServerRelay {
public:
	static constexpr const char* ACTION = "secure_system/get_nonce";
	static constexpr const char* KEY_INSTALL_ID = "install_id";
	static constexpr const char* KEY_SESSION_TOKEN = "session_token";
	static constexpr const char* KEY_QV_ID = "qv_id";
	static constexpr const char* KEY_ACTION = "action";
	static constexpr const char* KEY_SECURE_ACTION = "secure_server_action";

	// While set, send() processes this result instead of calling the server.
	static inline std::optional<engine::ValueMap> UnitTestResponseData;

	explicit GetNonce(const std::string& secure_action);
	void send() override;
	void process_server_response(const engine::ValueMap& result) override;

	static const std::string& get_url();
	static Dispatch* get_dispatch(); // null if "CoreServer" has no usable address

private:
	static void set_dispatch_controls(Dispatch& dispatch);

	static inline std::string s_url;
	static inline std::shared_ptr<Dispatch> s_dispatch;
	SharedMap m_server_data;
};

} // namespace hadrix

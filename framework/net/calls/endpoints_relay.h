// A relay for any action of any configured service.
#pragma once

#include "framework/net/calls/qv_server_relay.h"

namespace hadrix {

// It does not repair an expired session token; that is up to the caller.
class EndpointsRelay : public QVServerRelay {
public:
	static constexpr const char* HX_SYSTEM_IDENTIFIER = "EndpointsRelay";
	static constexpr const char* KEY_ACTION = "action";
	static constexpr const char* KEY_INSTALL_ID = "install_id";

	// Sends the data, with "install_id" added, to the service named by url_key. The service of the first send
	// is kept; so are the data and the encryption flag unless new ones are given. With test_response_data,
	// nothing is sent and that result is processed at once.
	void send(const std::string& url_key, SharedMap server_data, std::optional<bool> encrypted = {},
	          const std::optional<engine::ValueMap>& test_response_data = {});
	void send() override { send({}, nullptr); } // repeats the previous request
	void process_server_response(const engine::ValueMap& result) override;

private:
	bool m_is_encrypted = false;
	std::shared_ptr<Dispatch> m_dispatch;
	SharedMap m_server_data = share({});
};

} // namespace hadrix

// A connection to our API server: each send becomes one QVServerCall.
#pragma once

#include "framework/net/calls/dispatch.h"

namespace hadrix {

// The scheme "qv" stands for http, and "qvs" for https.
class DispatchQVServer : public Dispatch {
public:
	// A ValueMap. Each call writes its signature into it, so set a new one before every send.
	static constexpr const char* QV_SERVER_CALL_QUERY_PARAMS_KEY = "QVServerCallQueryParams";
	static constexpr const char* QV_SERVER_CALL_SYSTEM_VERSION_KEY = "QVServerCallSystemVersion"; // int32_t
	static constexpr const char* QV_SERVER_CALL_ENCRYPTION_FLAG_KEY = "QVServerCallEncryptionFlag";
	static constexpr const char* QV_SERVER_CALL_SECURE_CALL_NONCE_KEY = "QVServerCallSecureCallNonceFlag";

	DispatchQVServer() { URISchemes = {"qv", "qvs"}; }

	std::shared_ptr<Dispatch> clone_and_connect(const engine::Url& uri,
	                                            const std::string& network_name) override;
	std::shared_ptr<Dispatch> clone_and_listen(const engine::Url&) override { return nullptr; }
	bool is_connected() const override { return !m_server_url.empty(); }
	void disconnect(std::string_view) override {}
	// The result is dropped if this connection is destroyed before it arrives.
	void send(SharedMap data, const std::string& target_channel) override;
	void send(SharedMap data, ReceiveCallback receive_callback) override;
	void update() override {}

private:
	struct ServerCallMetadata {
		std::string Channel;
		std::shared_ptr<QVServerCall> ServerCall;
	};
	std::shared_ptr<QVServerCall> create_server_call(SharedMap data) const;
	void on_call_finished_listener(QVServerCall& server_call, const engine::ValueMap& result);

	std::vector<ServerCallMetadata> m_server_calls;
	std::string m_server_url;
};

} // namespace hadrix

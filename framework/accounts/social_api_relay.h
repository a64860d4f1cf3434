// The bases of all requests to the social API, and the request that clears users.
#pragma once

#include "engine/values/enum.h"
#include "framework/net/calls/qv_server_relay.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

// Constructors of requests throw std::invalid_argument for a missing argument. Every send() ends in one
// finished event, with the outcome in ServerCode.
class SocialApiRelay : public QVServerRelay {
public:
	// Any other "Status" of a reply becomes the code unchanged.
	CLASS_ENUM(VerificationCodes, Success = 0, InvalidData = 50001, ServerError = 50002, Invalidated = 50003,
	           ServerUnreachable = 50004)
	using SecondaryIds = std::optional<engine::ValueMap>; // ids by the name of their kind
	using Texts = std::vector<std::string>;

	static constexpr const char* SYSTEM_IDENTIFIER = "SocialApi";
	static constexpr const char* REQUIRE_QVUSER_KEY = "ru";

	virtual Dispatch* get_dispatch(); // shared by all requests; null if the service has no valid address
	static engine::ValueMap get_base_data_dictionary();       // the fields of every "SendData"
	engine::ValueMap get_base_server_data_dictionary() const; // the outer fields, which name the sender

	bool IsSuccess() const { return ServerCode == VerificationCodes::Success; }
	std::string ErrorText() const; // such as "50002:ServerError"

	std::string PlayerId;
	SecondaryIds SecondaryPlayerIds;
	VerificationCodes ServerCode = VerificationCodes::ServerUnreachable;

protected:
	void send_request(engine::ValueMap request); // finishes with ServerUnreachable if there is no dispatch
	static void require(bool condition, const char* message);
	static bool has_empty(const Texts& texts);
	static engine::ValueList to_list(const Texts& texts) { return {texts.begin(), texts.end()}; }

private:
	static inline std::optional<std::string> s_url;
	static inline std::shared_ptr<Dispatch> s_dispatch;
};

// A request about one player, which the reply must echo. It may be sent again as a retry.
class UserDataRelay : public SocialApiRelay {
public:
	void send() override;
	void process_server_response(const engine::ValueMap& result) override;

	int32_t MaxRetries = 0; // for the caller; the relay itself never retries
	int32_t AttemptCount = 0;

protected:
	virtual const char* ACTION_TYPE() const = 0;
	virtual void add_send_data(engine::ValueMap& /*send_data*/) const {} // the action's own fields
	// These two run for a reply whose status is Success. Returning false makes the code InvalidData.
	virtual bool verify_sent_data(const engine::Value& echoed_request) const;
	virtual bool read_returned_data(const engine::Value& /*return_data*/) { return true; }

private:
	VerificationCodes check_reply(const engine::ValueMap& result);
};

class ClearDataRelay : public SocialApiRelay {
public:
	explicit ClearDataRelay(Texts user_ids);
	void send() override;
	void process_server_response(const engine::ValueMap& result) override;

private:
	Texts m_user_ids;
};

} // namespace hadrix

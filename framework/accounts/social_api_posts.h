// The social API's requests that store data. Send them with QVCloudDataHandler::post_user_data().
#pragma once

#include "framework/accounts/social_api_relay.h"

namespace hadrix {

// A subclass names its action and fills PlayerId and UserData.
class PostUserData : public UserDataRelay {
public:
	std::optional<engine::ValueMap> UserData;

protected:
	void add_send_data(engine::ValueMap& send_data) const override;
	bool verify_sent_data(const engine::Value& echoed_request) const override;
};

// Stores a new save state. The payload is sent and stored encrypted.
class PostSaveState : public PostUserData {
public:
	PostSaveState(std::string user_id, const std::string& save_type, const std::string& save_data);

protected:
	const char* ACTION_TYPE() const override { return "SaveState"; }
	bool verify_sent_data(const engine::Value& echoed_request) const override;
};

// Records that the player has accepted requests from friends.
class PostAppRequestAcceptedData : public PostUserData {
public:
	PostAppRequestAcceptedData(std::string user_id, const std::string& request_type,
	                           const Texts& request_ids);

protected:
	const char* ACTION_TYPE() const override { return "AppRequestsAccepted"; }
	bool verify_sent_data(const engine::Value&) const override { return true; }
};

// Records that the player has sent a request to friends.
class PostAppRequestSentData : public PostUserData {
public:
	PostAppRequestSentData(std::string user_id, const std::string& request_id,
	                       const std::string& request_type, const Texts& friend_ids);

protected:
	const char* ACTION_TYPE() const override { return "AppRequestsSent"; }
	bool verify_sent_data(const engine::Value&) const override { return true; }
};

} // namespace hadrix

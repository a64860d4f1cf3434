// An app request that the player has received from a Facebook friend.
#pragma once

#include "engine/values/value.h"

#include <memory>
#include <string>

namespace hadrix {

class QVFacebookFriend;

class QVFacebookRequest {
public:
	explicit QVFacebookRequest(const engine::ValueMap* request) { load_request(request); }
	void load_request(const engine::ValueMap* request); // null changes nothing
	std::string ToString() const;

	std::shared_ptr<QVFacebookFriend> Friend; // the sender; null if the manager has no record of them
	std::string FriendUID;
	std::string RequestId;
	std::string RequestType;
	std::string Message;
	engine::ValueMap Data; // attached by the sender
};

} // namespace hadrix

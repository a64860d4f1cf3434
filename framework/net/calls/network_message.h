// One record of the network log: a server call being sent, or its result.
#pragma once

#include "engine/values/date.h"
#include "engine/values/enum.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace hadrix {

struct NetworkMessage {
	CLASS_ENUM(NetworkMessageStatus, Invalid, Queued, Sent)
	CLASS_ENUM(NetworkMessageType, Invalid, Receive, Send)

	static constexpr const char* NETWORK_MESSAGE_STRING_PREFIX = "[NetworkMessage: ";
	static constexpr const char* DATE_TIME_FORMAT = "yyyy-MM-dd HH:mm:ss.fff";
	// The text before each field's value, in the order of the fields.
	static constexpr std::array<std::string_view, 12> STRING_FORMAT_KEYS = {"ID=",
	                                                                        ", MessageURL=",
	                                                                        ", MessageJSON=",
	                                                                        ", MessageQueryJSON=",
	                                                                        ", MessageName=",
	                                                                        ", MessageSource=",
	                                                                        ", MessageStatus=",
	                                                                        ", MessageType=",
	                                                                        ", MessageEncrypted=",
	                                                                        ", ResponseTime=",
	                                                                        ", Time=",
	                                                                        ", MessageColor="};

	NetworkMessage() = default;
	// Parses the result of to_string(). A value that contains one of the keys is cut off there.
	NetworkMessage(std::string_view text, bool log_empty_fields);
	std::string to_string() const; // leaves out empty fields, unless LogEmptyFields is set

	std::string ID;
	std::string MessageURL;
	std::string MessageJSON;
	std::string MessageQueryJSON;
	std::string MessageName;
	std::string MessageSource;
	NetworkMessageStatus MessageStatus = NetworkMessageStatus::Invalid;
	NetworkMessageType MessageType = NetworkMessageType::Invalid;
	std::optional<bool> MessageEncrypted;
	double ResponseTime = 0; // milliseconds
	engine::Date Time;       // local
	std::string MessageColor;
	bool LogEmptyFields = false;
};

} // namespace hadrix

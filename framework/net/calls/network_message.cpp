#include "framework/net/calls/network_message.h"

#include "engine/values/number_text.h"
#include "framework/runtime/text/object_parser.h"

#include <algorithm>
#include <cmath>

namespace hadrix {

using Fields = std::array<std::string, NetworkMessage::STRING_FORMAT_KEYS.size()>;

// Returns each key's value: the text from its first occurrence to the nearest key after it.
static Fields split_fields(std::string_view text)
{
	const auto& keys = NetworkMessage::STRING_FORMAT_KEYS;
	Fields fields;
	for (size_t i = 0; i < keys.size(); ++i) {
		const size_t key_start = text.find(keys[i]);
		if (key_start == text.npos) continue;
		size_t end = text.size();
		for (const std::string_view other : keys)
			if (const size_t start = text.find(other); start > key_start) end = std::min(end, start);
		const size_t start = key_start + keys[i].size();
		fields[i] = text.substr(start, end - start);
	}
	return fields;
}

NetworkMessage::NetworkMessage(std::string_view text, bool log_empty_fields)
    : LogEmptyFields(log_empty_fields)
{
	const auto [id, url, json, query, name, source, status, type, encrypted, response_time, time, color] =
	    split_fields(text);
	ID = id;
	MessageURL = url;
	MessageJSON = json;
	MessageQueryJSON = query;
	MessageName = name;
	MessageSource = source;
	MessageStatus = engine::parse_enum(status, NetworkMessageStatus::Invalid);
	MessageType = engine::parse_enum(type, NetworkMessageType::Invalid);
	if (!encrypted.empty())
		MessageEncrypted = ObjectParser::bool_or_default(encrypted, false, /*show_errors=*/false);
	ResponseTime = engine::parse_double(response_time).value_or(-1);
	Time = engine::Date::parse(time, DATE_TIME_FORMAT).value_or(engine::Date(engine::Date::MAX_TICKS));
	MessageColor = color;
}

std::string NetworkMessage::to_string() const
{
	const auto unless = [this](bool is_empty, std::string_view value) {
		return std::string(is_empty && !LogEmptyFields ? std::string_view() : value);
	};
	const Fields fields = {
	    ID,
	    MessageURL,
	    MessageJSON,
	    MessageQueryJSON,
	    MessageName,
	    MessageSource,
	    unless(MessageStatus == NetworkMessageStatus::Invalid, engine::name_of(MessageStatus)),
	    unless(MessageType == NetworkMessageType::Invalid, engine::name_of(MessageType)),
	    MessageEncrypted ? engine::Value(*MessageEncrypted).text() : std::string(),
	    unless(std::isnan(ResponseTime), engine::number_text(ResponseTime)),
	    unless(Time.is_none(), Time.text(DATE_TIME_FORMAT)),
	    MessageColor};
	std::string text = NETWORK_MESSAGE_STRING_PREFIX;
	for (size_t i = 0; i < fields.size(); ++i)
		if (LogEmptyFields || !fields[i].empty()) text.append(STRING_FORMAT_KEYS[i]).append(fields[i]);
	return text;
}

} // namespace hadrix

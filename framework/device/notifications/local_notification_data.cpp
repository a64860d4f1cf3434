#include "framework/device/notifications/local_notification_data.h"

#include "framework/runtime/text/mini_json_extensions.h"

namespace hadrix {

using engine::Date;
using engine::ValueMap;

LocalNotificationData LocalNotificationData::from_received(const ValueMap& received)
{
	const auto text_of = [&](const char* key) {
		const engine::Value* const value = received.find(key);
		return value ? value->get_or(std::string()) : std::string();
	};
	LocalNotificationData data{.Identifier = text_of(JSON_KEY_IDENTIFIER)};
	if (data.Identifier.empty()) return data;
	if (const engine::Value* const custom = received.find(JSON_KEY_CUSTOM_DATA))
		data.CustomData = custom->get_or(ValueMap());
	data.FireTime = Date::parse(text_of(JSON_KEY_FIRE_DATE), FIRE_DATE_FORMAT).value_or(Date());
	data.WasPressed = text_of(JSON_KEY_WAS_PRESSED) == "true";
	return data;
}

bool LocalNotificationData::is_valid() const
{
	return !Identifier.empty() && !FireTime.is_none() && FireTime != DATE_MAX;
}

std::string LocalNotificationData::get_data_json() const
{
	const ValueMap json{{JSON_KEY_FIRE_DATE, FireTime.text(FIRE_DATE_FORMAT)},
	                    {JSON_KEY_CUSTOM_DATA, CustomData},
	                    {JSON_KEY_IDENTIFIER, convert_string_for_native(Identifier)},
	                    {JSON_KEY_TICKER_TEXT, convert_string_for_native(TickerText)},
	                    {JSON_KEY_ALERT_TITLE, convert_string_for_native(AlertTitleText)},
	                    {JSON_KEY_ALERT_BODY, convert_string_for_native(AlertBodyText)},
	                    {JSON_KEY_ICON_NAME, convert_string_for_native(IconName)},
	                    {JSON_KEY_CHANNEL_ID, convert_string_for_native(ChannelId)},
	                    {JSON_KEY_CHANNEL_TITLE, convert_string_for_native(ChannelTitle)}};
	// Written member by member, because the JSON writer would sort the keys.
	std::string text;
	for (const auto& [key, value] : json)
		text +=
		    (text.empty() ? "{\"" : ", \"") + key + "\":" + MiniJsonExtensions::to_json(value).value_or("{}");
	return text + "}";
}

std::string LocalNotificationData::ToString() const
{
	const ValueMap lines{{"Identifier", Identifier},
	                     {"FireTime", FireTime.text()},
	                     {"ExpireTime", ExpireTime.text()},
	                     {"IsOutsideSchedulingRules", IsOutsideSchedulingRules},
	                     {"TickerText", TickerText},
	                     {"AlertTitleText", AlertTitleText},
	                     {"AlertBodyText", AlertBodyText},
	                     {"IconName", IconName},
	                     {"ChannelId", ChannelId},
	                     {"ChannelTitle", ChannelTitle},
	                     {"CustomData", CustomData.empty()
	                                        ? std::string()
	                                        : MiniJsonExtensions::to_json(CustomData).value_or("")},
	                     {"WasPressed", WasPressed}};
	std::string text;
	for (const auto& [name, value] : lines) text += (text.empty() ? "" : "\n") + name + ": " + value.text();
	return text;
}

} // namespace hadrix

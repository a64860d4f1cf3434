// One local notification, to be scheduled or as the device delivered it.
#pragma once

#include "engine/values/date.h"
#include "engine/values/value.h"

#include <string>
#include <vector>

namespace hadrix {

// Dates are the device's local time.
struct LocalNotificationData {
	static constexpr engine::Date DATE_MAX{engine::Date::MAX_TICKS};
	static constexpr const char* FIRE_DATE_FORMAT = "yyyy-MM-dd HH:m:ss"; // the plugin parses a single "m"
	static constexpr const char* JSON_KEY_FIRE_DATE = "fire_date";
	static constexpr const char* JSON_KEY_CUSTOM_DATA = "custom_data";
	static constexpr const char* JSON_KEY_IDENTIFIER = "identifier_name";
	static constexpr const char* JSON_KEY_TICKER_TEXT = "ticker_text";
	static constexpr const char* JSON_KEY_ALERT_TITLE = "alert_title";
	static constexpr const char* JSON_KEY_ALERT_BODY = "alert_body";
	static constexpr const char* JSON_KEY_ICON_NAME = "icon_name";
	static constexpr const char* JSON_KEY_CHANNEL_ID = "channel_id";
	static constexpr const char* JSON_KEY_CHANNEL_TITLE = "channel_title";
	static constexpr const char* JSON_KEY_WAS_PRESSED = "was_pressed";

	std::string Identifier = {};
	int32_t Priority = 0;                  // the higher one fires first when two are due together
	std::vector<int32_t> RepeatTimes = {}; // seconds after FireTime
	std::string AlertActionText = {};      // not sent to the plugin
	std::string AlertBodyText = {};
	std::string AlertTitleText = {};
	std::string TickerText = {};
	std::string IconName = {};
	std::string ChannelId = {};
	std::string ChannelTitle = {};
	engine::Date FireTime = {};
	engine::Date ExpireTime = DATE_MAX;    // the latest acceptable fire time
	bool IsOutsideSchedulingRules = false; // fires exactly at FireTime
	engine::ValueMap CustomData = {};
	bool WasPressed = false; // the player opened the game from it

	// Reads a delivered notification. Without an identifier, nothing else is read.
	static LocalNotificationData from_received(const engine::ValueMap& received);

	bool is_valid() const; // it has an identifier and a fire time
	std::string get_data_json() const;
	std::string ToString() const; // for the log
	// The Android plugin takes texts unchanged.
	static const std::string& convert_string_for_native(const std::string& text) { return text; }
};

using LocalNotificationList = std::vector<LocalNotificationData>;

} // namespace hadrix

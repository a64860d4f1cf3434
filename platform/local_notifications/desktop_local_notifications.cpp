#include "platform/local_notifications/desktop_local_notifications.h"

#include "engine/core/log.h"
#include "engine/system/files.h"
#include "engine/values/date.h"
#include "platform/recorder.h"

#include <nlohmann/json.hpp>

namespace platform {

using Json = nlohmann::ordered_json;

static constexpr const char* PLUGIN = "LocalNotifications";
static constexpr const char* FIRE_DATE_FORMAT = "yyyy-MM-dd HH:m:ss";

static std::string path() { return engine::data_folder() + "/" + DesktopLocalNotifications::FILE_NAME; }
static Json parse(const std::string& text) { return Json::parse(text, nullptr, /*allow_exceptions=*/false); }

static std::string text_of(const Json& notification, const char* key)
{
	const auto at = notification.find(key);
	return at != notification.end() && at->is_string() ? at->get<std::string>() : std::string();
}

void DesktopLocalNotifications::initialize()
{
	record(PLUGIN, "initialize");
	m_pending.clear();
	const Json stored = parse(engine::read_file(path()).value_or(""));
	if (stored.is_array())
		for (const Json& notification : stored) add(notification.dump());
}

void DesktopLocalNotifications::add(const std::string& notification)
{
	Json json = parse(notification);
	if (!json.is_object()) return;
	json.erase("custom_data");
	const std::string identifier = text_of(json, "identifier_name");
	std::erase_if(m_pending, [&](const Pending& pending) { return pending.identifier == identifier; });
	m_pending.push_back({identifier, text_of(json, "fire_date"), json.dump()});
}

void DesktopLocalNotifications::save() const
{
	Json stored = Json::array();
	for (const Pending& pending : m_pending) stored.push_back(parse(pending.json));
	const bool is_saved = m_pending.empty() ? engine::delete_recursively(path())
	                                        : engine::replace_file(path(), stored.dump(1, '\t'));
	if (!is_saved) engine::log_warning("The pending notifications could not be stored: " + path());
}

void DesktopLocalNotifications::schedule_local_notifications(const std::vector<std::string>& notifications)
{
	record(PLUGIN, "schedule_local_notifications",
	       {engine::Value(engine::ValueList(notifications.begin(), notifications.end()))});
	for (const std::string& notification : notifications) add(notification);
	save();
}

std::vector<std::string> DesktopLocalNotifications::get_all_received_local_notifications()
{
	record(PLUGIN, "get_all_received_local_notifications");
	std::erase_if(m_pending, [&](const Pending& pending) {
		const auto date = engine::Date::parse(pending.fire_date, FIRE_DATE_FORMAT);
		const bool is_due = date && *date <= engine::Date::now();
		if (is_due) m_delivered.push_back(pending.json);
		return is_due;
	});
	return m_delivered;
}

void DesktopLocalNotifications::cancel_all_local_notifications()
{
	record(PLUGIN, "cancel_all_local_notifications");
	m_pending.clear();
	save();
}

void DesktopLocalNotifications::clear_local_notifications()
{
	record(PLUGIN, "clear_local_notifications");
	m_delivered.clear();
	save();
}

std::unique_ptr<LocalNotifications> LocalNotifications::make_desktop()
{
	return std::make_unique<DesktopLocalNotifications>();
}

} // namespace platform

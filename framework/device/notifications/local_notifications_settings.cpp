/*
 * Loads the authored limits once, and keeps the on/off switch both in the preferences and in a
 * copy in memory.
 */
#include "framework/device/notifications/local_notifications_settings.h"

#include "engine/content/templates.h"
#include "engine/system/preferences.h"

namespace hadrix {

LocalNotificationsSettings* LocalNotificationsSettings::Instance()
{
	static const auto s_instance =
	    engine::load_record<LocalNotificationsSettings>("data/LocalNotificationsSettings");
	return s_instance.get();
}

bool LocalNotificationsSettings::NotificationsEnabled()
{
	// Reads the preference once. A missing entry counts as 1, so notifications are on until
	// switched off.
	if (!s_is_enabled) s_is_enabled = engine::Preferences::get_int(SAVE_KEY_SYSTEM_ENABLED, 1) == 1;
	return *s_is_enabled;
}

void LocalNotificationsSettings::set_NotificationsEnabled(bool is_enabled)
{
	s_is_enabled = is_enabled;
	engine::Preferences::set_int(SAVE_KEY_SYSTEM_ENABLED, is_enabled ? 1 : 0);
}

} // namespace hadrix

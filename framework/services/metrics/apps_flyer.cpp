#include "framework/services/metrics/apps_flyer.h"

#include "engine/system/preferences.h"
#include "engine/values/number_text.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/services/session/session_manager.h"
#include "platform/apps_flyer/qv_apps_flyer.h"

#include <cmath>

namespace hadrix {

using engine::Preferences;

static platform::QVAppsFlyer& plugin() { return platform::QVAppsFlyer::instance(); }

void AppsFlyer::initialize()
{
	if (std::exchange(s_initialized, true)) return;
	plugin().initialize(AppIDs::AppsFlyerDevelopmentKey().value_or(""),
	                    UserIDs::get_user_id(UserIDType::PlayerID));
	UserIDs::on_user_id_changed_event.add<&AppsFlyer::on_user_id_changed_listener>();
	s_last_heartbeat_time = DateTimeUtilities::binary_string_to_datetime(
	    Preferences::get_string(LAST_HEARTBEAT_SAVE_KEY), engine::Date());
	send_heartbeat_when_due();
	SessionManager::OnApplicationResumeEvent().add<&AppsFlyer::on_application_resume_listener>();
}

void AppsFlyer::on_user_id_changed_listener(UserIDType type)
{
	if (type == UserIDType::PlayerID) set_user_id(UserIDs::get_user_id(type));
}

void AppsFlyer::send_heartbeat_when_due()
{
	const engine::Date now = QVDateTime::Now();
	// A clock that was ahead once must not silence the heartbeat until that date.
	if (std::abs((now - s_last_heartbeat_time).total_seconds()) < HEARTBEAT_SECONDS) return;
	track_event(HEARTBEAT_EVENT_NAME);
	s_last_heartbeat_time = now;
	Preferences::set_string(LAST_HEARTBEAT_SAVE_KEY, DateTimeUtilities::datetime_to_binary_string(now));
}

void AppsFlyer::set_user_id(const std::string& user_id) { plugin().set_customer_id(user_id); }

void AppsFlyer::track_event(const std::string& event_name) { plugin().track_event(event_name, ""); }

void AppsFlyer::track_event(const std::string& event_name, const engine::ValueMap& parameters)
{
	plugin().track_event(event_name, JSONUtility::encode_json(parameters).value_or(""));
}

void AppsFlyer::track_event(const std::string& event_name, int32_t quantity)
{
	track_event(event_name, {{"af_quantity", quantity}});
}

void AppsFlyer::track_purchase(const std::string& currency_code, double local_price,
                               const std::string& usd_price)
{
	track_event("af_purchase", {{"af_currency", currency_code},
	                            {"af_revenue", engine::number_text(local_price)},
	                            {"af_price", usd_price}});
}

void AppsFlyer::track_player_level(int32_t level) { track_event("af_level_achieved", {{"af_level", level}}); }

} // namespace hadrix

/*
 * Connects the ad system to the QVIronSource plugin. initialize() waits for a connection, then
 * internal_setup() starts each enabled ad type and sets its flag, which request(), is_cached() and
 * enable() check before they use the plugin. Plugin events come back through the listeners that
 * add_relays() registers. A coroutine polls the offerwall's points; it needs both start() and the
 * offerwall's set-up, in either order. The flags and the cached answers are static, so they
 * outlive and span instances.
 */
#include "framework/ads/adapters/iron_source_adapter.h"

#include "engine/core/developer_build.h"
#include "framework/ads/ad_system.h"
#include "framework/ads/ad_system_core.h"
#include "framework/ads/adapters/qv_iron_source.h"
#include "framework/ads/adapters/qv_iron_source_android_callback.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/terms_of_service_manager.h"

namespace hadrix {

using engine::Date;

// ---- Set-up

void IronSourceAdapter::initialize()
{
	// Counting from now makes is_cached() return the stored answers, at first false, for five
	// seconds before it asks the plugin.
	s_last_video_cached_check_time = s_last_interstitial_cached_check_time = Date::now();
	QVIronSource::set_is_gdpr_consent_given(TermsOfServiceManager::IsGDPRPermissionGranted());
	if (NetworkStateManager::isConnected())
		internal_setup();
	else
		NetworkStateManager::OnConnectedEvent.add<&IronSourceAdapter::on_connected_listener>(this);
}

void IronSourceAdapter::on_connected_listener(bool is_connected)
{
	if (!is_connected) return;
	// Removed first, so that a later reconnection does not run the set-up again.
	NetworkStateManager::OnConnectedEvent.remove<&IronSourceAdapter::on_connected_listener>(this);
	internal_setup();
}

void IronSourceAdapter::internal_setup()
{
	const std::string user_id = UserIDs::get_user_id(m_user_id_type);
	UserIDs::on_user_id_changed_event.add<&IronSourceAdapter::on_user_id_changed_listener>(this);
	if (engine::is_developer_build()) QVIronSource::enable_logging();
	QVIronSource::init(AppIDs::get_string_id(ValidAppIDs::IronSourceAppKey).value_or(""), user_id);

	if (m_offer_wall_enabled) {
		add_relays(ServiceType::Offerwall);
		QVIronSource::init_offerwall(m_client_side_rewarding_enabled);
		s_offerwall_initialized = true;
		// An earlier start() only left m_start_called behind, because the offerwall was not ready;
		// it is made good here.
		if (m_start_called) start();
	}
	if (m_incent_video_enabled) {
		add_relays(ServiceType::IncentVideo);
		QVIronSource::init_incent_video(m_client_side_rewarding_enabled);
		s_incent_video_initialized = true;
	}
	if (m_interstitial_enabled) {
		add_relays(ServiceType::Interstitial);
		QVIronSource::init_interstitial();
		s_interstitial_initialized = true;
	}
	if (m_banner_enabled) {
		add_relays(ServiceType::Banner);
		QVIronSource::init_banner();
		s_banner_initialized = true;
	}
	finish_initialize();
	// Until s_banner_initialized was set, enable() refused banners, so the cycle is reset only
	// now.
	AdSystem::reset_banner_priority_cycle();
}

void IronSourceAdapter::add_relays(ServiceType type)
{
// The include expands this for the events in its list; the header uses the same list to define the
// listeners. Removing before adding keeps a repeated call from registering a listener twice.
#define AD_EVENT(Type, name, Event)                                                           \
	if (type == ServiceType::Type) {                                                          \
		QVIronSourceAndroidCallback::Event.remove<&IronSourceAdapter::name##_listener>(this); \
		QVIronSourceAndroidCallback::Event.add<&IronSourceAdapter::name##_listener>(this);    \
	}
#include "platform/ad_events.inc"
}

void IronSourceAdapter::on_user_id_changed_listener(UserIDType type)
{
	if (type == m_user_id_type) QVIronSource::set_user_id(UserIDs::get_user_id(type));
}

// ---- Full-screen ads

static std::string not_initialized_details()
{
	// The provider name must match the one in the profile: by it AdSystemCore::on_failed_to_load()
	// recognises the report and moves on to the next provider.
	const engine::ValueMap details{
	    {AdSystemCore::JSON_KEY_PROVIDER_NAME, IronSourceAdapter::ADAPTER_IDENTIFIER},
	    {AdSystemCore::JSON_KEY_PLACEMENT_ALIAS, ""},
	    {"Error", AdSystemCore::ERROR_QV_SYSTEM_NOT_INITIALIZED}};
	return MiniJsonExtensions::to_json(details).value_or("");
}

void IronSourceAdapter::request(ServiceType type, Text alias, Text id, bool cache)
{
	if (type == ServiceType::IncentVideo) {
		if (!s_incent_video_initialized) return IncentVideoFailedToLoadEvent(not_initialized_details());
		QVIronSource::request_incent_video(alias, id, cache);
	} else if (type == ServiceType::Interstitial) {
		if (!s_interstitial_initialized) return InterstitialFailedToLoadEvent(not_initialized_details());
		QVIronSource::request_interstitial(alias, id, cache);
	} else if (!cache) { // the offerwall cannot be cached
		if (!s_offerwall_initialized) return OfferwallFailedToLoadEvent(not_initialized_details());
		// Makes the points heartbeat quick again once its current wait ends: with the default
		// waits the next ones are 1, 2, 4, 8, 10 and 15 seconds, then 15 each time.
		m_heartbeat_index = 0;
		QVIronSource::show_offerwall(alias);
	}
}

// Asks the plugin again only when its last answer is old.
static bool throttled(bool (*ask)(), bool& answer, Date& time_of_answer)
{
	const Date now = Date::now();
	// An answer from 4 seconds ago is returned as it is; one from 6 seconds ago is replaced.
	if ((now - time_of_answer).total_seconds() > IronSourceAdapter::CACHED_CHECK_INTERVAL) {
		time_of_answer = now;
		answer = ask();
	}
	return answer;
}

bool IronSourceAdapter::is_cached(ServiceType type)
{
	if (type == ServiceType::IncentVideo && s_incent_video_initialized)
		return throttled(&QVIronSource::has_cached_incent_video, s_has_cached_video,
		                 s_last_video_cached_check_time);
	if (type == ServiceType::Interstitial && s_interstitial_initialized)
		return throttled(&QVIronSource::has_cached_interstitial, s_has_cached_interstitial,
		                 s_last_interstitial_cached_check_time);
	return false;
}

// ---- The offerwall's points

void IronSourceAdapter::start()
{
	if (!m_offer_wall_enabled) return;
	m_start_called = true;
	if (!s_offerwall_initialized || s_has_started) return;
	s_has_started = true;
	// Begins at the last wait; request() goes back to the first when it shows the offerwall. For
	// an empty list the subtraction wraps to the largest size_t, which take_heartbeat_wait()
	// clamps to the last default wait, 15 seconds.
	m_heartbeat_index = m_get_points_heartbeat_seconds.size() - 1;
	CoroutineManager::Instance().start_coroutine(this, "points_heartbeat_routine",
	                                             points_heartbeat_routine());
}

engine::Routine IronSourceAdapter::points_heartbeat_routine()
{
	while (true) {
		co_await engine::after(take_heartbeat_wait(m_get_points_heartbeat_seconds, m_heartbeat_index));
		QVIronSource::check_offerwall_account();
	}
}

// ---- Banners

bool IronSourceAdapter::enable(int32_t, AdSystemBannerPosition position, Text params_in)
{
	// The connection is checked again because it may have been lost since the set-up.
	if (!NetworkStateManager::isConnected() || !s_banner_initialized) return false;
	QVIronSource::create_banner(position, params_in);
	return true;
}

void IronSourceAdapter::disable() { QVIronSource::destroy_banner(); }
void IronSourceAdapter::show() { QVIronSource::show_banner(); }
void IronSourceAdapter::hide() { QVIronSource::hide_banner(); }
void IronSourceAdapter::next() { QVIronSource::refresh_banner(); }

} // namespace hadrix

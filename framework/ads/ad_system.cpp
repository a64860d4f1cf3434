/*
 * Static front of the ad system: it guards the calls, counts requests and failures as metrics, and
 * hands the work to the one AdSystemCore that initialize() creates. A show request goes through
 * show(), which checks start-up, the busy flag, the interstitial switch and the connection, then
 * calls the core's loader given by the request's Type. Refusals made here and failures raised by
 * the core meet in the same three failed events, so the game listens in one place. The busy flag
 * and its time-out are shared by the three full-screen types; cache and banner calls do not test
 * the flag.
 */
#include "framework/ads/ad_system.h"

#include "engine/values/format.h"
#include "framework/ads/ad_system_core.h"
#include "framework/runtime/device/qa_toolkit_game_options.h"
#include "framework/runtime/diagnostics/error_display_drawer.h"
#include "framework/runtime/scene/persistent_object.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/metrics/metrics_keys.h"
#include "framework/services/session/network_state_manager.h"

#include <utility>

namespace hadrix {

using engine::ValueMap;
using Keys = MetricsKeysAdSystem;
using ServiceType = AdMediation::ServiceType;
using Text = const std::string&;

engine::Event<>& AdSystem::OnInitializationCompleteEvent = AdSystemCore::on_initialization_complete_event;
// The three failed events are bound to this class's own events and not to the core's, because
// show() and cache() can refuse a request that never reaches the core. The other references go
// straight to the core.
AdEvent& AdSystem::OnInterstitialFailedEvent = on_interstitial_failed_event;
AdEvent& AdSystem::OnInterstitialLoadedEvent = AdSystemCore::on_interstitial_loaded_event;
AdEvent& AdSystem::OnInterstitialDisplayedEvent = AdSystemCore::on_interstitial_displayed_event;
AdEvent& AdSystem::OnInterstitialDismissedEvent = AdSystemCore::on_interstitial_dismissed_event;
engine::Event<>& AdSystem::OnInterstitialQuitCancelledEvent =
    AdSystemCore::on_interstitial_quit_cancelled_event;
AdEvent& AdSystem::OnIncentVideoFailedEvent = on_incent_video_failed_event;
AdEvent& AdSystem::OnIncentVideoLoadedEvent = AdSystemCore::on_incent_video_loaded_event;
AdEvent& AdSystem::OnIncentVideoDisplayedEvent = AdSystemCore::on_incent_video_displayed_event;
AdEvent& AdSystem::OnIncentVideoDismissedEvent = AdSystemCore::on_incent_video_dismissed_event;
AdRewardEvent& AdSystem::OnIncentVideoRewardGrantedEvent = AdSystemCore::on_incent_video_reward_granted_event;
AdRewardEvent& AdSystem::OnIncentVideoRewardFailedEvent = AdSystemCore::on_incent_video_reward_failed_event;
AdEvent& AdSystem::OnOfferwallFailedEvent = on_offerwall_failed_event;
AdEvent& AdSystem::OnOfferwallLoadedEvent = AdSystemCore::on_offerwall_loaded_event;
AdEvent& AdSystem::OnOfferwallDisplayedEvent = AdSystemCore::on_offerwall_displayed_event;
AdEvent& AdSystem::OnOfferwallDismissedEvent = AdSystemCore::on_offerwall_dismissed_event;
AdRewardEvent& AdSystem::OnOfferwallRewardGrantedEvent = AdSystemCore::on_offerwall_reward_granted_event;
AdRewardEvent& AdSystem::OnOfferwallRewardFailedEvent = AdSystemCore::on_offerwall_reward_failed_event;

// What differs between the requests for the three full-screen ad types.
struct AdSystem::Type {
	const char* metric_requested;
	const char* metric_failed;
	AdEvent& failed_event;
	// The result tells cache() whether the core accepted the request; show() ignores it, since its
	// caller learns the outcome from events.
	bool (AdSystemCore::*load)(Text alias, bool show_immediately, const AdRequestData& data);
};
const AdSystem::Type AdSystem::INTERSTITIAL{Keys::EVENT_INTERSTITIAL_REQUESTED,
                                            Keys::EVENT_INTERSTITIAL_FAILED_TO_LOAD,
                                            on_interstitial_failed_event, &AdSystemCore::load_interstitial};
const AdSystem::Type AdSystem::INCENT_VIDEO{Keys::EVENT_INCENT_VIDEO_REQUESTED,
                                            Keys::EVENT_INCENT_VIDEO_FAILED_TO_LOAD,
                                            on_incent_video_failed_event, &AdSystemCore::load_incent_video};
const AdSystem::Type AdSystem::OFFERWALL{Keys::EVENT_OFFERWALL_REQUESTED,
                                         Keys::EVENT_OFFERWALL_FAILED_TO_LOAD, on_offerwall_failed_event,
                                         &AdSystemCore::load_offerwall};

static void track(const char* name, ValueMap parameters, const AdRequestData& data)
{
	// The parameter is added only if the request carries data. If the data cannot be turned into
	// JSON, the parameter is still sent, with an empty text.
	if (data) parameters.set(Keys::PARAM_ADDITIONAL_DATA, MiniJsonExtensions::to_json(*data).value_or(""));
	Metrics::track_event_normal(MetricEventData(name, std::move(parameters)));
}

// ---- Start-up and profiles

AdSystem& AdSystem::Instance() { return persistent_component(s_instance, AD_SYSTEM_MANAGER_NAME); }
AdSystemCore& AdSystem::Core() { return *Instance().m_core; }

// The event is a template argument, so each instantiation is a separate plain function that
// add<>() can take as a listener without any object.
template<AdEvent& Event> void AdSystem::forward(Text provider, Text alias) { Event(provider, alias); }

void AdSystem::initialize()
{
	if (s_initialized) return;
	AdSystem& system = Instance();
	// This reference is what Core() dereferences, so it must be set before the first use of Core()
	// below.
	if (!system.m_core) system.m_core = &system.object().add<AdSystemCore>();

	// The flag is cleared before a failure is forwarded, so that its listeners can request another ad.
	for (AdEvent* const event :
	     {&AdSystemCore::on_incent_video_displayed_event, &AdSystemCore::on_incent_video_failed_event,
	      &AdSystemCore::on_offerwall_displayed_event, &AdSystemCore::on_offerwall_failed_event,
	      &AdSystemCore::on_interstitial_displayed_event, &AdSystemCore::on_interstitial_failed_event})
		event->add<&clear_ad_system_busy>();
	AdSystemCore::on_interstitial_failed_event.add<&forward<on_interstitial_failed_event>>();
	AdSystemCore::on_incent_video_failed_event.add<&forward<on_incent_video_failed_event>>();
	AdSystemCore::on_offerwall_failed_event.add<&forward<on_offerwall_failed_event>>();

	// Copied once, from what the core found while it connected its adapters. A later change in the
	// core would not show here.
	ImplementsInterstitials = Core().ImplementsInterstitials;
	ImplementsIncentVideos = Core().ImplementsIncentVideos;
	ImplementsOfferwalls = Core().ImplementsOfferwalls;
	ImplementsBanners = Core().ImplementsBanners;
	ErrorDisplayDrawer::s_is_banner_at_bottom = [] {
		return BannerVisible() && BannerPosition() == AdSystemBannerPosition::Bottom;
	};
	// Set last: until here the guarded calls still answer as if nothing had been started.
	s_initialized = true;
}

bool AdSystem::is_adapter_initialized(Text identity)
{
	return s_initialized && Core().is_sdk_initialized(identity);
}

std::vector<std::string> AdSystem::AdapterNames()
{
	return s_initialized ? Core().AdapterNames() : std::vector<std::string>();
}

bool AdSystem::request_profile(Text name) { return s_initialized && Core().request_profile(name); }
std::string AdSystem::CurrentProfile() { return s_initialized ? Core().CurrentProfileName() : ""; }

std::optional<AdSystemProfile::Placements> AdSystem::get_placements_for_service_type(ServiceType type)
{
	// No value means that the system is not started; an empty list means that it is started but
	// has no current profile, or that the profile has no such placement.
	if (!s_initialized) return std::nullopt;
	const AdSystemProfile* const profile = Core().CurrentProfile();
	return profile ? profile->get_placements(type) : AdSystemProfile::Placements();
}

// ---- Requests

// A request that is refused as disabled or offline leaves the busy flag set until the time-out.
void AdSystem::show(const Type& type, Text alias, const AdRequestData& data)
{
	using C = AdSystemCore;
	// Counted ahead of the checks, so refused requests are part of this metric too.
	track(type.metric_requested, {{Keys::PARAM_PLACEMENT, alias}}, data);
	if (!s_initialized)
		return fail(type, C::PROVIDER_NOT_INITIALIZED, C::ERROR_QV_SYSTEM_NOT_INITIALIZED, alias);
	// Both refusals so far return before the flag and the time-out are touched, so a second
	// request cannot disturb the one under way.
	if (s_is_busy) return fail(type, C::PROVIDER_IS_BUSY, C::ERROR_QV_SYSTEM_IS_BUSY, alias);

	AdSystem& system = Instance();
	s_is_busy = true;
	// The time-out starts before the load because the core may raise its failed event inside the
	// load call. clear_ad_system_busy() then finds a running routine to stop; started afterwards,
	// the routine would outlive its request and could clear the flag of the next one.
	system.m_timeout_routine.start(&system, system.ad_system_busy_waiter());
	// The three Type constants are told apart by address. Only interstitials have a switch that
	// turns them off.
	if (&type == &INTERSTITIAL && system.m_interstitials_disabled_ref_count > 0)
		return fail(type, C::PROVIDER_DISABLED, C::ERROR_QV_DEBUG_MODE, alias);
	if (!NetworkStateManager::isConnected())
		return fail(type, C::PROVIDER_NOT_CONNECTED, C::ERROR_QV_NOT_CONNECTED, alias, data);
	(Core().*type.load)(alias, /*show_immediately=*/true, data);
}

bool AdSystem::cache(const Type& type, Text alias)
{
	// Loading ahead does not test the busy flag, the disable count or the connection here, so it
	// can be asked for while another ad is being shown.
	if (s_initialized) return (Core().*type.load)(alias, /*show_immediately=*/false, std::nullopt);
	fail(type, AdSystemCore::PROVIDER_NOT_INITIALIZED, AdSystemCore::ERROR_QV_SYSTEM_NOT_INITIALIZED, alias);
	return false;
}

void AdSystem::fail(const Type& type, const char* provider, const char* error, Text alias,
                    const AdRequestData& data)
{
	track(type.metric_failed,
	      {{Keys::PARAM_PROVIDER, provider}, {Keys::PARAM_PLACEMENT, alias}, {Keys::PARAM_ERROR, error}},
	      data);
	// This raises the event of this class, to which clear_ad_system_busy() is not attached. A
	// refusal as busy therefore leaves the running request's flag alone.
	type.failed_event(provider, alias);
}

engine::Routine AdSystem::ad_system_busy_waiter()
{
	// If neither a displayed nor a failed event arrives, requests are blocked for this long, 4
	// seconds by default, and not for good.
	co_await engine::after(m_ad_system_busy_timeout);
	s_is_busy = false;
}

void AdSystem::clear_ad_system_busy(Text, Text)
{
	// The exchange makes repeated events harmless: only the first one after a request finds the
	// flag set and stops the routine. An event that comes after the time-out changes nothing.
	if (std::exchange(s_is_busy, false)) Instance().m_timeout_routine.stop();
}

void AdSystem::set_AdSystemBusyTimeout(float seconds)
{
	// Zero is accepted. A NaN fails the comparison and is ignored like a negative value.
	if (seconds >= 0) Instance().m_ad_system_busy_timeout = seconds;
}

// ---- Interstitials

bool AdSystem::has_cached_interstitial(Text alias)
{
	return s_initialized && Core().has_cached_interstitial(alias);
}
bool AdSystem::cache_interstitial(Text alias) { return cache(INTERSTITIAL, alias); }
void AdSystem::show_interstitial(Text alias, const AdRequestData& data) { show(INTERSTITIAL, alias, data); }
bool AdSystem::is_interstitial_active() { return s_initialized && Core().is_interstitial_active(); }
void AdSystem::disable_interstitials() { ++Instance().m_interstitials_disabled_ref_count; }

void AdSystem::enable_interstitials()
{
	// The count stops at zero, so a surplus enable cannot cancel a later disable: enable, then
	// disable gives 1, and interstitials are off.
	if (int32_t& count = Instance().m_interstitials_disabled_ref_count; count > 0) --count;
}

void AdSystem::quit_game()
{
	// Without a started core there is no last interstitial to wait for, so the loop is told to
	// quit directly.
	if (s_initialized)
		Core().quit_game();
	else
		engine::Loop::current().quit();
}

std::string AdSystem::QuitInterstitialPlacement()
{
	return s_initialized ? Core().QuitInterstitialPlacement() : "";
}

void AdSystem::set_quit_interstitial_placement(Text alias)
{
	// Before initialize() the alias is dropped, not kept for later.
	if (s_initialized) Core().set_QuitInterstitialPlacement(alias);
}

// ---- Rewarded videos and offerwalls

bool AdSystem::has_cached_incent_video(Text alias)
{
	return s_initialized && Core().has_cached_incent_video(alias);
}
bool AdSystem::cache_incent_video(Text alias) { return cache(INCENT_VIDEO, alias); }
void AdSystem::show_incent_video(Text alias, const AdRequestData& data) { show(INCENT_VIDEO, alias, data); }
bool AdSystem::is_incent_video_active() { return s_initialized && Core().is_incent_video_active(); }

void AdSystem::start_offerwall()
{
	// Tests for the core itself and not for s_initialized, so the call already works from a
	// listener that runs while initialize() is still finishing.
	if (Instance().m_core) Core().start_offerwall();
}
bool AdSystem::has_cached_offerwall(Text alias)
{
	return s_initialized && Core().has_cached_offerwall(alias);
}
bool AdSystem::cache_offerwall(Text alias) { return cache(OFFERWALL, alias); }
void AdSystem::show_offerwall(Text alias, const AdRequestData& data) { show(OFFERWALL, alias, data); }
bool AdSystem::is_offerwall_active() { return s_initialized && Core().is_offerwall_active(); }

// ---- Banners

bool AdSystem::enable_banner(Text alias, const AdRequestData& data)
{
	// The stored position is handed over only here, which is why a banner that is already enabled
	// does not follow set_banner_position().
	return s_initialized && Core().enable_banner(alias, Instance().m_banner_position, data);
}

void AdSystem::disable_banner()
{
	if (s_initialized) Core().disable_banner();
}

// Banner requests are counted under the interstitials' metric.
void AdSystem::show_banner()
{
	track(Keys::EVENT_INTERSTITIAL_REQUESTED, {{Keys::PARAM_PLACEMENT, ""}}, std::nullopt);
	// A refusal here is silent: unlike show(), it raises no failed event and sends no failure
	// metric.
	if (s_initialized && NetworkStateManager::isConnected()) Core().show_banner();
}

void AdSystem::hide_banner()
{
	if (s_initialized) Core().hide_banner();
}

void AdSystem::next_banner()
{
	if (s_initialized) Core().next_banner();
}

void AdSystem::reset_banner_priority_cycle()
{
	if (s_initialized) Core().reset_banner_priority_cycle();
}

void AdSystem::set_banner_position(AdSystemBannerPosition position)
{
	Instance().m_banner_position = position;
}

AdSystemBannerPosition AdSystem::BannerPosition()
{
	// A position set before initialize() is stored and will be used by the first enable_banner(),
	// though this reports Bottom until then.
	return s_initialized ? Instance().m_banner_position : AdSystemBannerPosition::Bottom;
}

bool AdSystem::BannerEnabled() { return s_initialized && Core().BannerEnabled(); }
bool AdSystem::BannerActive() { return s_initialized && Core().BannerActive(); }
bool AdSystem::BannerVisible() { return s_initialized && Core().BannerVisible(); }
std::string AdSystem::CurrentBanner() { return s_initialized ? Core().CurrentBanner() : ""; }

// ---- Metrics and QA

void AdSystem::add_generic_metric_parameter_keys(const std::vector<std::string>& keys)
{
	// Calls a static function of the core, so keys can be registered before initialize().
	for (Text key : keys) AdSystemCore::add_generic_metric_parameter_key(key);
}

void AdSystem::debug_set_force_fail_ads(ServiceType type, bool is_enabled, bool is_exported)
{
	// The flags are plain statics and can be set before initialize(). A Banner matches none of the
	// three tests, but its option is still stored if exported.
	if (type == ServiceType::Interstitial) DebugFailInterstitials = is_enabled;
	if (type == ServiceType::IncentVideo) DebugFailIncentVideo = is_enabled;
	if (type == ServiceType::Offerwall) DebugFailOfferwall = is_enabled;
	if (is_exported)
		QAToolkitGameOptions::set_option(
		    engine::format(OPTIONS_KEY_DISABLE_ADS_FORMAT, engine::name_of(type)), is_enabled);
}

} // namespace hadrix

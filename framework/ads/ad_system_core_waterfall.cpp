// Loading and showing interstitials, videos and offerwalls through the providers of a placement.
#include "engine/core/loop.h"
#include "framework/ads/ad_system.h"
#include "framework/ads/ad_system_core.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/services/metrics/metrics_keys.h"

namespace hadrix {

using Keys = MetricsKeysAdSystem;

static constexpr const char* PROVIDER_AUTO_FAIL = "AutoFail";
static constexpr float AUTO_FAIL_SECONDS = 1;

// The three descriptions are function-local statics, so the returned reference stays valid after
// the call; load() relies on this when its delayed callback holds one. A type other than
// Interstitial and IncentVideo gets the offerwall's.
const AdSystemCore::FullScreenType& AdSystemCore::type_of(const Request& request)
{
	static const FullScreenType INTERSTITIAL{AdSystem::DebugFailInterstitials,
	                                         Keys::EVENT_INTERSTITIAL_FAILED_TO_LOAD,
	                                         on_interstitial_failed_event, on_interstitial_dismissed_event};
	static const FullScreenType INCENT_VIDEO{AdSystem::DebugFailIncentVideo,
	                                         Keys::EVENT_INCENT_VIDEO_FAILED_TO_LOAD,
	                                         on_incent_video_failed_event, on_incent_video_dismissed_event};
	static const FullScreenType OFFERWALL{AdSystem::DebugFailOfferwall, Keys::EVENT_OFFERWALL_FAILED_TO_LOAD,
	                                      on_offerwall_failed_event, on_offerwall_dismissed_event};
	if (request.type == ServiceType::Interstitial) return INTERSTITIAL;
	return request.type == ServiceType::IncentVideo ? INCENT_VIDEO : OFFERWALL;
}

IFullScreenAd* AdSystemCore::get_full_screen_sdk(ServiceType type,
                                                 const AdMediation::Provider& provider) const
{
	if (!provider) return nullptr;
	if (type == ServiceType::Interstitial) return get_sdk_as<IInterstitial>(provider->m_provider);
	if (type == ServiceType::IncentVideo) return get_sdk_as<IIncentVideo>(provider->m_provider);
	return get_sdk_as<IOfferwall>(provider->m_provider);
}

// True means that an adapter took the request or that a failure is being forced; an outcome then
// arrives through events. On false the failed event has already been raised, inside this call.
bool AdSystemCore::load(Request& request, Text alias, bool show_immediately, const AdRequestData& data)
{
	const FullScreenType& type = type_of(request);
	if (type.is_forced_to_fail) {
		if (type.failed_event.has_listeners())
			CoroutineHelper::wait_to_call(
			    this, [&type, alias] { type.failed_event(PROVIDER_AUTO_FAIL, alias); }, AUTO_FAIL_SECONDS);
		return true;
	}
	const auto fail = [&](const char* provider, const char* error) {
		const engine::ValueMap parameters{
		    {Keys::PARAM_PROVIDER, provider}, {Keys::PARAM_PLACEMENT, alias}, {Keys::PARAM_ERROR, error}};
		Metrics::track_event_normal(MetricEventData(type.metric_failed_to_load, parameters));
		type.failed_event(provider, alias);
		return false;
	};

	if (!m_curr_profile) return fail(PROVIDER_NO_PROFILE, ERROR_QV_NO_PROFILE);
	request.mediation = m_curr_profile->get_mediation(alias, request.type);
	if (!request.mediation) return fail(PROVIDER_NO_MEDIATION, ERROR_QV_NO_MEDIATION);
	// try_next() reads this to repeat the same operation with a later provider: a load with
	// show_immediately true stores false, and try_next() negates it back to true.
	request.mediation->m_cache_placement = !show_immediately;
	request.provider = request.mediation->get_first_provider();
	if (!request.provider) return fail(PROVIDER_NO_PROVIDER, ERROR_QV_NO_PROVIDER);
	// Must come before the adapter is called, because a failure inside that call already runs
	// track_metrics() on this request.
	split_additional_data(request, data);
	return show_or_cache(request, show_immediately) ||
	       fail(PROVIDER_NO_AD_WRAPPER, ERROR_QV_COULD_NOT_FIND_AD_WRAPPER);
}

// Leaves the placement's current priority alone, because a request may be under way.
bool AdSystemCore::has_cached(ServiceType type, Text alias) const
{
	const auto placement = m_curr_profile ? m_curr_profile->get_mediation(alias, type) : nullptr;
	if (!placement) return false;
	for (int32_t priority = placement->get_highest_priority(); priority != AdMediation::NO_PRIORITY;
	     priority = placement->get_next_highest_priority(priority)) {
		const AdMediation::Provider provider = placement->pick_provider(priority);
		IFullScreenAd* const adapter = get_full_screen_sdk(type, provider);
		if (adapter && adapter->has_cached(provider->m_provider_placement_id.value_or(""))) return true;
	}
	return false;
}

// The adapter may fail inside the call, which moves the request on or ends it. Nothing may be set after it.
bool AdSystemCore::show_or_cache(Request& request, bool show_immediately)
{
	IFullScreenAd* const adapter = get_full_screen_sdk(request.type, request.provider);
	if (!adapter) return false;
	// Copies, because a failure inside the adapter's call can replace request.provider through
	// try_next() while the adapter still uses these strings.
	const std::string alias = request.mediation->PlacementAlias();
	const std::string id = request.provider->m_provider_placement_id.value_or("");
	if (show_immediately) {
		// Set afterwards, this would undo the set_active(false) of a request that ended inside
		// show(), and the banner would stay hidden.
		set_active(request, true);
		adapter->show(alias, id);
	} else
		adapter->cache(alias, id);
	return true;
}

// Returns false when no provider is left or the next one has no adapter. Adapters that fail at
// once nest these calls: show_or_cache() leads to on_failed_to_load(), which comes back here for
// the following provider.
bool AdSystemCore::try_next(Request& request)
{
	if (request.mediation) {
		request.provider = request.mediation->get_next_provider();
		if (show_or_cache(request, !request.mediation->m_cache_placement)) return true;
	}
	if (request.type == ServiceType::Interstitial && QuitOnInterstitial) engine::Loop::current().quit();
	return false;
}

void AdSystemCore::set_active(Request& request, bool is_active)
{
	if (request.type == ServiceType::IncentVideo) save_video_display_attempt(is_active);
	request.is_active = is_active;
	if (is_active)
		hide_banner_internal();
	else
		show_banner_internal();
}

// Metrics are recorded even for a report that does not belong to the current request. The failed
// event is raised only when try_next() finds no successor.
void AdSystemCore::on_failed_to_load(Request& request, Text text)
{
	const FullScreenType& type = type_of(request);
	track_metrics(request, text, type.metric_failed_to_load, MetricsLevel::Normal);
	if (!request.mediation || !request.provider) return;

	const engine::Value details = parse_event_details_json(text);
	// With provider name "IronSource" and alias "video" this gives "IronSource_video". It starts
	// with the request's provider "IronSource", so the report counts; if the request's provider
	// were "A", the report would be ignored as coming from another one.
	const std::string reporter = details[JSON_KEY_PROVIDER_NAME].get_or(std::string()) + "_" +
	                             details[JSON_KEY_PLACEMENT_ALIAS].get_or(std::string());
	// When a later provider fails inside try_next(), the nested call raises the event and
	// try_next() still returns true here, so listeners hear of the failure once.
	if (!reporter.starts_with(request.provider->m_provider) || try_next(request)) return;
	// The request is closed before listeners run, because a listener may start a new load on the
	// same request, which a later set_active(false) would mark as inactive.
	set_active(request, false);
	raise(type.failed_event, text);
}

void AdSystemCore::on_dismissed(Request& request, Text text)
{
	set_active(request, false);
	raise(type_of(request).dismissed_event, text);
}

void AdSystemCore::raise(const AdEvent& event, Text text)
{
	const engine::Value details = parse_event_details_json(text);
	event(details[JSON_KEY_PROVIDER_NAME].get_or(std::string()),
	      details[JSON_KEY_PLACEMENT_ALIAS].get_or(std::string()));
}

void AdSystemCore::on_application_pause(bool)
{
	// A dismissal clears neither provider nor mediation, so the adapter last used still hears of
	// pauses when no ad is on screen.
	for (const Request* const request : {&m_interstitial, &m_incent_video, &m_offerwall})
		if (IFullScreenAd* const adapter = get_full_screen_sdk(request->type, request->provider))
			if (request->mediation) adapter->on_pause();
}

void AdSystemCore::on_application_resume(bool)
{
	for (const Request* const request : {&m_interstitial, &m_incent_video, &m_offerwall})
		if (IFullScreenAd* const adapter = get_full_screen_sdk(request->type, request->provider))
			if (request->mediation) adapter->on_unpause();
}

} // namespace hadrix

// Loading and showing the wall.
#include "engine/core/loop.h"
#include "engine/values/number_text.h"
#include "framework/ads/ad_system_core.h"
#include "framework/ads/adapters/tapjoy_adapter.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/services/metrics/metrics_keys.h"
#include "platform/tapjoy/tapjoy_client.h"

#include <utility>

namespace hadrix {

using engine::ValueMap;
using platform::TapjoyClient;
using Keys = MetricsKeysTapjoy;

// Accepts a null placement, so the listeners can use the name in metrics and as a map key without
// a test of their own.
static std::string name_of(const TapjoyClient::Placement& placement)
{
	return placement ? placement->name : "unknown";
}

// Returns before the wall opens. The content is requested here, and a routine opens the wall when
// it is ready or reports a timeout.
void TapjoyAdapter::show(Text placement_alias, Text placement_id)
{
	// Sends the heartbeat back to the first of its waits and restarts the time that is reported
	// with a reward. This happens even if the wall then fails to open.
	m_heartbeat_index = 0;
	m_heartbeat_elapsed = 0;
	// Set before the connection is tested, because the failure event is built from them. Later
	// view and reward events carry them too.
	m_current_placement_alias = placement_alias;
	m_current_placement_id = placement_id;
	if (!IsConnected()) {
		refresh_additional_data();
		track_placement(Keys::EVENT_NOT_CONNECTED, placement_id);
		return fail(current_details(), AdSystemCore::ERROR_QV_NOT_CONNECTED);
	}
	const Placement placement = get_placement(placement_id);
	request_content(placement);
	// One routine waits at a time. A show() during the wait still requests its content, but the
	// waiting routine opens the placement it was started with.
	if (m_waiting_on_content_to_show) return;
	// Set before the start: a routine that runs at once and finds the content ready clears the
	// flag itself, and setting it afterwards would leave it on.
	m_waiting_on_content_to_show = true;
	const bool is_started = CoroutineManager::Instance().start_coroutine(
	    this, "show_when_content_available_routine", show_when_content_available_routine(placement));
	// Without this, a failed start would make later calls of show() return early for good.
	if (!is_started) m_waiting_on_content_to_show = false;
}

// The placement is taken by value, so that the routine shares ownership of it across its waits.
engine::Routine TapjoyAdapter::show_when_content_available_routine(Placement placement)
{
	// Looks once a second, at 0, 1 and so on up to 19 seconds, and gives up after the wait that
	// follows the 20th look. The connection is tested each time because it may be lost meanwhile.
	for (double waited = 0; waited < CONTENT_READY_TIMEOUT; waited += CONTENT_READY_COOLDOWN) {
		if (IsConnected() && placement->is_content_ready) {
			TapjoyClient::instance().show_content(placement);
			m_waiting_on_content_to_show = false;
			co_return;
		}
		co_await engine::after(CONTENT_READY_COOLDOWN);
	}
	refresh_additional_data();
	track_placement(Keys::EVENT_CONTENT_NOT_READY, placement->name);
	fail(current_details(), AdSystemCore::ERROR_QV_TIMEOUT);
	m_waiting_on_content_to_show = false;
}

void TapjoyAdapter::cache(Text placement_alias, Text placement_id)
{
	// Built from the arguments, since caching must not replace the current placement that the
	// events of an open wall refer to.
	const ValueMap details = details_of(placement_alias, placement_id);
	if (!IsConnected()) return fail(details, AdSystemCore::ERROR_QV_NOT_CONNECTED);
	const Placement placement = get_placement(placement_id);
	// Content that is ready is announced at once, and a new request is sent all the same unless
	// one is pending.
	if (placement->is_content_ready) raise(OfferwallLoadedEvent, details);
	request_content(placement);
}

bool TapjoyAdapter::has_cached(Text placement_id)
{
	// A lookup with find() does not create a placement merely because someone asked about it.
	const auto found = m_offerwall_placements.find(placement_id);
	return IsConnected() && found != m_offerwall_placements.end() && found->second->is_content_ready;
}

TapjoyAdapter::Placement TapjoyAdapter::get_placement(Text placement_id)
{
	// A new id gives a null entry, and because this is a reference into the map, the assignment
	// below stores the placement for later calls.
	Placement& placement = m_offerwall_placements[placement_id];
	if (!placement) placement = TapjoyClient::instance().make_placement(placement_id);
	return placement;
}

// Does nothing while a request for the placement is pending.
void TapjoyAdapter::request_content(const Placement& placement)
{
	// emplace() tests and records in one step: it inserts nothing if the name already has a start
	// time. The ready and failed listeners remove the entry, which lets the next request through.
	if (placement && m_request_start_times.emplace(placement->name, now()).second)
		TapjoyClient::instance().request_content(placement);
}

void TapjoyAdapter::raise_with_action(const AdDetailsEvent& event, ValueMap details, const char* action)
{
	// Raised before the action name is added, so only the tracking event carries it.
	raise(event, details);
	details.set(AdSystemCore::JSON_KEY_EVENT_NAME, action);
	raise(TrackOfferwallActionEvent, details);
}

void TapjoyAdapter::fail(ValueMap details, const char* error_code,
                         const std::optional<std::string>& sdk_error)
{
	details.set(AdSystemCore::JSON_KEY_ERROR_CODE_QV, error_code);
	if (sdk_error) details.set(AdSystemCore::JSON_KEY_SDK_ERROR_MESSAGE, *sdk_error);
	raise_with_action(OfferwallFailedToLoadEvent, std::move(details),
	                  MetricsKeysAdSystem::EVENT_OFFERWALL_FAILED_TO_LOAD);
}

// ---- What the client reports

void TapjoyAdapter::on_content_ready_listener(const Placement& placement)
{
	// Taking the entry out ends the pending request and yields its start time. Requested at 12 and
	// ready at 14.5 gives 2.5 seconds; without an entry the duration is -1.
	const auto request = m_request_start_times.extract(name_of(placement));
	const auto duration = float(request ? now() - request.mapped() : -1);
	refresh_additional_data({{Keys::JSON_PARAM_REQUEST_DURATION, engine::number_text(duration)}});
	track_placement(Keys::EVENT_CONTENT_READY, name_of(placement));
}

void TapjoyAdapter::on_request_failed_listener(const Placement& placement, Text error)
{
	// If the entry stayed, request_content() would take the request as still pending and never ask
	// for this placement again.
	m_request_start_times.erase(name_of(placement));
	refresh_additional_data({{Keys::JSON_PARAM_ERROR_MSG, error}});
	track(Keys::EVENT_FAILED_TO_LOAD, name_of(placement));
	fail(current_details(), AdSystemCore::ERROR_QV_SDK_REPORTED_ERROR, error);
}

void TapjoyAdapter::on_view_opened_listener(const Placement&)
{
	raise_with_action(OfferwallDisplayedEvent, current_details(),
	                  MetricsKeysAdSystem::EVENT_OFFERWALL_DISPLAYED);
	s_is_view_showing = true;
}

void TapjoyAdapter::on_view_closed_listener(const Placement& placement)
{
	// Asks at once instead of waiting for the heartbeat, as the player may have earned points on
	// the wall. A request that is still unanswered and under 10 seconds old is not repeated.
	request_balance();
	raise_with_action(OfferwallDismissedEvent, current_details(),
	                  MetricsKeysAdSystem::EVENT_OFFERWALL_DISMISSED);
	// The flag changes after the events, as it does on opening, so a handler called directly by
	// the dismissed event still sees the view as showing.
	s_is_view_showing = false;
	// Requests content for the next show(); a null placement is ignored.
	request_content(placement);
}

} // namespace hadrix

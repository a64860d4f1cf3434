// The connection, the pay-per-engagement actions, and what the adapter reports.
#include "framework/ads/adapters/tapjoy_adapter.h"

#include "engine/core/developer_build.h"
#include "engine/system/preferences.h"
#include "engine/values/number_text.h"
#include "framework/ads/ad_system_core.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/metrics/metrics_keys.h"
#include "framework/services/session/terms_of_service_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "platform/tapjoy/tapjoy_client.h"

#include <algorithm>
#include <sstream>
#include <utility>

namespace hadrix {

using engine::Preferences;
using engine::Value;
using engine::ValueMap;
using platform::TapjoyClient;

// The retry is started and stopped by this name, so both places must use the same one.
static constexpr const char* CONNECT_ROUTINE = "connect_to_tapjoy_routine";

bool TapjoyAdapter::IsConnected() { return TapjoyClient::instance().is_connected(); }
bool TapjoyAdapter::HasOffers() { return TapjoyClient::instance().has_offers(); }
std::string TapjoyAdapter::SupportURL() { return TapjoyClient::instance().support_url(); }

// Initialization is finished in on_connect_succeeded_listener(): at once if the client is already
// connected, otherwise when a connection attempt succeeds.
void TapjoyAdapter::initialize()
{
	TapjoyClient& client = TapjoyClient::instance();
	// The consent is handed over before connect(), so the client knows it when the connection is
	// made.
	client.set_subject_to_gdpr(ABVariables::GDPR_PROMPT_ENABLED.Value());
	client.set_user_consent(TermsOfServiceManager::IsGDPRPermissionGranted() ? "1" : "0");
	client.prepare_android_binding();
	if (IsConnected())
		on_connect_succeeded_listener();
	else {
		// Both listeners are added before connect(), so that even an immediate answer reaches
		// them.
		client.on_connect_succeeded_event.add<&TapjoyAdapter::on_connect_succeeded_listener>(this);
		client.on_connect_failed_event.add<&TapjoyAdapter::on_connect_failed_listener>(this);
		connect();
	}
	if (engine::is_developer_build()) client.enable_debug_logging();

	// The client's purchase and reward requests are ignored.
	client.on_content_shown_event.add<&TapjoyAdapter::on_view_opened_listener>(this);
	client.on_content_dismissed_event.add<&TapjoyAdapter::on_view_closed_listener>(this);
	client.on_content_ready_event.add<&TapjoyAdapter::on_content_ready_listener>(this);
	client.on_request_failed_event.add<&TapjoyAdapter::on_request_failed_listener>(this);
	refresh_additional_data();
	// While the advertiser id is unknown there is no key to read from. This call then only
	// registers for the id, and the totals are loaded when it arrives.
	load_lifetime_total();
}

void TapjoyAdapter::shutdown()
{
	TapjoyClient& client = TapjoyClient::instance();
	client.on_content_shown_event.remove<&TapjoyAdapter::on_view_opened_listener>(this);
	client.on_content_dismissed_event.remove<&TapjoyAdapter::on_view_closed_listener>(this);
	client.on_content_ready_event.remove<&TapjoyAdapter::on_content_ready_listener>(this);
	client.on_request_failed_event.remove<&TapjoyAdapter::on_request_failed_listener>(this);
	stop_points();
	// A retry may be waiting out its delay, and would otherwise call connect() after the shutdown.
	CoroutineManager::Instance().stop_coroutine(this, CONNECT_ROUTINE);
}

// ---- The connection

void TapjoyAdapter::connect() { TapjoyClient::instance().connect(AppIDs::TapjoySdkKey().value_or("")); }

// A failure schedules one new attempt, and if that fails too this listener schedules the next.
// There is no limit on attempts; the count goes into the diagnostic data of the metrics.
void TapjoyAdapter::on_connect_failed_listener()
{
	++m_connection_failures;
	refresh_additional_data();
	if (!m_connected_to_tapjoy_once)
		CoroutineManager::Instance().start_coroutine(this, CONNECT_ROUTINE, connect_to_tapjoy_routine());
}

engine::Routine TapjoyAdapter::connect_to_tapjoy_routine()
{
	// The delay comes first because the routine starts right after a failure. It makes a single
	// attempt and ends, leaving any further one to the failure listener.
	co_await engine::after(CONNECTION_TIMEOUT);
	connect();
}

void TapjoyAdapter::on_connect_succeeded_listener()
{
	TapjoyClient& client = TapjoyClient::instance();
	m_connected_to_tapjoy_once = true;
	// Removed at the first success, so that a later one does not finish the initialization again.
	client.on_connect_succeeded_event.remove<&TapjoyAdapter::on_connect_succeeded_listener>(this);
	client.on_connect_failed_event.remove<&TapjoyAdapter::on_connect_failed_listener>(this);
	if (m_user_id_type != UserIDType::INVALID) {
		// The event tells only of changes from now on, so an id that is already known has to be
		// passed on directly.
		on_user_id_changed_listener(m_user_id_type);
		UserIDs::on_user_id_changed_event.add<&TapjoyAdapter::on_user_id_changed_listener>(this);
	}
	send_completed_actions();
	// A start() that came before the connection only set m_start_called and returned, so it is
	// repeated now that it can get through.
	if (m_start_called && !s_has_started) start();
	finish_initialize();
}

void TapjoyAdapter::on_user_id_changed_listener(UserIDType type)
{
	// The event reports changes of other id types too; the network gets the configured type alone.
	if (type == m_user_id_type) TapjoyClient::instance().set_user_id(UserIDs::get_user_id(type));
}

void TapjoyAdapter::on_level_change(int32_t level)
{
	// Unlike an action, a level that changes without a connection is not queued.
	if (IsConnected()) TapjoyClient::instance().set_user_level(level);
}

// ---- Pay-per-engagement actions

// Each entry of the list is "key:id".
void TapjoyAdapter::setup_ppe_action_ids()
{
	// An empty optional means that the list has not been read yet, while an empty map means that
	// it held no usable entry. The list is therefore read once.
	if (s_action_ids) return;
	s_action_ids.emplace();
	for (Text entry : AppIDs::TapjoyPayPerActionIDs()) {
		// "jump:42" maps jump to 42, while "jump" and "jump:4:2" are skipped. "jump:" is kept with
		// an empty id, which is_action_valid() rejects. If a key occurs twice, the later entry
		// wins.
		if (std::ranges::count(entry, ':') != 1) continue;
		const size_t colon = entry.find(':');
		(*s_action_ids)[entry.substr(0, colon)] = entry.substr(colon + 1);
	}
}

bool TapjoyAdapter::is_action_valid(Text action_key)
{
	setup_ppe_action_ids();
	const auto found = s_action_ids->find(action_key);
	return found != s_action_ids->end() && !found->second.empty();
}

void TapjoyAdapter::action_complete(Text action_key)
{
	// This check also fills s_action_ids, without which the access below would fail.
	if (!is_action_valid(action_key)) return;
	Text id = s_action_ids->at(action_key);
	// Without a connection the id is appended to the stored queue: after the actions 7 and 9 an
	// empty queue has become "|7|9". An action completed twice is queued twice.
	if (IsConnected())
		TapjoyClient::instance().report_action(id);
	else
		Preferences::set_string(TAPJOY_QUEUED_PPE_EVENTS_SAVE_KEY,
		                        Preferences::get_string(TAPJOY_QUEUED_PPE_EVENTS_SAVE_KEY) + "|" + id);
}

void TapjoyAdapter::send_completed_actions()
{
	if (!IsConnected()) return;
	std::istringstream queued(Preferences::get_string(TAPJOY_QUEUED_PPE_EVENTS_SAVE_KEY));
	bool has_sent = false;
	for (std::string id; std::getline(queued, id, '|');) {
		// The queue begins with a separator, so its first piece is empty: "|7|9" splits into an
		// empty text, 7 and 9.
		if (id.empty()) continue;
		TapjoyClient::instance().report_action(id);
		has_sent = true;
	}
	// Emptied only after the ids have been handed to the client, or the next connection would
	// report them again.
	if (has_sent) Preferences::set_string(TAPJOY_QUEUED_PPE_EVENTS_SAVE_KEY, "");
}

// ---- Event details and metrics

ValueMap TapjoyAdapter::details_of(Text placement_alias, Text placement_id)
{
	return {{AdSystemCore::JSON_KEY_PROVIDER_NAME, ADAPTER_IDENTIFIER},
	        {AdSystemCore::JSON_KEY_PLACEMENT_ALIAS, placement_alias},
	        {AdSystemCore::JSON_KEY_PLACEMENT_ID, placement_id}};
}

ValueMap TapjoyAdapter::current_details() const
{
	return details_of(m_current_placement_alias, m_current_placement_id);
}

void TapjoyAdapter::raise(const AdDetailsEvent& event, const ValueMap& details)
{
	// Details that cannot be written as JSON still raise the event, with an empty text.
	event(MiniJsonExtensions::to_json(details).value_or(""));
}

// Builds the text anew from the given data and the ids, so a duration or error from an earlier
// call is dropped. track() and track_placement() send the text as it was last built, so call this
// first when they need current values.
void TapjoyAdapter::refresh_additional_data(ValueMap data)
{
	// The key is present even when the id is unknown; it then holds an empty value.
	data.set("AdvertiserID", UserIDs::AdvertiserID() ? Value(*UserIDs::AdvertiserID()) : Value());
	data.set("VendorID", UserIDs::VendorID());
	data.set("ConnectFailures", engine::number_text(m_connection_failures));
	m_additional_data_string = MiniJsonExtensions::to_json(data).value_or("");
}

void TapjoyAdapter::track(const char* event_name, MetricEventValue value) const
{
	const ValueMap parameters{{MetricsKeysTapjoy::PARAM_ADDITIONAL_DATA, m_additional_data_string}};
	Metrics::track_event_normal(MetricEventData(event_name, parameters, std::move(value)));
}

void TapjoyAdapter::track_placement(const char* event_name, Text placement_name) const
{
	const ValueMap parameters{{MetricsKeysTapjoy::PARAM_PLACEMENT, placement_name},
	                          {MetricsKeysTapjoy::PARAM_ADDITIONAL_DATA, m_additional_data_string}};
	Metrics::track_event_normal(MetricEventData(event_name, parameters));
}

} // namespace hadrix

// Reading the adapters' event details, and the metrics that are built from them.
#include "engine/values/number_text.h"
#include "framework/ads/ad_system_core.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/metrics/metrics_keys.h"

#include <algorithm>
#include <utility>

namespace hadrix {

using engine::Value;
using engine::ValueMap;
using Keys = MetricsKeysAdSystem;

ValueMap AdSystemCore::parse_event_details_json(Text text)
{
	// A text that is not a JSON object counts as an empty one. The two names are then added as
	// empty texts, while members that are present keep their values.
	ValueMap details = MiniJsonExtensions::dictionary_from_json(text).value_or(ValueMap());
	for (const char* const key : {JSON_KEY_PROVIDER_NAME, JSON_KEY_PLACEMENT_ALIAS})
		if (!details.contains(key)) details.set(key, "");
	return details;
}

// Ignores keys that are already known and the names in BASE_METRIC_PARAMETER_KEYS. A new key
// affects later requests only, because the data are sorted when a request is made.
void AdSystemCore::add_generic_metric_parameter_key(Text key)
{
	if (std::ranges::count(m_generic_metric_parameters, key) == 0 &&
	    std::ranges::count(BASE_METRIC_PARAMETER_KEYS, key) == 0)
		m_generic_metric_parameters.push_back(key);
}

void AdSystemCore::split_additional_data(Request& request, const AdRequestData& data)
{
	// The Request object is reused for each request of its type, so the data of the previous one
	// must go first, even if the new one brings none.
	request.additional_event_data.clear();
	request.additional_event_json_data.clear();
	if (!data) return;
	ValueMap rest;
	// Registered keys become metric parameters of their own; everything else is packed into one
	// JSON text. With the default keys, {"Source": "shop", "level": "7"} gives the parameter
	// Source = "shop" and the text {"level": "7"}.
	for (const auto& [key, value] : *data)
		(std::ranges::count(m_generic_metric_parameters, key) ? request.additional_event_data : rest)
		    .set(key, value);
	if (!rest.empty()) request.additional_event_json_data = MiniJsonExtensions::to_json(rest).value_or("");
}

void AdSystemCore::add_request_data(const Request& request, ValueMap& parameters)
{
	// The event's own parameters take precedence, so callers must set those before they call this
	// method. The packed rest is set without such a test.
	for (const auto& [key, value] : request.additional_event_data)
		if (!parameters.contains(key)) parameters.set(key, value);
	if (!request.additional_event_json_data.empty())
		parameters.set(Keys::PARAM_ADDITIONAL_DATA, request.additional_event_json_data);
}

// Returns "framework code | network code | network message", without the members that are missing.
static std::string error_text(const ValueMap& details, bool is_video)
{
	// For an interstitial with the texts ERROR_QV_SDK_REPORTED_ERROR, 204 and No fill, the result
	// is "ERROR_QV_SDK_REPORTED_ERROR | 204 | No fill".
	std::string error;
	if (const Value* const code = details.find(AdSystemCore::JSON_KEY_ERROR_CODE_QV))
		error += code->get_or(std::string());
	if (const Value* const code = details.find(AdSystemCore::JSON_KEY_ERROR_CODE_SDK)) {
		// Videos report the network's code as a number, the other types as text. A video's code of
		// another kind is left out.
		if (!is_video)
			error += " | " + code->get_or(std::string());
		else if (code->is_number())
			error += " | " + engine::number_text(code->as_double());
	}
	if (const Value* const message = details.find(AdSystemCore::JSON_KEY_SDK_ERROR_MESSAGE))
		error += " | " + message->get_or(std::string());
	return error;
}

void AdSystemCore::track_metrics(const Request& request, Text text, Text event_name, MetricsLevel level,
                                 Text placement_id)
{
	const bool is_video = request.type == ServiceType::IncentVideo;
	const bool is_rewarded = is_video || request.type == ServiceType::Offerwall;
	// Rewarded types need details: without a text nothing is tracked. Interstitials and banners
	// are tracked even then, with an empty provider. An empty event name comes from an offerwall
	// action that names no event.
	if (event_name.empty() || (is_rewarded && text.empty())) return;

	ValueMap details = parse_event_details_json(text);
	const std::string provider = details[JSON_KEY_PROVIDER_NAME].get_or(std::string());
	const std::string alias = details[JSON_KEY_PLACEMENT_ALIAS].get_or(std::string());
	ValueMap parameters{{Keys::PARAM_PROVIDER, provider}};
	if (request.type != ServiceType::Banner) parameters.set(Keys::PARAM_PLACEMENT, alias);
	// The placement id is empty unless the caller passes one, as track_offerwall_action_listener()
	// does.
	if (is_rewarded) parameters.set(Keys::PARAM_TYPE, placement_id);
	if (const std::string error = error_text(details, is_video); !error.empty())
		parameters.set(Keys::PARAM_ERROR, error);
	add_request_data(request, parameters);

	// The display history is kept here rather than in the displayed listener, so a display without
	// details is neither tracked nor remembered.
	if (event_name == Keys::EVENT_OFFERWALL_DISPLAYED) add_offerwall_display(provider, alias);
	Metrics::track_event(MetricEventData(event_name, std::move(parameters)), level);
}

// A failure carries its error message; the others carry the amount as their value.
void AdSystemCore::track_reward_metrics(const Request& request, const RewardInfo& reward,
                                        const char* event_name, bool is_failure)
{
	ValueMap parameters{{Keys::PARAM_PROVIDER, reward.m_provider_name},
	                    {Keys::PARAM_PLACEMENT, reward.m_placement_alias},
	                    {Keys::PARAM_TYPE, reward.m_placement_id},
	                    {Keys::PARAM_REWARD_DATA, reward.m_additional_data}};
	add_request_data(request, parameters);
	// Set after the request's data, so the message of the failure is the one that is reported.
	if (is_failure) parameters.set(Keys::PARAM_ERROR, reward.m_error_message);
	// A granted reward of 25 is sent with the value 25. A failure gets an empty value, so it is
	// not mistaken for an amount.
	const auto value = is_failure ? MetricEventValue() : MetricEventValue(reward.m_reward_amount);
	Metrics::track_event_vital(MetricEventData(event_name, std::move(parameters), value));
}

} // namespace hadrix

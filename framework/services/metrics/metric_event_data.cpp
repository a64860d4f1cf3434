#include "framework/services/metrics/metric_event_data.h"

#include "engine/values/format.h"
#include "engine/values/number_text.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/metrics/metrics_keys.h"

#include <tuple>

namespace hadrix {

MetricEventData::MetricEventData(std::string name, std::string primary, std::string secondary,
                                 std::string tertiary, Data data, MetricEventValue value)
{
	if (name.empty()) return;
	EventName = std::move(name);
	PrimaryType = std::move(primary);
	SecondaryType = std::move(secondary);
	TertiaryType = std::move(tertiary);
	AdditionalData = std::move(data);
	ValueInt = value.m_int;
	ValueDouble = value.m_double;
	ValueString = std::move(value.m_text);
	if (const auto text = ValueToString()) AdditionalData.set(MetricsKeys::PARAM_VALUE, *text);
}

std::optional<std::string> MetricEventData::ValueToString() const
{
	if (ValueInt) return engine::number_text(*ValueInt);
	if (ValueDouble) return engine::number_text(*ValueDouble);
	return ValueString;
}

std::string MetricEventData::NameToString() const
{
	std::string name;
	for (const std::string* type : {&PrimaryType, &SecondaryType, &TertiaryType})
		if (!type->empty()) name += *type + ":";
	return name + EventName;
}

std::string MetricEventData::ToString(const std::string& prefix) const
{
	constexpr const char* NONE = "(none)";
	return engine::format(
	    "{0}Name: {1}\n{0}Primary Type: {2}\n{0}Secondary Type: {3}\n{0}Tertiary Type: {4}\n"
	    "{0}Value: {5}\n{0}Additional Data: {6}\n",
	    prefix, EventName, PrimaryType, SecondaryType, TertiaryType, ValueToString().value_or(NONE),
	    AdditionalData.empty() ? NONE : Metrics::object_to_formatted_json_string(AdditionalData, prefix));
}

MetricEventData& MetricEventData::add_data(const Data& data)
{
	for (const auto& [key, value] : data) AdditionalData.set(key, value);
	return *this;
}

bool MetricEventData::operator==(const MetricEventData& other) const
{
	const auto names = [](const MetricEventData& event) {
		return std::tie(event.PrimaryType, event.SecondaryType, event.TertiaryType, event.EventName);
	};
	return names(*this) == names(other);
}

} // namespace hadrix

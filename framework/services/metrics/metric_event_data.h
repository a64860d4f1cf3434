// One event for the analytics services.
#pragma once

#include "engine/values/value.h"

#include <optional>
#include <string>

namespace hadrix {

// An event's optional value: an int, a double or a string.
struct MetricEventValue {
	MetricEventValue() = default;
	MetricEventValue(int32_t value) : m_int(value) {}
	MetricEventValue(double value) : m_double(value) {}
	MetricEventValue(std::string value) : m_text(std::move(value)) {}
	MetricEventValue(const char* value) : m_text(value) {}

	std::optional<int32_t> m_int;
	std::optional<double> m_double;
	std::optional<std::string> m_text;
};

//	MetricEventData("Hadrix:Ads:Banner:Pressed", {{"Provider", name}})
//	MetricEventData("Merged", "Board", "Candy", data, 5)	"Board:Candy:Merged" with the value 5
// Framework events put their whole path in the name; game events use the primary, secondary and tertiary
// types. An event with an empty name is never sent. The value is also added to the data as a string.
class MetricEventData {
public:
	using Data = engine::ValueMap;
	explicit MetricEventData(std::string name, Data data = {}, MetricEventValue value = {})
	    : MetricEventData(std::move(name), {}, {}, {}, std::move(data), std::move(value))
	{}
	MetricEventData(std::string name, std::string primary, Data data = {}, MetricEventValue value = {})
	    : MetricEventData(std::move(name), std::move(primary), {}, {}, std::move(data), std::move(value))
	{}
	MetricEventData(std::string name, std::string primary, std::string secondary, Data data = {},
	                MetricEventValue value = {})
	    : MetricEventData(std::move(name), std::move(primary), std::move(secondary), {}, std::move(data),
	                      std::move(value))
	{}
	MetricEventData(std::string name, std::string primary, std::string secondary, std::string tertiary,
	                Data data = {}, MetricEventValue value = {});

	std::string EventName;
	std::string PrimaryType;
	std::string SecondaryType;
	std::string TertiaryType;
	Data AdditionalData;
	std::optional<int32_t> ValueInt;
	std::optional<double> ValueDouble;
	std::optional<std::string> ValueString;

	bool IsValueInt() const { return ValueInt.has_value(); }
	bool IsValueDouble() const { return ValueDouble.has_value(); }
	bool IsValueString() const { return ValueString.has_value(); }
	bool HasEventValue() const { return ValueInt || ValueDouble || ValueString; }
	std::optional<std::string> ValueToString() const;
	std::string NameToString() const;                           // with the types: "Board:Candy:Merged"
	std::string ToString(const std::string& prefix = {}) const; // human-readable dump of six lines
	MetricEventData& add_data(const Data& data);
	// Compares the name and types only; data and values are ignored.
	bool operator==(const MetricEventData& other) const;
};

} // namespace hadrix

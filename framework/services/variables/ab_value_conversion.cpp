#include "framework/services/variables/ab_value_conversion.h"

#include "engine/values/number_text.h"
#include "framework/runtime/text/object_parser.h"

namespace hadrix {

template<class T, auto Convert> static std::optional<T> converted(const engine::Value& value)
{
	T result;
	return Convert(value, result, false) ? std::optional(result) : std::nullopt;
}
template<> std::optional<bool> from_remote_value(const engine::Value& value)
{
	return converted<bool, ObjectParser::try_convert_to_bool>(value);
}
template<> std::optional<int32_t> from_remote_value(const engine::Value& value)
{
	return converted<int32_t, ObjectParser::try_convert_to_int>(value);
}
template<> std::optional<float> from_remote_value(const engine::Value& value)
{
	return converted<float, ObjectParser::try_convert_to_float>(value);
}
template<> std::optional<std::string> from_remote_value(const engine::Value& value) { return value.text(); }

template<> std::optional<bool> from_override(const engine::Value& value)
{
	const bool* held = value.get_if<bool>();
	return held ? std::optional(*held) : std::nullopt;
}
template<> std::optional<int32_t> from_override(const engine::Value& value)
{
	return engine::parse_int(value.text());
}
template<> std::optional<float> from_override(const engine::Value& value)
{
	return engine::parse_float(value.text());
}
template<> std::optional<std::string> from_override(const engine::Value& value) { return value.text(); }

} // namespace hadrix

// Write-only JSON converter that encodes a record member as its string form.
#pragma once

#include "framework/runtime/text/json_utility.h"

#include <stdexcept>

namespace hadrix {

class ToStringJsonConverter {
public:
	static constexpr bool CanRead = false;
	static bool CanConvert(const engine::Value&) { return true; }
	static std::string WriteJson(const engine::Value& value)
	{
		return *JSONUtility::encode_json(engine::Value(value.text()));
	}
	[[noreturn]] static engine::Value ReadJson(std::string_view)
	{
		throw std::logic_error("ToStringJsonConverter: ReadJson: texts are only written");
	}
};

} // namespace hadrix

// The framework's JSON codec.
#pragma once

#include "engine/core/value.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace hadrix {

// The reader is lenient: commas may be missing or too many, and what follows the first value is not looked
// at. Every number becomes a double. The writer is strict, and equal content always gives equal text: the
// keys of maps are sorted.
class JSONUtility {
public:
	static constexpr int BUILDER_CAPACITY = 2000;
	static constexpr int DEEPEST_LEVEL = 512; // of lists and maps in each other, in both directions

	// Nothing when the text is malformed.
	static engine::Value decode_json(std::string_view json);
	// None when the value, or any inside it, has no JSON form: dates, members of enumerations, records,
	// references, calls, and numbers that are not finite.
	static std::optional<std::string> encode_json(const engine::Value& json);
	static std::optional<std::string> encode_json(const engine::ValueMap& json);
	static std::optional<std::string> encode_json(const engine::ValueList& json);
	static std::optional<std::string> encode_json(const std::map<int32_t, engine::Value>& json);

	// About the last text that this thread decoded.
	static bool LastDecodeSuccessful() { return s_last_error_index == -1; }
	static int32_t LastErrorIndex() { return s_last_error_index; } // in characters; -1 after a success
	static const std::string& get_last_error_snippet() { return s_last_error_snippet; }

private:
	static void record_failure(std::string_view json, size_t position);

	static thread_local int32_t s_last_error_index;
	static thread_local std::string s_last_error_snippet;
};

} // namespace hadrix

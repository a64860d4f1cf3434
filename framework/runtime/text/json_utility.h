// The framework's JSON codec.
#pragma once

#include "engine/values/value.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace hadrix {

// The reader is lenient: missing or extra commas are accepted, and text after the first value is ignored.
// Every number becomes a double. The writer is strict and deterministic: map keys are sorted.
class JSONUtility {
public:
	static constexpr int BUILDER_CAPACITY = 2000;
	static constexpr int DEEPEST_LEVEL = 512; // maximum nesting depth, for reading and writing

	// Returns an empty Value if the text is malformed.
	static engine::Value decode_json(std::string_view json);
	// Returns nullopt if the value is or contains something that JSON cannot represent: a date, enum, record,
	// reference, callable or non-finite number.
	static std::optional<std::string> encode_json(const engine::Value& json);
	static std::optional<std::string> encode_json(const engine::ValueMap& json);
	static std::optional<std::string> encode_json(const engine::ValueList& json);
	static std::optional<std::string> encode_json(const std::map<int32_t, engine::Value>& json);
	// The form that the servers verify: no spaces, and members in the order of insertion.
	static std::optional<std::string> encode_json_in_order(const engine::ValueMap& json);

	// Result of the calling thread's last decode_json().
	static bool LastDecodeSuccessful() { return s_last_error_index == -1; }
	static int32_t LastErrorIndex() { return s_last_error_index; } // in characters; -1 after a success
	static const std::string& get_last_error_snippet() { return s_last_error_snippet; }

private:
	static void record_failure(std::string_view json, size_t position);

	static thread_local int32_t s_last_error_index;
	static thread_local std::string s_last_error_snippet;
};

} // namespace hadrix

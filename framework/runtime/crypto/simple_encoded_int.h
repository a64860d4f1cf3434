// An integer that is obfuscated in memory and in the preference store.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace hadrix {

// The value is hidden among random bytes and moves to a new offset on every read.
class SimpleEncodedInt {
public:
	static constexpr const char* VALUE_SAVE_KEY = "EncodedIntValue::";
	static constexpr char SYSTEM_VERSION = 1;
	static constexpr size_t ENCODED_STRING_BYTES = 64;
	static constexpr size_t INDEX_TO_SYSTEM_VERSION = 0;
	static constexpr size_t INDEX_TO_VALUE_INDEX = 1;
	static constexpr int32_t MIN_VALUE_INDEX = 8;
	static constexpr int32_t MAX_VALUE_INDEX = 60;

	int32_t Value(); // throws before the first load or write
	void set_Value(int32_t value) { randomize_value_location(value); }

	// Uses default_value if the saved record is missing or corrupt.
	void load(const std::string& save_key_id, int32_t default_value);
	void save(const std::string& save_key_id) const;

private:
	static std::optional<int32_t> decode(const std::string& record);
	void randomize_value_location(int32_t value);
	std::string m_record; // Base64
};

} // namespace hadrix

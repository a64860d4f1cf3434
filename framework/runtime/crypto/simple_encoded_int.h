// A whole number that neither memory nor the preference store shows plainly.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace hadrix {

// It lies somewhere among random bytes, and elsewhere after each reading.
class SimpleEncodedInt {
public:
	static constexpr const char* VALUE_SAVE_KEY = "EncodedIntValue::";
	static constexpr char SYSTEM_VERSION = 1;
	static constexpr size_t ENCODED_STRING_BYTES = 64;
	static constexpr size_t INDEX_TO_SYSTEM_VERSION = 0, INDEX_TO_VALUE_INDEX = 1;
	static constexpr int32_t MIN_VALUE_INDEX = 8, MAX_VALUE_INDEX = 60;

	int32_t Value(); // throws before the first load or write
	void set_Value(int32_t value) { randomize_value_location(value); }

	void load(const std::string& save_key_id, int32_t default_value); // also in place of a damaged record
	void save(const std::string& save_key_id) const;

private:
	static std::optional<int32_t> decode(const std::string& record);
	void randomize_value_location(int32_t value);
	std::string m_record; // Base64
};

} // namespace hadrix

// A whole number that neither memory nor the save shows plainly: it lies somewhere among random bytes, and
// elsewhere after each reading.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

class EncodedInt {
public:
	static constexpr const char* SAVE_KEY_VALUE = "EncodedIntValue::";
	static constexpr const char* SAVE_KEY_LOOKUP = "EncodedIntLookup::";
	static constexpr const char* SAVE_KEY_SLOT_COUNT = "EncodedIntSlotCount::";
	static constexpr size_t ENCODED_STRING_LENGTH = 32;
	static constexpr int32_t MIN_SLOTS = 8, MAX_SLOTS = 16, MAX_INDEX = 16; // each maximum is excluded

	virtual ~EncodedInt() = default;
	int32_t Value();               // 0 before it is loaded, and when what was saved is damaged
	void set_Value(int32_t value); // nothing before it is loaded
	virtual void load(const std::string& save_key_id, int32_t default_value);
	virtual void save(const std::string& save_key_id) const;

private:
	void set_up(int32_t value);
	std::optional<int32_t> read() const;

	std::string m_lookup_key;         // Base64: the slot, then the place in it
	std::vector<std::string> m_slots; // Base64
};

} // namespace game

// An integer obfuscated in memory and in the save: it is hidden among random bytes and moves after every
// read.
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
	static constexpr int32_t MIN_SLOTS = 8;
	static constexpr int32_t MAX_SLOTS = 16; // exclusive
	static constexpr int32_t MAX_INDEX = 16; // exclusive

	virtual ~EncodedInt() = default;
	int32_t Value();               // 0 before load(), or if the saved data is corrupt
	void set_Value(int32_t value); // ignored before load()
	virtual void load(const std::string& save_key_id, int32_t default_value);
	virtual void save(const std::string& save_key_id) const;

private:
	void set_up(int32_t value);
	std::optional<int32_t> read() const;

	std::string m_lookup_key;         // Base64: the slot index, then the offset within the slot
	std::vector<std::string> m_slots; // Base64
};

} // namespace game

/*
 * Keeps an integer inside one of several Base64 blocks of random bytes, with a lookup key that
 * tells which block and offset hold it. Writing picks a new random place and rewrites the key, and
 * reading follows the key and then writes the value again. load() or set_up() must create the
 * blocks first. The key and the blocks belong together, so save() stores both.
 */
#include "game/save/encoded_int.h"

#include "engine/system/cryptography.h"
#include "framework/runtime/numbers/random_helper.h"
#include "game/save/save_system.h"

#include <algorithm>
#include <cstring>

namespace game {

// Not const, because a successful read also moves the value and changes the lookup key.
int32_t EncodedInt::Value()
{
	const std::optional<int32_t> value = read();
	if (value) set_Value(*value);
	return value.value_or(0);
}

void EncodedInt::set_Value(int32_t value)
{
	if (m_slots.empty()) return;
	const int32_t slot = hadrix::RandomHelper::random(0, int32_t(m_slots.size()));
	// The offset is at most 15, so the four bytes end by byte 19 of the 32.
	const char index = char(hadrix::RandomHelper::random(0, MAX_INDEX));
	std::string place(reinterpret_cast<const char*>(&slot), sizeof slot);
	m_lookup_key = engine::to_base64(place += index);

	std::string block = engine::from_base64(m_slots[size_t(slot)]).value_or("");
	// Guarantees the full length even if decoding failed, so that the copy below stays within the
	// block.
	block.resize(ENCODED_STRING_LENGTH);
	std::memcpy(block.data() + index, &value, sizeof value);
	m_slots[size_t(slot)] = engine::to_base64(block);
}

std::optional<int32_t> EncodedInt::read() const
{
	const std::string place = engine::from_base64(m_lookup_key).value_or("");
	int32_t slot, value;
	// A valid place is five bytes: four for the slot and one for the offset.
	if (place.size() != sizeof slot + 1) return {};
	std::memcpy(&slot, place.data(), sizeof slot);
	const size_t index = uint8_t(place.back());
	if (slot < 0 || size_t(slot) >= m_slots.size() || index >= MAX_INDEX) return {};
	const std::string block = engine::from_base64(m_slots[size_t(slot)]).value_or("");
	if (block.size() != ENCODED_STRING_LENGTH) return {};
	std::memcpy(&value, block.data() + index, sizeof value);
	return value;
}

void EncodedInt::set_up(int32_t value)
{
	m_slots.resize(size_t(hadrix::RandomHelper::random(MIN_SLOTS, MAX_SLOTS)));
	// The noise has to be in place before set_Value, which overwrites only four bytes of one
	// block.
	for (std::string& slot : m_slots) slot = engine::to_base64(engine::random_bytes(ENCODED_STRING_LENGTH));
	set_Value(value);
}

void EncodedInt::load(const std::string& save_key_id, int32_t default_value)
{
	m_lookup_key = SaveSystem::get_string(SAVE_KEY_LOOKUP + save_key_id, "");
	// No stored key means nothing was saved under this id, so the default applies. Data that
	// exists but can't be read becomes 0 further down instead.
	if (m_lookup_key.empty()) return set_up(default_value);

	const int32_t count = SaveSystem::get_int(SAVE_KEY_SLOT_COUNT + save_key_id, 0);
	// Limits a damaged count before it sets the size of the vector.
	m_slots.resize(size_t(std::clamp(count, 0, MAX_SLOTS)));
	for (size_t i = 0; i < m_slots.size(); ++i)
		m_slots[i] = SaveSystem::get_string(SAVE_KEY_VALUE + save_key_id + std::to_string(i), "");
	if (!read()) set_up(0);
}

void EncodedInt::save(const std::string& save_key_id) const
{
	SaveSystem::set_string(SAVE_KEY_LOOKUP + save_key_id, m_lookup_key);
	SaveSystem::set_int(SAVE_KEY_SLOT_COUNT + save_key_id, int32_t(m_slots.size()));
	for (size_t i = 0; i < m_slots.size(); ++i)
		SaveSystem::set_string(SAVE_KEY_VALUE + save_key_id + std::to_string(i), m_slots[i]);
}

} // namespace game

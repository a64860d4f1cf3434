/*
 * Keeps an integer as the Base64 text of 64 random bytes, in which byte 1 holds the offset of the
 * value's four bytes. Reading decodes this record and then writes a new one with the value at a
 * newly drawn offset. Saving stores the text as it is, so the record in memory and the saved one
 * have the same format.
 */
#include "framework/runtime/crypto/simple_encoded_int.h"

#include "engine/system/cryptography.h"
#include "engine/system/preferences.h"
#include "framework/runtime/numbers/random_helper.h"

#include <cstring>

namespace hadrix {

int32_t SimpleEncodedInt::Value()
{
	// An empty record fails the size check in decode(), so value() throws
	// std::bad_optional_access.
	const int32_t value = decode(m_record).value();
	randomize_value_location(value);
	return value;
}

void SimpleEncodedInt::load(const std::string& save_key_id, int32_t default_value)
{
	m_record = engine::Preferences::get_string(VALUE_SAVE_KEY + save_key_id);
	if (!decode(m_record)) randomize_value_location(default_value);
}

void SimpleEncodedInt::save(const std::string& save_key_id) const
{
	engine::Preferences::set_string(VALUE_SAVE_KEY + save_key_id, m_record);
}

std::optional<int32_t> SimpleEncodedInt::decode(const std::string& record)
{
	const std::optional<std::string> bytes = engine::from_base64(record);
	if (!bytes || bytes->size() != ENCODED_STRING_BYTES) return {};
	const int32_t index = (*bytes)[INDEX_TO_VALUE_INDEX];
	// Keeps the copy inside the record: the highest offset, 60, covers bytes 60 to 63, and the
	// lowest, 8, stays clear of the two header bytes.
	if (index < MIN_VALUE_INDEX || index > MAX_VALUE_INDEX) return {};
	int32_t value;
	std::memcpy(&value, bytes->data() + index, sizeof value);
	return value;
}

void SimpleEncodedInt::randomize_value_location(int32_t value)
{
	std::string bytes = engine::random_bytes(ENCODED_STRING_BYTES);
	const int32_t index = RandomHelper::random(MIN_VALUE_INDEX, MAX_VALUE_INDEX + 1);
	bytes[INDEX_TO_SYSTEM_VERSION] = SYSTEM_VERSION;
	bytes[INDEX_TO_VALUE_INDEX] = char(index);
	std::memcpy(bytes.data() + index, &value, sizeof value);
	m_record = engine::to_base64(bytes);
}

} // namespace hadrix

/*
 * Masks integers and strings with one random key, which is made on first use and replaced as a
 * whole by init(). Integers are rotated and then XORed with four key bytes. Strings are XORed byte
 * by byte, so the same call both wraps and unwraps them.
 */
#include "framework/runtime/crypto/santa.h"

#include "engine/system/cryptography.h"

#include <bit>
#include <numeric>
#include <utility>

namespace hadrix {

Santa::Key::Key()
{
	const std::string random = engine::random_bytes(paper.size() + 1);
	mark = uint8_t(random.back()) % 200;
	std::iota(paper.begin(), paper.end(), uint8_t(0));
	uint8_t other = 0;
	for (size_t i = 0; i < paper.size(); ++i) {
		other = uint8_t(other + paper[i] + uint8_t(random[i]));
		std::swap(paper[i], paper[other]);
	}
}

uint32_t Santa::Key::mask() const
{
	uint32_t mask = 0;
	// mark is at most 199, so the furthest read is 199 + 51 = 250, inside the 256 entries.
	for (const size_t distance : {5, 17, 32, 51}) mask = mask << 8 | paper[mark + distance];
	return mask;
}

Santa::Key& Santa::key()
{
	static Key s_key;
	return s_key;
}

void Santa::init() { key() = Key(); }
int32_t Santa::wrap(int32_t value_in) { return int32_t(std::rotl(uint32_t(value_in), 8) ^ key().mask()); }
// Undoes wrap() in reverse order: the mask comes off before the bits rotate back.
int32_t Santa::unwrap(int32_t value_in) { return int32_t(std::rotr(uint32_t(value_in) ^ key().mask(), 8)); }

std::string Santa::wrap(std::string value_in)
{
	for (size_t i = 0; i < value_in.size(); ++i) value_in[i] ^= char(key().paper[i % 255]);
	return value_in;
}

} // namespace hadrix

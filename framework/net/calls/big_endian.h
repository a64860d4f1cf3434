// The integers in the binary frames of server calls.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

namespace hadrix {

template<class T> std::string to_big_endian(T value)
{
	std::string bytes(sizeof(T), '\0');
	for (size_t i = 0; i < sizeof(T); ++i) bytes[sizeof(T) - 1 - i] = char(uint64_t(value) >> (8 * i));
	return bytes;
}

// Reads a frame from the front. Every operation throws std::out_of_range rather than read past the end.
class FrameReader {
public:
	explicit FrameReader(std::string_view frame) : m_rest(frame) {}

	std::string_view bytes(int64_t count)
	{
		if (count < 0 || size_t(count) > m_rest.size())
			throw std::out_of_range("a length in the frame exceeds the frame");
		const std::string_view taken = m_rest.substr(0, size_t(count));
		m_rest.remove_prefix(taken.size());
		return taken;
	}
	template<class T> T number()
	{
		uint64_t value = 0;
		for (const char byte : bytes(sizeof(T))) value = value << 8 | uint8_t(byte);
		return T(value);
	}
	std::string_view counted_bytes() { return bytes(number<int32_t>()); } // a length, then that many bytes
	std::string_view rest() const { return m_rest; }

private:
	std::string_view m_rest;
};

} // namespace hadrix

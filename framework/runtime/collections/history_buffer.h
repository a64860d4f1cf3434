// A circular buffer of strings that persists between runs.
#pragma once

#include "framework/runtime/collections/circular_buffer.h"

namespace hadrix {

// Saved as one string, oldest entry first, joined by the delimiter.
class HistoryBuffer : public CircularBuffer<std::string> {
public:
	HistoryBuffer(int32_t capacity, std::string save_key, char delimiter);

	void Add(std::string item); // also saves the whole buffer

	char Delimiter() const { return m_delimiter; }
	void set_Delimiter(char delimiter) { m_delimiter = delimiter; }
	const std::string& SaveKey() const { return m_save_key; }
	void set_SaveKey(std::string save_key) { m_save_key = std::move(save_key); }

private:
	char m_delimiter;
	std::string m_save_key;
};

} // namespace hadrix

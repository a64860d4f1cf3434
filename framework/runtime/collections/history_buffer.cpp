#include "framework/runtime/collections/history_buffer.h"

#include "engine/system/preferences.h"

namespace hadrix {

HistoryBuffer::HistoryBuffer(int32_t capacity, std::string save_key, char delimiter)
    : CircularBuffer(capacity), m_delimiter(delimiter), m_save_key(std::move(save_key))
{
	const std::string stored = engine::Preferences::get_string(m_save_key) + m_delimiter;
	for (size_t begin = 0, end; (end = stored.find(m_delimiter, begin)) != stored.npos; begin = end + 1)
		CircularBuffer::Add(stored.substr(begin, end - begin));
}

void HistoryBuffer::Add(std::string item)
{
	CircularBuffer::Add(std::move(item));
	std::string stored;
	for (const std::string& entry : *this) stored += entry + m_delimiter;
	stored.pop_back();
	engine::Preferences::set_string(m_save_key, stored);
}

} // namespace hadrix

// How the save keeps dates and time spans: as the decimal text of a 64-bit number.
#pragma once

#include "engine/values/date.h"

namespace game {

class SaveNumber {
public:
	explicit SaveNumber(engine::Date date) : SaveNumber(date.to_binary()) {}
	explicit SaveNumber(engine::TimeSpan span) : SaveNumber(span.ticks) {}
	operator std::string_view() const { return {m_digits, m_size}; }

	// These parse the stored text. They return `otherwise` if it is null or malformed.
	static engine::Date read(const std::string* stored, engine::Date otherwise);
	static engine::TimeSpan read(const std::string* stored, engine::TimeSpan otherwise);

private:
	explicit SaveNumber(int64_t number);
	char m_digits[20];
	size_t m_size;
};

} // namespace game

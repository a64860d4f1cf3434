/*
 * Writes dates and time spans as decimal text and reads them back, falling back to the caller's
 * value when the text can't be used.
 */
#include "game/save/save_numbers.h"

#include "engine/core/log.h"

#include <charconv>
#include <iterator>

namespace game {

// The text has no terminating null; m_size marks its end. The longest number, the lowest int64_t,
// takes 19 digits and a sign, which fills the 20 characters exactly.
SaveNumber::SaveNumber(int64_t number)
    : m_size(size_t(std::to_chars(m_digits, std::end(m_digits), number).ptr - m_digits))
{}

static std::optional<int64_t> parse(const std::string* text)
{
	if (!text) return {};
	int64_t number = 0;
	const char* const end = text->data() + text->size();
	const auto result = std::from_chars(text->data(), end, number);
	// The whole text must be a number in range: "12a" is rejected, not read as 12.
	if (result.ec != std::errc() || result.ptr != end) return {};
	return number;
}

engine::Date SaveNumber::read(const std::string* stored, engine::Date otherwise)
{
	const std::optional<int64_t> number = parse(stored);
	if (!number) return otherwise;
	const std::optional<engine::Date> date = engine::Date::from_binary(*number);
	// Reached only when the text is a number but not a date; missing or malformed text returns
	// earlier without a log entry.
	if (!date) engine::log_error("The save holds an impossible date: " + *stored);
	return date.value_or(otherwise);
}

engine::TimeSpan SaveNumber::read(const std::string* stored, engine::TimeSpan otherwise)
{
	const std::optional<int64_t> number = parse(stored);
	return number ? engine::TimeSpan{*number} : otherwise;
}

} // namespace game

#include "engine/values/date.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <limits>
#include <stdexcept>
#include <time.h>

namespace engine {

static constexpr int64_t PER_MINUTE = 60 * TimeSpan::PER_SECOND;
static constexpr int64_t BIT_62 = int64_t(1) << 62;
static constexpr int64_t SPAN_MAX = std::numeric_limits<int64_t>::max(),
                         SPAN_MIN = std::numeric_limits<int64_t>::min();

static int64_t sum(int64_t a, int64_t b)
{
	int64_t result;
	return __builtin_add_overflow(a, b, &result) ? (b < 0 ? SPAN_MIN : SPAN_MAX) : result;
}

TimeSpan TimeSpan::from_seconds(double seconds)
{
	const double ticks = std::nearbyint(seconds * PER_SECOND);
	if (std::isnan(ticks)) return {};
	if (ticks >= double(SPAN_MAX)) return {SPAN_MAX};
	return {ticks <= double(SPAN_MIN) ? SPAN_MIN : int64_t(ticks)};
}

TimeSpan TimeSpan::operator-() const { return {ticks == SPAN_MIN ? SPAN_MAX : -ticks}; }
TimeSpan TimeSpan::operator+(TimeSpan o) const { return {sum(ticks, o.ticks)}; }
TimeSpan TimeSpan::operator-(TimeSpan o) const
{
	int64_t result;
	return {__builtin_sub_overflow(ticks, o.ticks, &result) ? (o.ticks > 0 ? SPAN_MIN : SPAN_MAX) : result};
}

// Pads the number with leading zeros.
static std::string padded(int64_t number, size_t places)
{
	std::string digits = std::to_string(number);
	return digits.size() < places ? std::string(places - digits.size(), '0') + digits : digits;
}

std::string TimeSpan::text() const
{
	std::string text = ticks < 0 ? "-" : "";
	if (days() != 0) text += std::to_string(std::abs(days())) + ".";
	text += padded(std::abs(hours()), 2) + ":" + padded(std::abs(minutes()), 2) + ":" +
	        padded(std::abs(seconds()), 2);
	const int64_t fraction = std::abs(ticks % PER_SECOND);
	return fraction ? text + "." + padded(fraction, 7) : text;
}

// Parses a string from left to right. Each function removes what it has read from `rest`.
struct Scanner {
	std::string_view rest;

	bool take(char c) { return take(std::string_view(&c, 1)); }
	bool take(std::string_view text)
	{
		if (!rest.starts_with(text)) return false;
		rest.remove_prefix(text.size());
		return true;
	}
	void skip(std::string_view characters)
	{
		rest.remove_prefix(std::min(rest.size(), rest.find_first_not_of(characters)));
	}
	std::string_view digits()
	{
		const auto run = rest.substr(0, std::min(rest.size(), rest.find_first_not_of("0123456789")));
		rest.remove_prefix(run.size());
		return run;
	}
	// Reads a number of `least` to `most` digits. Returns -1 if there are fewer.
	int64_t number(size_t least, size_t most)
	{
		int64_t value = 0;
		size_t count = 0;
		for (; count < most && !rest.empty() && rest[0] >= '0' && rest[0] <= '9'; ++count) {
			value = value * 10 + (rest[0] - '0');
			rest.remove_prefix(1);
		}
		return count < least ? -1 : value;
	}
	// Reads the digits after a decimal point as ticks of 100 ns, and drops further ones. Returns -1 if there
	// are none.
	int64_t fraction()
	{
		std::string places(digits().substr(0, 7));
		if (places.empty()) return -1;
		places.resize(7, '0');
		return std::atoll(places.c_str());
	}
};

std::optional<TimeSpan> TimeSpan::parse(std::string_view text)
{
	Scanner in{text};
	in.skip(" ");
	const bool negative = in.take('-');
	int64_t days = 0, hours = in.number(1, 8);
	if (in.take('.')) {
		days = hours;
		hours = in.number(1, 2);
	} else if (in.rest.find_first_not_of(' ') == text.npos) { // a lone number counts days
		days = hours;
		hours = 0;
	}
	int64_t minutes = 0, seconds = 0, fraction = 0;
	if (in.take(':')) minutes = in.number(1, 2);
	if (in.take(':')) seconds = in.number(1, 2);
	if (in.take('.')) fraction = in.fraction();
	in.skip(" ");
	const bool is_sound = in.rest.empty() && days >= 0 && days <= SPAN_MAX / PER_DAY && hours >= 0 &&
	                      hours < 24 && minutes >= 0 && minutes < 60 && seconds >= 0 && seconds < 60 &&
	                      fraction >= 0;
	if (!is_sound) return {};
	const uint64_t ticks = // unsigned, because the lowest span has no positive counterpart
	    uint64_t(days) * PER_DAY + uint64_t((hours * 60 + minutes) * 60 + seconds) * PER_SECOND +
	    uint64_t(fraction);
	if (ticks > uint64_t(SPAN_MAX) + negative) return {};
	return TimeSpan{int64_t(negative ? -ticks : ticks)};
}

static bool is_leap(int64_t year) { return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0); }
static int days_in_month(int year, int month)
{
	static constexpr int DAYS[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
	return DAYS[month - 1] + (month == 2 && is_leap(year));
}

// Days from 0001-01-01 to the first of January.
static int64_t days_before_year(int64_t year)
{
	const int64_t past = year - 1;
	return past * 365 + past / 4 - past / 100 + past / 400;
}

struct CivilDate {
	int year, month, day;
};
static CivilDate civil_date(int64_t ticks)
{
	const int64_t days = ticks / TimeSpan::PER_DAY;
	int year = int(days * 400 / 146097) + 1; // may be one too late or too early
	while (days_before_year(year) > days) --year;
	while (days_before_year(year + 1) <= days) ++year;
	int month = 1, day = int(days - days_before_year(year)) + 1;
	for (; day > days_in_month(year, month); ++month) day -= days_in_month(year, month);
	return {year, month, day};
}

static std::optional<Date> make_date(int64_t year, int64_t month, int64_t day, int64_t hour, int64_t minute,
                                     int64_t second, Date::Kind kind)
{
	const auto within = [](int64_t value, int64_t from, int64_t to) { return value >= from && value <= to; };
	if (!within(year, 1, 9999) || !within(month, 1, 12) ||
	    !within(day, 1, days_in_month(int(year), int(month))) || !within(hour, 0, 23) ||
	    !within(minute, 0, 59) || !within(second, 0, 59))
		return {};
	int64_t days = days_before_year(year) + day - 1;
	for (int m = 1; m < month; ++m) days += days_in_month(int(year), m);
	return Date(days * TimeSpan::PER_DAY + ((hour * 60 + minute) * 60 + second) * TimeSpan::PER_SECOND, kind);
}

Date::Date(int year, int month, int day, int hour, int minute, int second, Kind kind)
{
	const auto date = make_date(year, month, day, hour, minute, second, kind);
	if (!date) throw std::out_of_range("no such date");
	*this = *date;
}

int Date::year() const { return civil_date(m_ticks).year; }
int Date::month() const { return civil_date(m_ticks).month; }
int Date::day() const { return civil_date(m_ticks).day; }

Date Date::operator+(TimeSpan span) const
{
	return Date(std::clamp<int64_t>(sum(m_ticks, span.ticks), 0, MAX_TICKS), m_kind);
}

// The device time zone's offset at a UTC time.
static int64_t utc_offset(int64_t utc_ticks)
{
	const int64_t ticks = std::clamp<int64_t>(utc_ticks, 0, Date::MAX_TICKS) - UNIX_EPOCH_TICKS;
	const time_t seconds = ticks / TimeSpan::PER_SECOND - (ticks % TimeSpan::PER_SECOND < 0);
	tm local{};
	return localtime_r(&seconds, &local) ? local.tm_gmtoff * TimeSpan::PER_SECOND : 0;
}

// Around a change of the clocks the first guess may be an hour off.
static int64_t local_to_utc(int64_t ticks) { return ticks - utc_offset(ticks - utc_offset(ticks)); }

Date Date::to_utc() const
{
	if (m_kind == Utc) return *this;
	return Date(std::clamp<int64_t>(local_to_utc(m_ticks), 0, MAX_TICKS), Utc);
}

Date Date::to_local() const
{
	if (m_kind == Local) return *this;
	return Date(std::clamp<int64_t>(m_ticks + utc_offset(m_ticks), 0, MAX_TICKS), Local);
}

// Bits 62 and 63 hold the kind. Local dates are written as the same moment of UTC.
int64_t Date::to_binary() const
{
	if (m_kind != Local) return m_kind == Utc ? m_ticks + BIT_62 : m_ticks;
	const int64_t utc = local_to_utc(m_ticks);
	return int64_t(uint64_t(utc < 0 ? utc + BIT_62 : utc) | uint64_t(1) << 63);
}

std::optional<Date> Date::from_binary(int64_t binary)
{
	int64_t ticks = binary & (BIT_62 - 1);
	Kind kind = binary & BIT_62 ? Utc : Unspecified;
	if (binary < 0) {
		kind = Local;
		if (ticks > BIT_62 - TimeSpan::PER_DAY) ticks -= BIT_62;
		ticks += utc_offset(ticks);
		if (ticks < 0) ticks += TimeSpan::PER_DAY;
	}
	if (ticks < 0 || ticks > MAX_TICKS) return {};
	return Date(ticks, kind);
}

// Returns how many times the first character of a pattern is repeated: 4 for "yyyy-MM".
static size_t run_length(std::string_view pattern)
{
	return std::min(pattern.size(), pattern.find_first_not_of(pattern[0]));
}

// Removes quoted text, or a character after a backslash, from the start of a pattern and returns it. Returns
// nullopt if the pattern starts with neither.
static std::optional<std::string_view> take_literal(std::string_view& pattern)
{
	const char mark = pattern[0];
	if (mark != '\'' && mark != '"' && mark != '\\') return {};
	const std::string_view literal = pattern.substr(1, mark == '\\' ? 1 : pattern.find(mark, 1) - 1);
	pattern.remove_prefix(std::min(pattern.size(), literal.size() + (mark == '\\' ? 1 : 2)));
	return literal;
}

static std::string_view half_of_day(bool is_afternoon, size_t places)
{
	return std::string_view(is_afternoon ? "PM" : "AM").substr(0, places);
}

std::string Date::text(std::string_view pattern) const
{
	const CivilDate date = civil_date(m_ticks);
	std::string text;
	while (!pattern.empty()) {
		if (const auto literal = take_literal(pattern)) {
			text += *literal;
			continue;
		}
		const size_t places = run_length(pattern);
		switch (pattern[0]) {
		case 'y': text += padded(places <= 2 ? date.year % 100 : date.year, places); break;
		case 'M': text += padded(date.month, places); break;
		case 'd': text += padded(date.day, places); break;
		case 'H': text += padded(hour(), places); break;
		case 'h': text += padded((hour() + 11) % 12 + 1, places); break;
		case 't': text += half_of_day(hour() >= 12, places); break;
		case 'm': text += padded(minute(), places); break;
		case 's': text += padded(second(), places); break;
		case 'f': text += padded(m_ticks % TimeSpan::PER_SECOND, 7).substr(0, places); break;
		default: text += pattern.substr(0, places);
		}
		pattern.remove_prefix(places);
	}
	return text;
}

std::optional<Date> Date::parse(std::string_view text, std::string_view pattern)
{
	int64_t year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, fraction = 0;
	bool is_afternoon = false;
	Scanner in{text};
	while (!pattern.empty()) {
		if (const auto literal = take_literal(pattern)) {
			if (!in.take(*literal)) return {};
			continue;
		}
		const size_t places = run_length(pattern);
		const auto number = [&] { return in.number(places, std::max<size_t>(places, 2)); };
		switch (pattern[0]) {
		case 'y':
			year = number();
			if (places <= 2 && year >= 0) year += year < 50 ? 2000 : 1900;
			break;
		case 'M': month = number(); break;
		case 'd': day = number(); break;
		case 'H': hour = number(); break;
		case 'h':
			hour = number();
			if (hour < 1 || hour > 12) return {};
			hour %= 12;
			break;
		case 't':
			is_afternoon = in.take(half_of_day(true, places));
			if (!is_afternoon && !in.take(half_of_day(false, places))) return {};
			break;
		case 'm': minute = number(); break;
		case 's': second = number(); break;
		case 'f': {
			Scanner part{in.rest.substr(0, places)};
			fraction = part.rest.size() == places ? part.fraction() : -1;
			if (fraction < 0 || !part.rest.empty()) return {};
			in.rest.remove_prefix(places);
			break;
		}
		default:
			if (!in.take(pattern.substr(0, places))) return {};
		}
		pattern.remove_prefix(places);
	}
	if (is_afternoon && hour >= 0 && hour < 12) hour += 12;
	const auto date = make_date(year, month, day, hour, minute, second, Unspecified);
	return date && in.rest.empty() ? std::optional(*date + TimeSpan{fraction}) : std::nullopt;
}

// Parses a date in any common notation, such as "2024-01-31T12:00:00Z" or "January 31, 2024 12:00 PM".
class DateReader {
public:
	explicit DateReader(std::string_view text) : m_in{text} {}

	std::optional<Date> read()
	{
		while (true) {
			m_in.skip(" ,\t\n");
			if (m_in.rest.empty()) return date();
			const char c = m_in.rest[0];
			const bool is_understood = c >= '0' && c <= '9' ? read_number()
			                           : is_letter(c)       ? read_word()
			                                                : read_sign(c);
			if (!is_understood) return {};
		}
	}

private:
	static bool is_letter(char c) { return (c | 32) >= 'a' && (c | 32) <= 'z'; }

	bool read_number()
	{
		const std::string_view digits = m_in.digits();
		if (digits.size() > 4) return false;
		const int number = std::atoi(std::string(digits).c_str());
		if (m_in.take(':')) return read_time(number);
		if (m_count == m_numbers.size()) return false;
		m_year_comes_first |= m_count == 0 && digits.size() == 4;
		m_numbers[m_count++] = number;
		return true;
	}

	bool read_time(int hour)
	{
		if (m_hour >= 0) return false;
		m_hour = hour;
		m_minute = m_in.number(2, 2);
		if (m_in.take(':')) m_second = m_in.number(2, 2);
		if (m_in.take('.')) m_fraction = m_in.fraction();
		return m_minute >= 0 && m_second >= 0 && m_fraction >= 0;
	}

	// A separator between date parts, or the sign of a UTC offset.
	bool read_sign(char c)
	{
		m_in.rest.remove_prefix(1);
		if (m_hour < 0) return (c == '-' || c == '/') && m_count > 0;
		if ((c != '+' && c != '-') || m_offset) return false;
		const int64_t hours = m_in.number(2, 2);
		m_in.take(':');
		const int64_t minutes = m_in.number(2, 2);
		m_offset = (hours * 60 + minutes) * PER_MINUTE * (c == '-' ? -1 : 1);
		return hours >= 0 && hours < 15 && minutes >= 0 && minutes < 60;
	}

	bool read_word()
	{
		std::string word;
		for (; !m_in.rest.empty() && is_letter(m_in.rest[0]); m_in.rest.remove_prefix(1))
			word += char(m_in.rest[0] | 32);
		if (word == "t") return m_count == 3 && m_hour < 0;
		if (word == "z" || word == "gmt" || word == "utc") {
			m_offset = 0;
			return m_hour >= 0;
		}
		if (word == "am" || word == "pm") {
			if (m_hour < 1 || m_hour > 12) return false;
			m_hour = m_hour % 12 + (word == "pm" ? 12 : 0);
			return true;
		}
		static constexpr std::string_view DAYS[] = {"sunday",   "monday", "tuesday", "wednesday",
		                                            "thursday", "friday", "saturday"};
		static constexpr std::string_view MONTHS[] = {"january",   "february", "march",    "april",
		                                              "may",       "june",     "july",     "august",
		                                              "september", "october",  "november", "december"};
		const auto is_meant = [&](std::string_view name) {
			return word == name || word == name.substr(0, 3);
		};
		if (std::ranges::any_of(DAYS, is_meant)) return true;
		const auto month = std::ranges::find_if(MONTHS, is_meant);
		if (month == std::end(MONTHS) || m_month) return false;
		m_month = int(month - std::begin(MONTHS)) + 1;
		return true;
	}

	std::optional<Date> date() const
	{
		if (m_count + (m_month > 0) != 3) return {};
		const auto& [first, second, third] = m_numbers;
		int year = third, month = first, day = second;
		if (m_month && m_year_comes_first)
			year = first, month = m_month, day = second;
		else if (m_month)
			year = second, month = m_month, day = first;
		else if (m_year_comes_first)
			year = first, month = second, day = third;
		if (year < 100) return {}; // two-digit years are ambiguous
		const auto kind = m_offset ? Date::Utc : Date::Unspecified;
		const auto date = make_date(year, month, day, std::max(m_hour, 0), m_minute, m_second, kind);
		if (!date) return {};
		return *date + TimeSpan{m_fraction - m_offset.value_or(0)};
	}

	Scanner m_in;
	std::array<int, 3> m_numbers{}; // year, month and day, in the order of the text
	size_t m_count = 0;
	bool m_year_comes_first = false;
	int m_month = 0; // 1 to 12 if the month is given by name, otherwise 0
	int m_hour = -1; // until a time has been read
	int64_t m_minute = 0, m_second = 0, m_fraction = 0;
	std::optional<int64_t> m_offset;
};

std::optional<Date> Date::parse(std::string_view text) { return DateReader(text).read(); }

static std::atomic<int64_t> s_frozen_ticks = -1;

Date Date::utc_now()
{
	if (const int64_t frozen = s_frozen_ticks; frozen >= 0) return Date(frozen, Utc);
	timespec now{};
	clock_gettime(CLOCK_REALTIME, &now);
	return Date(UNIX_EPOCH_TICKS + now.tv_sec * TimeSpan::PER_SECOND + now.tv_nsec / 100, Utc);
}

void Date::set_utc_now(std::optional<Date> moment) { s_frozen_ticks = moment ? moment->ticks() : -1; }

} // namespace engine

// Dates and durations, in ticks of 100 nanoseconds. Dates count from the year 1.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A signed duration. Arithmetic saturates instead of overflowing.
struct TimeSpan {
	static constexpr int64_t PER_SECOND = 10'000'000;
	static constexpr int64_t PER_DAY = 86400 * PER_SECOND;
	int64_t ticks = 0;

	auto operator<=>(const TimeSpan&) const = default;
	static TimeSpan from_seconds(double seconds); // rounded to whole ticks
	static TimeSpan from_days(double days) { return from_seconds(days * 86400); }
	double total_seconds() const { return double(ticks) / PER_SECOND; }
	double total_minutes() const { return total_seconds() / 60; }
	double total_hours() const { return total_seconds() / 3600; }
	double total_days() const { return total_seconds() / 86400; }
	// days() to seconds() return the duration's components, each with the duration's sign.
	int64_t days() const { return ticks / PER_DAY; }
	int hours() const { return int(ticks / (3600 * PER_SECOND) % 24); }
	int minutes() const { return int(ticks / (60 * PER_SECOND) % 60); }
	int seconds() const { return int(ticks / PER_SECOND % 60); }
	TimeSpan operator+(TimeSpan o) const;
	TimeSpan operator-(TimeSpan o) const;
	TimeSpan operator-() const;

	std::string text() const; // [-][d.]hh:mm:ss[.fffffff]
	static std::optional<TimeSpan> parse(std::string_view text);
};

// The minimum date (0 ticks) means "no date". Comparisons ignore the kind. Arithmetic clamps to the valid
// range and keeps the kind.
class Date {
public:
	enum Kind : uint8_t { Unspecified, Utc, Local };
	static constexpr int64_t MAX_TICKS = 3'155'378'975'999'999'999;

	constexpr Date() = default;
	constexpr explicit Date(int64_t ticks, Kind kind = Unspecified) : m_ticks(ticks), m_kind(kind) {}
	Date(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, Kind kind = Unspecified);

	int64_t ticks() const { return m_ticks; }
	Kind kind() const { return m_kind; }
	bool is_none() const { return m_ticks == 0; }
	int year() const;
	int month() const;
	int day() const;
	int hour() const { return int(m_ticks / (3600 * TimeSpan::PER_SECOND) % 24); }
	int minute() const { return int(m_ticks / (60 * TimeSpan::PER_SECOND) % 60); }
	int second() const { return int(m_ticks / TimeSpan::PER_SECOND % 60); }
	int millisecond() const { return int(m_ticks / 10'000 % 1000); }
	int day_of_week() const { return int((m_ticks / TimeSpan::PER_DAY + 1) % 7); } // Sunday is 0
	Date midnight() const { return Date(m_ticks - m_ticks % TimeSpan::PER_DAY, m_kind); }

	std::strong_ordering operator<=>(const Date& o) const { return m_ticks <=> o.m_ticks; }
	bool operator==(const Date& o) const { return m_ticks == o.m_ticks; }
	Date operator+(TimeSpan span) const;
	Date operator-(TimeSpan span) const { return *this + -span; }
	TimeSpan operator-(Date o) const { return {m_ticks - o.m_ticks}; }
	Date add_seconds(double seconds) const { return *this + TimeSpan::from_seconds(seconds); }
	Date add_days(double days) const { return *this + TimeSpan::from_days(days); }

	// Convert using the device's time zone. to_utc() treats an Unspecified date as local; to_local() treats
	// it as UTC.
	Date to_utc() const;
	Date to_local() const;
	Date with_kind(Kind kind) const { return Date(m_ticks, kind); }

	// The 64-bit form stored in saves and records. from_binary() returns nullopt for an invalid date.
	int64_t to_binary() const;
	static std::optional<Date> from_binary(int64_t binary);

	// Locale-independent format. The pattern may use yyyy yy MM dd HH hh tt mm ss fff; 'quoted text' and
	// other characters are literal.
	std::string text(std::string_view pattern = "yyyy-MM-dd HH:mm:ss") const;
	static std::optional<Date> parse(std::string_view text, std::string_view pattern);
	static std::optional<Date> parse(std::string_view text); // ISO forms and the common English ones

	// The device clock; all code must read the date through this. Tests can freeze it with set_utc_now(), and
	// unfreeze it by passing nullopt.
	static Date utc_now();
	static Date now() { return utc_now().to_local(); }
	static void set_utc_now(std::optional<Date> frozen_or_real);

private:
	int64_t m_ticks = 0;
	Kind m_kind = Unspecified;
};

inline constexpr int64_t UNIX_EPOCH_TICKS = 621'355'968'000'000'000;

} // namespace engine

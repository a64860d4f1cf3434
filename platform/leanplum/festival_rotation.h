// The festivals that the stand-in of the remote-variable service serves.
#pragma once

#include "engine/values/date.h"

#include <optional>
#include <string>
#include <vector>

namespace platform {

// Dates written into a file would run out, so the schedule is generated from content/festival/rotation.txt:
// its festivals follow each other for ever, counted from a fixed day.
class FestivalRotation {
public:
	static inline bool IsServed = true; // tests switch it off, to be independent of the calendar

	static std::optional<FestivalRotation>
	load(); // nullopt if the file is missing or, with a report, invalid

	const std::string& Initial() const { return m_initial; }
	// Returns "Type,date|Type,date|..." from the festival before the one of `now` until about two years on,
	// because a game that stays open reads it only once.
	std::string get_schedule(engine::Date now) const;
	// Adds the initial festival and the schedule to a JSON object, ahead of its own members.
	std::string add_to(std::string json, engine::Date now) const;

private:
	bool read_line(const std::string& line); // false if it has an unknown first word or a wrong value

	std::string m_initial;
	engine::Date m_first_start;
	int32_t m_days_apart = 0;
	std::vector<std::string> m_festivals;
};

} // namespace platform

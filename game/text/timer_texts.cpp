/*
 * Turns a number of seconds into a short count-down made of the largest unit that is not zero and,
 * below a year, the unit under it. Both functions that return a string go through write_timer and
 * differ only in the form: Shown takes its patterns from the localized texts, while Stored uses
 * the fixed patterns below and a plain space. The overload with a cache rebuilds the text only
 * when the whole second changes.
 */
#include "game/text/timer_texts.h"

#include "engine/content/texts.h"
#include "engine/values/format.h"
#include "game/util/math_helper_quib.h"
#include "game/util/time_helper.h"

#include <algorithm>
#include <cmath>

namespace game::StringHelper {

namespace {

struct TimerUnit {
	const char *key, *stored_form;
};
constexpr TimerUnit YEARS{"LABEL_YEAR_PLURAL", "{0}y"}, DAYS{"TIMER_DAYS", "{0}d"},
    HOURS{"TIMER_HOURS", "{0}h"}, MINUTES{"TIMER_MINUTES", "{0}min"}, SECONDS{"TIMER_SECONDS", "{0}s"};

enum class TimerForm { Shown, Stored };

std::string write(const std::string& number, const TimerUnit& unit, TimerForm form)
{
	return form == TimerForm::Shown ? engine::Texts::format(unit.key, {number})
	                                : engine::format(unit.stored_form, number);
}

std::string write(int32_t large, const TimerUnit& large_unit, int32_t small, const TimerUnit& small_unit,
                  TimerForm form)
{
	const std::string first = write(std::to_string(large), large_unit, form);
	// A second unit of zero is left out, so 7200 seconds are stored as "2h". Otherwise it is
	// padded to two digits, as in "1h 02min" for 3720.
	if (!small) return first;
	const std::string second = write(engine::format("{0:00}", small), small_unit, form);
	return form == TimerForm::Shown ? engine::Texts::format("TIMER_TWO_UNITS", {first, second})
	                                : first + " " + second;
}

std::string write_timer(double seconds, TimerForm form)
{
	// Negative input counts as 0 and gives "0s"; longer times stop at one year.
	const int32_t total = MathHelperQuib::to_int(std::clamp(seconds, 0.0, TimeHelper::SECONDS_IN_YEAR));
	const int32_t minutes = total / 60, hours = minutes / 60, days = hours / 24;
	if (days >= 365) return write(std::to_string(days / 365), YEARS, form);
	// For 273600 seconds, hours is 76 and days is 3, and 76 % 24 leaves 4: "3d 04h". The minutes
	// are dropped.
	if (days) return write(days, DAYS, hours % 24, HOURS, form);
	if (hours) return write(hours, HOURS, minutes % 60, MINUTES, form);
	if (minutes) return write(minutes, MINUTES, total % 60, SECONDS, form);
	return write(std::to_string(total), SECONDS, form);
}

} // namespace

std::string build_timer(double seconds) { return write_timer(seconds, TimerForm::Shown); }
std::string build_stored_timer(double seconds) { return write_timer(seconds, TimerForm::Stored); }

bool build_timer(double seconds, int32_t& cached_seconds, std::string& result)
{
	const int32_t whole = MathHelperQuib::to_int(std::trunc(seconds));
	// The cache has to start at a value that the timer does not start with, or the first call
	// leaves the result unwritten.
	if (whole == cached_seconds) return false;
	cached_seconds = whole;
	result = build_timer(seconds);
	return true;
}

} // namespace game::StringHelper

#include "game/text/timer_texts.h"

#include "engine/content/texts.h"
#include "engine/values/format.h"
#include "game/util/math_helper_quib.h"
#include "game/util/time_helper.h"

#include <algorithm>
#include <cmath>

namespace game::StringHelper {

static std::string two_units(int32_t large, const char* large_unit, int32_t small, const char* small_unit)
{
	std::string text = std::to_string(large) + large_unit;
	return small ? text + engine::format(" {0:00}{1}", small, small_unit) : text;
}

std::string build_timer(double seconds)
{
	const int32_t total = MathHelperQuib::to_int(std::clamp(seconds, 0.0, TimeHelper::SECONDS_IN_YEAR));
	const int32_t minutes = total / 60, hours = minutes / 60, days = hours / 24;
	if (days >= 365) return engine::Texts::format("LABEL_YEAR_PLURAL", {days / 365});
	if (days) return two_units(days, "d", hours % 24, "h");
	if (hours) return two_units(hours, "h", minutes % 60, "min");
	if (minutes) return two_units(minutes, "min", total % 60, "s");
	return std::to_string(total) + "s";
}

bool build_timer(double seconds, int32_t& cached_seconds, std::string& result)
{
	const int32_t whole = MathHelperQuib::to_int(std::trunc(seconds));
	if (whole == cached_seconds) return false;
	cached_seconds = whole;
	result = build_timer(seconds);
	return true;
}

} // namespace game::StringHelper

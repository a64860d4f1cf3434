/*
 * Forwards date parsing to the framework, adding no handling of its own.
 */
#include "game/util/time_helper.h"

#include "framework/runtime/date_time_utilities.h"

namespace game {

engine::Date TimeHelper::get_date(std::string_view text) { return hadrix::DateTimeUtilities::get_date(text); }

} // namespace game

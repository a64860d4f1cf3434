// Count-downs: "3d 04h", "1h 02min", "59s", with the units of the player's language.
#pragma once

#include <cstdint>
#include <string>

namespace game::StringHelper {

std::string build_timer(double seconds);
std::string build_stored_timer(double seconds); // the same in every language, for ids
// For per-frame updates: returns false and leaves `result` unchanged while the whole second is the same.
bool build_timer(double seconds, int32_t& cached_seconds, std::string& result);

} // namespace game::StringHelper

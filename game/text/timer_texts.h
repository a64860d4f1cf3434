// Count-downs: "3d 04h", "1h 02min", "59s".
#pragma once

#include <cstdint>
#include <string>

namespace game::StringHelper {

std::string build_timer(double seconds);
// For per-frame updates: returns false and leaves `result` unchanged while the whole second is the same.
bool build_timer(double seconds, int32_t& cached_seconds, std::string& result);

} // namespace game::StringHelper

// Count-downs: "3d 04h", "1h 02min", "59s".
#pragma once

#include <cstdint>
#include <string>

namespace game::StringHelper {

std::string build_timer(double seconds);
// For labels that ask every frame: false while the same second lasts, and the result stays.
bool build_timer(double seconds, int32_t& cached_seconds, std::string& result);

} // namespace game::StringHelper

// Hexadecimal texts, the ids of saved objects.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game::StringHelper {

std::string to_hex(int32_t value); // "0000001A"
bool is_hex(std::string_view value);
int32_t validate_hex(std::string_view value); // -1 when it is no such number

} // namespace game::StringHelper

// Hexadecimal texts, the ids of saved objects.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game::StringHelper {

std::string to_hex(int32_t value); // "0000001A"
bool is_hex(std::string_view value);
int32_t validate_hex(std::string_view value); // returns -1 if the text is not valid hex

} // namespace game::StringHelper

// Splitting a text at a separator, and joining the parts again.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Keeps empty parts, so an empty text gives one. The separator must not be empty.
std::vector<std::string> split(std::string_view text, std::string_view separator);
std::string join(const std::vector<std::string>& parts, std::string_view separator);

} // namespace engine

// Words that are banned in player names, read from content/data/banned_words.txt (one per line).
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace game::StringBanned {

const std::vector<std::string>& LIST(); // lowercase

// Three characters at least, and no banned word anywhere in it, whatever the case.
bool is_valid_name(std::string_view name);

} // namespace game::StringBanned

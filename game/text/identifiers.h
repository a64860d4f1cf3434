// The words of identifiers such as "PopupIAPShop" and "animal_type".
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace game::StringHelper {

inline constexpr std::string_view ACRONYMS[] = {"2D", "3D", "DLC", "IAP", "LHS", "RHS", "UI", "USD"};

bool is_acronym(std::string_view source);
// Returns the index of the first acronym that is not at the start of the text, or -1.
int32_t index_of_acronym(std::string_view source, int32_t& length);
std::vector<std::string> split_pascal(std::string_view source);         // "Popup", "IAP", "Shop"
float percent_match_pascal(std::string_view lhs, std::string_view rhs); // 1 when they have the same words
// "level_up_2" becomes "LevelUp_2". The blacklist names parts to leave out.
std::string snake_to_pascal(std::string_view source, std::span<const std::string> blacklist = {});

} // namespace game::StringHelper

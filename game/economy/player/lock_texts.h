// Why something can't be had yet, and other short labels.
#pragma once

#include "engine/content/texts.h"

namespace game {

enum class CandySource : int32_t;

namespace StringHelper {

std::string build_player_level_requirement(int32_t level); // "Level 12"
std::string get_error_locked(int32_t player_level_requirement);
// Returns the same text for the level that the product requires, or a general one if the product is null.
template<class Product> requires requires(const Product& product) { product->PlayerLevelRequirement(); }
std::string get_error_locked(const Product& product)
{
	return product ? get_error_locked(product->PlayerLevelRequirement()) : engine::Texts::get("ERROR_LOCKED");
}

std::string get_candy_flyoff_text(CandySource candy_source); // where a better or free candy comes from
std::string build_version_number();                          // "Version 2.30.1"

} // namespace StringHelper
} // namespace game

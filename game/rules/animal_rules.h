// Classification of animal species.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace game {

enum class AnimalCategory : int32_t;
enum class AnimalType : int32_t;

namespace EnumHelper {

AnimalCategory get_animal_category(AnimalType animal_type);
bool is_hybrid(AnimalType animal_type);
bool contains_hybrid(std::span<const AnimalType> list);
// Returns the distinct categories of the given species, in order of first appearance.
std::vector<AnimalCategory> get_animal_categories(std::span<const AnimalType> animal_types);
// Returns a category's species in enum order. Global returns every enumerator, including separators.
std::vector<AnimalType> get_animal_types(AnimalCategory animal_category);
bool is_base_type(AnimalType animal_type); // hybrids are made of these
// Festivals and tournaments have no species of their own.
inline bool is_festival(AnimalType) { return false; }
inline bool is_tournament(AnimalType) { return false; }

} // namespace EnumHelper
} // namespace game

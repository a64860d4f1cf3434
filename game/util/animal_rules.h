// What follows from the species of an animal.
#pragma once

#include <cstdint>

namespace game {

enum class AnimalCategory : int32_t;
enum class AnimalType : int32_t;

namespace EnumHelper {

AnimalCategory get_animal_category(AnimalType animal_type);
bool is_hybrid(AnimalType animal_type);
bool is_base_type(AnimalType animal_type); // hybrids are made of these

} // namespace EnumHelper
} // namespace game

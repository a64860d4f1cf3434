// Rarities as numbers, and which of them hatch from which egg.
#pragma once

#include <cstdint>

namespace game {

enum class EggType : int32_t;
enum class Rarity : int32_t;

namespace EnumHelper {

bool is_basic(EggType egg_type);
Rarity get_rarity_min(EggType egg_type);
Rarity get_rarity_max(EggType egg_type);
int32_t get_index(EggType egg_type);                        // 0 to 5, else -1
EggType get_egg_type(Rarity rarity_min, Rarity rarity_max); // the basic egg of exactly that range

int32_t get_int(Rarity rarity);   // Common 1 to Mythic 6, else -1
int32_t to_int(Rarity rarity);    // Common 1 to Legendary 5, else 0
int32_t get_index(Rarity rarity); // Common 0 to Mythic 5, else -1
Rarity get_rarity(int32_t value); // 1 Common to 5 Legendary
Rarity get_rarity(double value);  // rounded down
float get_float(Rarity rarity);   // Common 1 to Legendary 5, else -1
double get_double(Rarity rarity);
float get_average(Rarity rarity_00, Rarity rarity_01);

} // namespace EnumHelper
} // namespace game

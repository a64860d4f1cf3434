/*
 * Converts rarities to and from numbers and links eggs to the range of rarities they cover. Egg
 * questions are answered from the table EGGS through find_egg, and a type not in it gets the row
 * NO_EGG. The number conversions rest on is_ranked, which stops at Legendary; get_int adds Mythic,
 * and get_index for rarities builds on it.
 */
#include "game/rules/rarity_rules.h"

#include "game/enums/egg_type.h"
#include "game/enums/rarity.h"
#include "game/util/math_helper_quib.h"

#include <algorithm>
#include <iterator>

namespace game::EnumHelper {

namespace {

struct Egg {
	EggType type;
	Rarity min, max;
};
// The order matters twice. A row's position is the egg's index, and Hybrid has the same range as
// Basic_01_05, so it must stay behind it for get_egg_type to return the basic egg.
constexpr Egg EGGS[] = {
    {EggType::Basic_01_02, Rarity::Common, Rarity::Uncommon},
    {EggType::Basic_01_03, Rarity::Common, Rarity::Rare},
    {EggType::Basic_01_05, Rarity::Common, Rarity::Legendary},
    {EggType::Basic_02_05, Rarity::Uncommon, Rarity::Legendary},
    {EggType::Basic_03_05, Rarity::Rare, Rarity::Legendary},
    {EggType::Hybrid, Rarity::Common, Rarity::Legendary},
};
constexpr Egg NO_EGG = {EggType::Invalid, Rarity::Invalid, Rarity::Invalid};

// Returns a reference into the table, not a copy, because get_index works out the position from
// the row's address.
const Egg& find_egg(EggType type)
{
	const Egg* const found = std::ranges::find(EGGS, type, &Egg::type);
	return found != std::end(EGGS) ? *found : NO_EGG;
}

// Relies on the enumerators from Common to Legendary being consecutive.
bool is_ranked(Rarity rarity) { return rarity >= Rarity::Common && rarity <= Rarity::Legendary; }

} // namespace

bool is_basic(EggType egg_type) { return get_index(egg_type) >= 0 && egg_type != EggType::Hybrid; }
Rarity get_rarity_min(EggType egg_type) { return find_egg(egg_type).min; }
Rarity get_rarity_max(EggType egg_type) { return find_egg(egg_type).max; }

int32_t get_index(EggType egg_type)
{
	const Egg& egg = find_egg(egg_type);
	// NO_EGG lies outside the array, so it has to be ruled out before the subtraction, which is
	// defined only within EGGS.
	return &egg == &NO_EGG ? -1 : int32_t(&egg - EGGS);
}

EggType get_egg_type(Rarity rarity_min, Rarity rarity_max)
{
	for (const Egg& egg : EGGS)
		if (egg.min == rarity_min && egg.max == rarity_max) return egg.type;
	return EggType::Invalid;
}

int32_t get_int(Rarity rarity)
{
	return is_ranked(rarity) || rarity == Rarity::Mythic ? int32_t(rarity) : -1;
}
int32_t to_int(Rarity rarity) { return is_ranked(rarity) ? int32_t(rarity) : 0; }
int32_t get_index(Rarity rarity)
{
	const int32_t rank = get_int(rarity);
	return rank < 0 ? -1 : rank - 1;
}
// The number is checked after the cast: 5 gives Legendary, while 0 and 6 give Invalid, although
// get_int returns 6 for Mythic.
Rarity get_rarity(int32_t value) { return is_ranked(Rarity(value)) ? Rarity(value) : Rarity::Invalid; }
Rarity get_rarity(double value) { return get_rarity(MathHelperQuib::to_int(value)); }
float get_float(Rarity rarity) { return is_ranked(rarity) ? float(rarity) : -1; }
double get_double(Rarity rarity) { return double(get_float(rarity)); }
float get_average(Rarity rarity_00, Rarity rarity_01)
{
	// Common and Rare give (1 + 3) * 0.5 = 2. Both should be ranked, since get_float's -1 would
	// otherwise enter the mean.
	return (get_float(rarity_00) + get_float(rarity_01)) * 0.5f;
}

} // namespace game::EnumHelper

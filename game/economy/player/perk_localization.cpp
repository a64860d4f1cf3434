#include "game/economy/player/perk_localization.h"

#include "engine/content/texts.h"
#include "game/economy/player/perk_definition.h"
#include "game/text/number_texts.h"
#include "game/text/string_cache.h"
#include "game/util/math_helper_quib.h"
#include "game/util/quib_helper.h"
#include "game/util/time_helper.h"

#include <cmath>

namespace game {

using engine::Texts;
using QuibHelper::is_any_equal;

static int32_t round_to_even(double value) { return MathHelperQuib::to_int(std::nearbyint(value)); }

static bool takes_value(std::string_view key)
{
	return is_any_equal(
	    key, "DESCRIPTION_PERK_ANIMAL_PROFIT_OFFLINE", "DESCRIPTION_PERK_MERGE_BOARD_SOCKET",
	    "DESCRIPTION_PERK_LUCKY_EVENT_AMOUNT_CANDY", "DESCRIPTION_PERK_LUCKY_EVENT_AMOUNT_PROFIT_MULTIPLIER",
	    "DESCRIPTION_PERK_LUCKY_EVENT_CURRENCY_SOFT", "DESCRIPTION_PERK_LUCKY_EVENT_DURATION_AUTO_MERGE",
	    "DESCRIPTION_PERK_LUCKY_EVENT_DURATION_CANDY_RUSH", "DESCRIPTION_PERK_CANDY_SPAWN_TIME",
	    "DESCRIPTION_PERK_CANDY_BOX_LEVEL", "DESCRIPTION_PERK_ANIMAL_PROFIT_GLOBAL",
	    "DESCRIPTION_PERK_EGG_CHANCE", "DESCRIPTION_PERK_EGG_CROSS_BREED");
}

static bool takes_percent(std::string_view key)
{
	return is_any_equal(key, "DESCRIPTION_PERK_PRICE_PRODUCT_PERK", "DESCRIPTION_PERK_PRICE_PRODUCT_CANDY",
	                    "DESCRIPTION_PERK_MERGE_COMBO_XP");
}

// Returns the key without its ending "01", "02" or "03", or an empty text if it has no such ending.
static std::string get_list_stem(const std::string& key)
{
	const bool is_list = key.ends_with("_01") || key.ends_with("_02") || key.ends_with("_03");
	return is_list ? key.substr(0, key.size() - 2) : std::string();
}

// Appends the names of up to three entries to the arguments; their number picks the key's ending.
template<class E>
static std::string build_list(const std::string& stem, engine::ValueList arguments,
                              const std::vector<E>& entries, StringCache::Names<E>& names)
{
	const size_t count = std::min<size_t>(entries.size(), 3);
	if (count == 0) return {};
	for (size_t i = 0; i < count; ++i) arguments.push_back(names[entries[i]]);
	return Texts::format(stem + "0" + std::to_string(count), arguments);
}

std::string PerkLocalization::get_description(const PerkDefinition* definition)
{
	using namespace StringCache;
	if (!definition) return {};
	const std::string& key = definition->LocKeyDescription();
	if (key.empty()) return definition->UniqueID();

	const double value = definition->Value();
	const std::string amount = StringHelper::to_string(value);
	if (takes_value(key)) return Texts::format(key, {amount});
	if (takes_percent(key)) return Texts::format(key, {round_to_even(std::abs(1 - value) * 100)});
	if (key == "DESCRIPTION_PERK_EGG_HATCH_DURATION")
		return Texts::format(key, {round_to_even(value / TimeHelper::SECONDS_IN_HOURS_01)});
	if (key == "DESCRIPTION_PERK_PROFIT_ANIMAL_RARITY")
		return build_list("DESCRIPTION_PERK_ANIMAL_PROFIT_RARITY_", {amount}, definition->Rarities(),
		                  DISPLAY_NAMES_RARITY);

	const std::string stem = get_list_stem(key);
	if (is_any_equal(stem, "DESCRIPTION_PERK_ANIMAL_MATURATION_ANIMAL_TYPE_",
	                 "DESCRIPTION_PERK_ANIMAL_PROFIT_ANIMAL_TYPE_"))
		return build_list(stem, {amount}, definition->AnimalTypes(), DISPLAY_NAMES_ANIMAL_TYPE);
	if (stem == "DESCRIPTION_PERK_ANIMAL_PROFIT_ANIMAL_CATEGORY_")
		return build_list(stem, {amount}, definition->AnimalCategories(), DISPLAY_NAMES_ANIMAL_CATEGORY);
	if (stem == "DESCRIPTION_PERK_ANIMAL_PROFIT_HABITAT_TYPE_")
		return build_list(stem, {amount}, definition->HabitatTypes(), DISPLAY_NAMES_HABITAT_TYPE);
	if (stem == "DESCRIPTION_PERK_ANIMAL_TYPE_")
		return build_list(stem, {}, definition->AnimalTypes(), DISPLAY_NAMES_ANIMAL_TYPE);
	return Texts::get(key);
}

} // namespace game

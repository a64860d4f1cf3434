// Display names of the members of the game's enumerations.
#include "engine/content/texts.h"
#include "game/enums/animal_type.h"
#include "game/enums/currency_type.h"
#include "game/enums/festival_type.h"
#include "game/enums/habitat_type.h"
#include "game/enums/percentile.h"
#include "game/enums/product_type_iap.h"
#include "game/enums/rarity.h"
#include "game/enums/sub_tier.h"
#include "game/text/string_cache.h"

#include <doctest/doctest.h>

using namespace game;
using namespace game::StringCache;

TEST_CASE("every value that players see has a display name")
{
	cache();
	CHECK(IsCached());
	CHECK(DISPLAY_NAMES_RARITY[Rarity::Legendary] == "Legendary");
	CHECK(DISPLAY_NAMES_RARITY[Rarity::Mythic] == ERROR_NULL);
	CHECK(DISPLAY_NAMES_ANIMAL_TYPE[AnimalType::HorseHagerman] == "Hagerman horse");
	CHECK(DISPLAY_NAMES_ANIMAL_TYPE_LOWER[AnimalType::MacawBlueYellow] == "blue-and-yellow macaw");
	CHECK(DISPLAY_NAMES_ANIMAL_TYPE[AnimalType::_______BEAR_______].empty());
	CHECK(DISPLAY_NAMES_HABITAT_TYPE[HabitatType::PortalToXYZ] == ERROR_NULL);
	CHECK(DISPLAY_NAMES_CURRENCY_TYPE[CurrencyType::PremiumVideo] == "Gem");
	CHECK(DISPLAY_NAMES_CURRENCY_TYPE[CurrencyType::Free] == ERROR_NULL);
	CHECK(DISPLAY_NAMES_SUB_TIER[SubTier::_09] == "10");
	CHECK(KEYS_DISPLAY_NAME_PRODUCT_IAP[ProductTypeIAP::CurrencyPremium_00220_USD002] == ERROR_NULL);

	// Where a text is missing, its key is shown, which contains underscores.
	const auto check_texts = [](const auto& names) {
		for (const auto& [value, text] : names) {
			CAPTURE(text);
			CHECK(text.find('_') == text.npos);
		}
	};
	check_texts(DISPLAY_NAMES_ANIMAL_CATEGORY);
	check_texts(DISPLAY_NAMES_ANIMAL_EVOLUTION_LINE);
	check_texts(DISPLAY_NAMES_ANIMAL_SORT_TYPE);
	check_texts(DISPLAY_NAMES_ANIMAL_TYPE);
	check_texts(DISPLAY_NAMES_CURRENCY_TYPE);
	check_texts(DISPLAY_NAMES_CURRENCY_TYPE_PLURAL);
	check_texts(DISPLAY_NAMES_DIFFICULTY);
	check_texts(DISPLAY_NAMES_FESTIVAL_TYPE);
	check_texts(DISPLAY_NAMES_HABITAT_CATEGORY);
	check_texts(DISPLAY_NAMES_HABITAT_TYPE);
	check_texts(DISPLAY_NAMES_LUCKY_EVENT_TYPE);
	check_texts(DISPLAY_NAMES_RARITY_FLAVOR);
	check_texts(DISPLAY_NAMES_SHOP_CATEGORY);
	check_texts(DISPLAY_NAMES_TIER_TYPE_REWARD);
	check_texts(DISPLAY_NAMES_PROFIT_BOOST_BONUS);
	check_texts(TITLE_PROFIT_BOOST_BONUS);
	for (const auto* names : {&DISPLAY_NAMES_LINEAGE_TYPE, &DESCRIPTIONS_ANIMAL_GACHA, &LABEL_VIEW_ANIMALS,
	                          &PHRASE_ACTIVE_LINEAGE, &PHRASE_ANIMALS_TYPE, &PHRASE_PROFIT_MULTIPLIER,
	                          &TITLE_ANIMAL_GACHA, &TITLE_EQUIPPED_ON_LINEAGE})
		check_texts(*names);
	const auto check_keys = [](const auto& keys) {
		for (const auto& [value, key] : keys) {
			CAPTURE(key);
			CHECK((key == ERROR_NULL || engine::Texts::find(key)));
		}
	};
	check_keys(KEYS_DISPLAY_NAME_PERCENTILE);
	check_keys(KEYS_DISPLAY_NAME_PRODUCT_IAP);
	check_keys(KEYS_AGREEMENT_CURRENCY);
	check_keys(KEYS_REQUEST_CURRENCY);
	check_keys(KEYS_DESCRIPTION_LOCKED_ANIMAL);
}

TEST_CASE("cache_festival() sets the names of a festival and of its currency")
{
	cache();
	CHECK(DISPLAY_NAMES_CURRENCY_TYPE_PLURAL[CurrencyType::Festival] == "Balloons");
	CHECK(DISPLAY_NAMES_FESTIVAL_TYPE[FestivalType::Invalid] == "Festivals");
	cache_festival(FestivalType::IceAge_10, "DISPLAY_NAME_TREAT", "TITLE_PROFIT_BOOST");
	cache();
	CHECK(DISPLAY_NAMES_CURRENCY_TYPE_PLURAL[CurrencyType::Festival] == "Treats");
	CHECK(DISPLAY_NAMES_FESTIVAL_TYPE[FestivalType::IceAge_10] == "Profit boost");
	CHECK(DISPLAY_NAMES_FESTIVAL_TYPE_LOWER[FestivalType::IceAge_10] == ERROR_NULL);
	cache_festival(FestivalType::Invalid, "DISPLAY_NAME_CURRENCY_FESTIVAL_00", "TITLE_FESTIVALS");
}

TEST_CASE("two loading hints in a row differ")
{
	s_loading_text.clear();
	CHECK(get_loading_screen_string().empty());
	cache();
	std::string last;
	for (int i = 0; i < 20; ++i) {
		const std::string hint = get_loading_screen_string();
		CHECK(hint != last);
		last = hint;
	}
}

// Parsing of lists and identifiers, and search in texts.
#include "game/enums/animal_type.h"
#include "game/enums/lucky_event_type.h"
#include "game/text/identifiers.h"
#include "game/text/list_texts.h"
#include "game/text/text_search.h"

#include <doctest/doctest.h>

using namespace game;
using namespace game::StringHelper;
using Texts = std::vector<std::string>;

TEST_CASE("lists in remote values are parsed with English numbers, and malformed entries are skipped")
{
	CHECK(split_list("a||b| |c ") == Texts{"a", "b", "", "c"});
	CHECK(split_list("").empty());
	CHECK(split_list_entry(" a ,, b") == Texts{"a", "b"});
	CHECK(parse_ints("3|x|5|1.5") == std::vector{3, 5});
	CHECK(parse_doubles("1.5|-2e3|") == std::vector{1.5, -2000.0});
	CHECK(parse_dictionary<int32_t>("5,-2|10,-1|13,0|5,1.5|a,1|7") ==
	      std::map<int32_t, double>{{5, 1.5}, {7, 7}, {10, -1}, {13, 0}});
	CHECK(parse_dictionary<LuckyEventType, int32_t>("AutoMerge,30|CandyPlural,10,11|12,5|Nope,4|Egg,x") ==
	      std::map<LuckyEventType, int32_t>{{LuckyEventType::AutoMerge, 30},
	                                        {LuckyEventType::CandyPlural, 11}});
	CHECK(parse_enums<AnimalType>("Tiger||tiger|1") ==
	      std::vector{AnimalType::Tiger, AnimalType::Invalid, AnimalType::Invalid});

	CHECK(extract_int("A:250", -1) == 250);
	CHECK(extract_int("A:", -1) == -1);
	CHECK(extract_int("250", -1) == -1);
	CHECK(extract_int("x250", "", -1) == 250);
	CHECK(append("a", "b", false, true) == "a|b");
	CHECK(append("ab", "b", false, true) == "ab");
	CHECK(EnumHelper::append_enum("a", AnimalType::Invalid, true, true) == "a");
}

TEST_CASE("identifiers are split into words, joined and compared")
{
	CHECK(split_pascal("PopupIAPShop") == Texts{"Popup", "IAP", "Shop"});
	CHECK(split_pascal("WidgetDLCInfo") == Texts{"Widget", "DLC", "Info"});
	CHECK(split_pascal("UIManager01") == Texts{"U", "I", "Manager01"});
	CHECK(percent_match_pascal("PopupShop", "ShopPopup") == 1);
	CHECK(percent_match_pascal("PopupShop", "PopupEgg") == 0.5f);
	CHECK(snake_to_pascal("animal_type_ui") == "AnimalTypeUi");
	CHECK(snake_to_pascal("POPUP_UI_SHOP") == "POPUP_UISHOP");
	CHECK(snake_to_pascal("level_up_2", Texts{"UP"}) == "Level_2");
}

TEST_CASE("terms are found in texts and cut out of them")
{
	CHECK_FALSE(contains_all("", {}));
	CHECK(contains_all("red panda", {}));
	CHECK(contains_all("red panda", Texts{"red", "", "and"}));
	CHECK_FALSE(contains_all("red panda", Texts{"red", "fox"}));
	CHECK(contains_any("red panda", Texts{"", "fox", "and"}));
	CHECK_FALSE(contains_any("red panda", Texts{""}));
	CHECK(contains_lower("Éléphant", "éLÉ"));
	CHECK_FALSE(contains_lower("x", ""));
	CHECK(get_sub_string_prefix("a_b_c", "_") == "a");
	CHECK(get_sub_string_suffix("a_b_c", "_") == "b_c");
	CHECK(StringHelper::remove("a-b--c", Texts{"", "-", "c"}) == "ab");
	CHECK(remove_whitespace(" a\tb é ") == "abé");
}

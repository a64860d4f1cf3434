// Functions that convert and classify the members of the game's enumerations.
#include "game/enums/animal_category.h"
#include "game/enums/animal_source.h"
#include "game/enums/animal_type.h"
#include "game/enums/comparison_type.h"
#include "game/enums/currency_source.h"
#include "game/enums/currency_type.h"
#include "game/enums/egg_source.h"
#include "game/enums/egg_type.h"
#include "game/enums/incent_type.h"
#include "game/enums/percentile.h"
#include "game/enums/product_type_iap.h"
#include "game/enums/rarity.h"
#include "game/enums/reward_source.h"
#include "game/rules/animal_rules.h"
#include "game/rules/currency_rules.h"
#include "game/rules/event_rules.h"
#include "game/rules/rarity_rules.h"
#include "game/rules/shop_rules.h"
#include "game/rules/source_rules.h"
#include "game/util/enum_list.h"

#include <doctest/doctest.h>

#include <algorithm>

using namespace game;
using namespace game::EnumHelper;

template<class E> static auto count(bool (*rule)(E))
{
	return std::ranges::count_if(EnumList::all<E>(), rule);
}

TEST_CASE("gems get the currency type of their source, and only tokens share a category")
{
	using enum CurrencyType;
	CHECK(get_currency_type(Premium, CurrencySource::IAPSubscription) == PremiumIAP);
	CHECK(get_currency_type(PremiumVideo, CurrencySource::TapjoyShop) == PremiumTapjoy);
	CHECK(get_currency_type(Premium, CurrencySource::VideoShop) == PremiumVideo);
	CHECK(get_currency_type(PremiumIAP, CurrencySource::Quest) == PremiumIAP);
	CHECK(get_currency_type(PremiumIAP, CurrencySource::VideoVIP) == PremiumIAP);
	CHECK(get_currency_type(Soft, CurrencySource::IAP) == Soft);

	CHECK(is_same_category(TokenFortuneWheel, TokenGachaGold));
	CHECK_FALSE(is_same_category(Soft, Premium));
	CHECK_FALSE(is_same_category(XP, XP));
	CHECK(count<CurrencyType>(is_token) == 8);
}

TEST_CASE("the groups of currency sources, incentives and store products have the right sizes")
{
	CHECK(count<CurrencySource>(is_incentivized) == 22);
	CHECK(count<CurrencySource>(is_product) == 26);
	CHECK(count<CurrencySource>(is_video) == 12);
	CHECK(count<IncentType>(is_offerwall) == 9);
	CHECK(count<IncentType>(is_video) == 15);
	CHECK(count<ProductTypeIAP>(is_product_iap_pack) == 21);
	CHECK(count<ProductTypeIAP>(is_product_iap_vanilla) == 6);
}

TEST_CASE("rewards and videos have the right sources for the currency, animals and eggs that they give")
{
	CHECK(get_currency_source(IncentType::VideoVIP) == CurrencySource::Invalid);
	CHECK(get_currency_source(IncentType::IronSource) == CurrencySource::Invalid);
	CHECK(get_currency_source(IncentType::VideoCandyFree) == CurrencySource::VideoFreeCandy);
	CHECK(get_currency_source(RewardSource::VideoVIP) == CurrencySource::VideoVIP);
	CHECK(get_currency_source(RewardSource::ProductReward) == CurrencySource::ProductRewardBundle);
	CHECK(get_currency_source(RewardSource::UnitTest) == CurrencySource::Invalid);
	CHECK(get_incent_type(CurrencySource::TapjoyMenu) == IncentType::TapjoyMenu);
	CHECK(get_incent_type(CurrencySource::VideoShop) == IncentType::Invalid);
	CHECK(get_animal_source(RewardSource::Quest) == AnimalSource::Reward);
	CHECK(get_egg_source(RewardSource::Quest) == EggSource::Quest);

	// Every other type has a currency source.
	for (const IncentType type : EnumList::all<IncentType>()) {
		using enum IncentType;
		const bool has_none = type == Invalid || type == IronSource || type == Offerwall || type == Tapjoy ||
		                      type == Video || type == VideoVIP || type == Global;
		CHECK((get_currency_source(type) == CurrencySource::Invalid) == has_none);
	}
	for (const RewardSource source : EnumList::all<RewardSource>()) {
		using enum RewardSource;
		const bool has_none =
		    source == Invalid || source == Preview || source == UnitTest || source == Global;
		CHECK((get_currency_source(source) == CurrencySource::Invalid) == has_none);
	}
}

TEST_CASE("animal categories, egg types and rarities are converted into each other")
{
	using enum AnimalType;
	CHECK(get_animal_categories(std::vector{Tiger, Lion, Invalid, WolfGrey}) ==
	      std::vector{AnimalCategory::Feline, AnimalCategory::Canine});
	CHECK(get_animal_types(AnimalCategory::Rodentia) == std::vector{Numbat, Rabbit, Springhare, Squirrel});
	CHECK(get_animal_types(AnimalCategory::Global).size() == EnumList::all<AnimalType>().size() - 1);
	CHECK(contains_hybrid(std::vector{Tiger, Loribear}));
	CHECK_FALSE(contains_hybrid(std::vector{Tiger, Lorikeet}));

	CHECK(get_egg_type(Rarity::Uncommon, Rarity::Legendary) == EggType::Basic_02_05);
	CHECK(get_egg_type(Rarity::Common, Rarity::Legendary) == EggType::Basic_01_05);
	CHECK(get_egg_type(Rarity::Common, Rarity::Epic) == EggType::Invalid);
	CHECK(get_index(EggType::Hybrid) == 5);
	CHECK(get_index(EggType::Global) == -1);
	CHECK(get_rarity(6) == Rarity::Invalid);
	CHECK(get_rarity(5.9) == Rarity::Legendary);
	CHECK(get_int(Rarity::Mythic) == 6);
	CHECK(to_int(Rarity::Mythic) == 0);
	CHECK(get_average(Rarity::Common, Rarity::Invalid) == 0);
}

TEST_CASE("percentiles have neighbours, and comparison signs are parsed and applied")
{
	CHECK(get_percentile_above(Percentile::TopOne) == Percentile::Invalid);
	CHECK(get_percentile_above(Percentile::TopHundred) == Percentile::TopNinety);
	CHECK(get_percentile_below(Percentile::TopHundred) == Percentile::Invalid);
	CHECK(get_comparison_type("!=") == ComparisonType::Invalid);
	CHECK(compare(1, get_comparison_type("<="), 1));
	CHECK(compare(1, get_comparison_type("!"), 2));
	CHECK_FALSE(compare(1, ComparisonType::Invalid, 1));
}

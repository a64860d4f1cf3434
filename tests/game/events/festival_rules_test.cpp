// What earns festival currency, how rewards are counted, and which rules the authored festivals have to
// follow.
#include "engine/content/texts.h"
#include "engine/ui/sprite.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/wallet/currency.h"
#include "game/enums/animal_source.h"
#include "game/enums/currency_source.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/resources/resource_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "tests/game/events/festival_fixture.h"

#include <set>

using namespace festival;

TEST_CASE("festival: amounts are read from the authored tables by key, and unknown keys give none")
{
	FestivalDefinition rules;
	CHECK(rules.get_currency_festival_per_merge_combo(3) == 0);
	CHECK(rules.get_currency_festival_per_fortune_wheel(/*is_jackpot=*/true) == 0);
	for (const char* const name : {"animal", "egg_hatch", "fortune_wheel", "merge_combo", "reward_bundle"})
		field<std::vector<double>>(rules, ("currency_festival_per_" + std::string(name)).c_str()) = {
		    10, 11, 12, 13, 14, 15, 16};
	field<std::vector<double>>(rules, "currency_festival_per_animal_gacha") = {10, 11, 12};
	field<std::string>(rules, "currency_festival_per_candy") = "1,5| -2 , 3 ||x,9|0,y|1,7";

	const std::pair<double, double> cases[] = {
	    {rules.get_currency_festival_per_animal(Rarity::Common), 10},
	    {rules.get_currency_festival_per_animal(Rarity::Mythic), 15},
	    {rules.get_currency_festival_per_animal(Rarity::Global), -1},
	    {rules.get_currency_festival_per_egg_hatch(EggType::Basic_02_05), 13},
	    {rules.get_currency_festival_per_egg_hatch(EggType::Hybrid), 15},
	    {rules.get_currency_festival_per_reward_bundle(TierType::Silver), 13},
	    {rules.get_currency_festival_per_reward_bundle(TierType::Invalid), -1},
	    {rules.get_currency_festival_per_animal_gacha(TierType::Silver), -1},
	    {rules.get_currency_festival_per_merge_combo(2), 12},
	    {rules.get_currency_festival_per_merge_combo(99), 16},
	    {rules.get_currency_festival_per_fortune_wheel(/*is_jackpot=*/false), 10},
	    {rules.get_currency_festival_per_fortune_wheel(/*is_jackpot=*/true), 16},
	    {rules.get_currency_festival_per_candy(1), 7},
	    {rules.get_currency_festival_per_candy(-2), 3},
	    {rules.get_currency_festival_per_candy(0), 0}};
	for (size_t i = 0; i < std::size(cases); ++i)
		CHECK_MESSAGE(cases[i].first == cases[i].second, "case ", i);
}

using Credits = std::vector<std::pair<CurrencySource, double>>;
static Credits s_credits;
static void remember_credit(Currency&, double change, CurrencySource source)
{
	s_credits.emplace_back(source, change);
}

TEST_CASE(
    "festival: play and purchases earn festival currency under their own sources, only while it is active")
{
	play_initial([] {
		using Source = CurrencySource;
		Currency::on_currency_festival_changed_event.add<&remember_credit>();
		const auto credits = [] { return std::exchange(s_credits, {}); };
		CurrencyManager::add_amount(CurrencyType::Premium, 5000, Source::Debug);
		CurrencyManager::add_amount(CurrencyType::Soft, 1e9, Source::Debug);
		CurrencyManager::add_amount(CurrencyType::TokenFortuneWheel, 1, Source::Debug);
		ProductManager::set_IsShopUnlocked(true);
		SaveSystem::set_double("ProfitInfo::MaxProfitPerSecondNoTimedBonusEarth", 10); // cash is for sale
		ProductManager::refresh();

		REQUIRE(BoardManager::create_egg(EggType::Basic_01_03, EggSource::Tutorial)->hatch());
		CHECK(credits() == Credits{{Source::EggHatch, 40}});

		ProductCurrencySoft& cash = *ProductManager::get<ProductCurrencySoft>().at(1);
		const double gems = cash.PriceAmount();
		REQUIRE(cash.purchase({}));
		CHECK(credits() == Credits{{Source::ProductCurrencySoft, 2 * gems}});

		REQUIRE(ProductManager::get_first<ProductFortuneWheel>()->purchase({}));
		CHECK(credits() == Credits{{Source::ProductFortuneWheel, 20}});

		const CurrencyDelta ten_gems(CurrencyType::Premium, 10, Source::ProductAnimalGacha);
		auto& spin = *ProductManager::find<ProductAnimalGacha>(
		    [](auto& each) { return each.TierType() == TierType::Bronze; });
		ProductAnimalGacha::on_product_animal_gacha_purchased_event(spin, ten_gems, PurchaseType::Default,
		                                                            nullptr);
		CHECK(credits() == Credits{{Source::ProductAnimalGacha, 40}, {Source::ProductAnimalGacha, 20}});

		ProductAnimalEvolve::on_product_animal_evolve_purchased_event(
		    *ProductManager::get_first<ProductAnimalEvolve>(),
		    AnimalManager::create_animal(AnimalType::Sphinx, AnimalSource::UnitTest), ten_gems,
		    PurchaseType::Default, nullptr);
		CHECK(credits() == Credits{{Source::ProductAnimalEvolve, 150}});

		ProductCandy& candy = *ProductManager::get_first<ProductCandyQuickBuy>();
		candy.set_price(CandyManager::get_definition(PlayerManager::get_candy_level_max() - 4));
		CHECK(Festivals::get_currency_festival_per_product(
		          &candy, {CurrencyType::Soft, 99, Source::ProductCandy}) == 2);
		CHECK(Festivals::get_currency_festival_per_product(&candy, ten_gems) == 22);
		CHECK(Festivals::get_currency_festival_per_product(&candy,
		                                                   {CurrencyType::Premium, 10, Source::Debug}) == 2);

		REQUIRE(RewardManager::create_rewards_random(TierType::Stone, RewardSource::Debug)->claim());
		CHECK(credits().at(0).second == 15);
		const RewardBundle with_balloons(
		    TierType::Stone,
		    {std::make_shared<RewardCurrency>(CurrencyType::Festival, 7, RewardSource::Debug)});
		// A bundle that holds balloons gets no more of them.
		CHECK(with_balloons.get_reward<RewardCurrency>()->Amount() == 7);

		return_on(5.5);
		REQUIRE(Festivals::IsConcluding());
		REQUIRE(cash.purchase({}));
		CHECK(credits().empty());
	});
}

static std::vector<bool> s_announced;
static void remember_reward(bool is_final) { s_announced.push_back(is_final); }

TEST_CASE("festival: ready rewards are counted and announced, and the step in progress moves on")
{
	play_initial([] {
		Festivals::on_festival_reward_available_event.add<&remember_reward>();
		earn(99);
		CHECK(s_announced.empty());
		earn(151);
		CHECK(Festivals::NumRewardsReady() == 2);
		earn(250);
		CHECK(Festivals::NumRewardsReady() == 4);
		CHECK(s_announced == std::vector{false, true});

		CHECK(claim(0, 0));
		CHECK(Festivals::NumRewardsReady() == 3);
		CHECK(Festivals::ActiveObjective() == track(0).Objectives()[1]);
		CHECK(track(0).claim_reward());
		CHECK(Festivals::ActiveObjective() == track(1).Objectives()[0]);

		float index = 0;
		CHECK(Festivals::get_currency_festival_required(track(1).get_rewards(track(1).Objectives()[2]),
		                                                index) == 2000);
		CHECK(index == doctest::Approx(1.2));
		CHECK(Festivals::get_currency_festival_required(track(1).Rewards(), index) == 900 + 1400 + 2000);
		CHECK(index == doctest::Approx(1.3));
		CHECK(Festivals::get_currency_festival_required(
		          RewardManager::create_rewards_random(TierType::Wood, RewardSource::Debug), index) == 0);
		CHECK(index == -1);
	});
}

TEST_CASE("festival: the candies of unclaimed steps follow the player's level")
{
	play_initial([] {
		const auto candy_level = [] {
			const Ptr<RewardBundle> rewards = track(0).get_rewards(track(0).Objectives()[0]);
			return std::dynamic_pointer_cast<RewardCandyBase>(rewards->get_reward(0))
			    ->CandyDefinition()
			    ->Level();
		};
		const int32_t before = candy_level();
		CurrencyManager::add_amount(CurrencyType::XP, 2e8, CurrencySource::Debug);
		PlayerManager::update_level();
		CHECK(PlayerManager::Level() == 15);
		CHECK(candy_level() == before + 3);
	});
}

static void check_track(const MetaObjectiveDefinition& track, const std::string& prefix)
{
	CHECK(track.UniqueID().starts_with(prefix));
	CHECK(track.CurrencyType() == CurrencyType::Festival);
	CHECK(track.RewardSource() == RewardSource::Festival);
	CHECK(track.Objectives().size() == 3); // as many as the row shows
	double goal = track.Prerequisite();
	for (const Ptr<ObjectiveDefinition>& step : track.Objectives()) {
		CHECK(step->UniqueID().starts_with(prefix));
		CHECK(step->CurrencyType() == CurrencyType::Festival);
		CHECK(step->Rewards()->RewardSource() == RewardSource::Festival);
		CHECK(std::exchange(goal, step->Goal()) < step->Goal());
	}
}

TEST_CASE("festival: the authored festivals and crates follow the rules that the code relies on")
{
	play_initial([] {
		std::set<FestivalType> types;
		for (const Ptr<FestivalDefinition>& each : Festivals::get_definitions()) {
			const std::string prefix = FestivalDefinition::get_save_key_prefix(each->FestivalType());
			CAPTURE(prefix);
			CHECK(types.insert(each->FestivalType()).second);
			CHECK(AssetBundleManager::is_available_on_disk(each->AssetBundleType()));
			for (const LocKeyType role : {LocKeyType::Title, LocKeyType::Mechanic, LocKeyType::CurrencyType})
				CHECK(engine::Texts::get(each->get_loc_key(role)) != each->get_loc_key(role));
			CHECK(engine::UISprite::has(each->get_definition(DecorationType::Feature)->SpriteName()));
			CHECK(ResourceManager::has_template(
			    *each->get_definition(DecorationType::Background)->ResourceID()));
			double balance = 0; // at which the next track begins
			int32_t num_hosts = 0;
			for (const auto& track : each->MetaObjectives()) {
				check_track(*track, prefix);
				CHECK(track->Prerequisite() == std::exchange(balance, track->Objectives().back()->Goal()));
				const auto animal =
				    RewardManager::create_rewards(track->Rewards())->get_reward<RewardAnimal>();
				num_hosts += animal && animal->AnimalType() == each->AnimalType();
			}
			CHECK(num_hosts == 1);
		}

		const auto crates = ProductManager::get<ProductFestivalRewardBundle>();
		CHECK(crates.size() == 3);
		for (const ProductFestivalRewardBundle* const crate : crates) {
			CHECK_FALSE(crate->ConfirmTitle().empty()); // The popup's picture does not show the crate.
			CHECK(crate->create_rewards_random()->NumRewards() ==
			      RewardManager::get_num_rewards(crate->TierType()) + 1);
			// The purchase shows the first amount, and the crate holds the second.
			CHECK(Festivals::get_currency_festival_per_product(crate) ==
			      Festivals::get_currency_festival_per_reward_bundle(crate->TierType()));
		}
	});
}

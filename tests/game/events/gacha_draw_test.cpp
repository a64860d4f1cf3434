#include "engine/core/random.h"
#include "framework/net/downloads/download_manager.h"
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/animal_gacha_puddle.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/gacha/ui/widget_product_token_gacha.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "tests/game/events/gacha_fixture.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

using namespace gacha_fixture;
using hadrix::ABVariables;
using Reason = AnimalGachaWeightReason;

static constexpr Rarity RARITIES[] = {Rarity::Common, Rarity::Uncommon, Rarity::Rare, Rarity::Epic,
                                      Rarity::Legendary};

static bool buy_spin(TierType tier) { return ScreenAnimalGacha::get_product(tier)->purchase({}); }

// Lets bronze draws give Common to Rare species, as the shipped ones give no Common.
static void widen_bronze_draw()
{
	shop::field<int32_t>(*Gacha::Data(), "weight_bronze_rarity_01") = 300;
	shop::field<int32_t>(*Gacha::Data(), "weight_bronze_rarity_02") = 200;
	shop::field<int32_t>(*Gacha::Data(), "weight_bronze_rarity_03") = 500;
	ABVariables::GACHA_BRONZE_RARITY_MIN->var_value_changed_listener("Common");
	Gacha::setup();
}

TEST_CASE("gacha: a species is not drawn while any reason against it applies")
{
	using Factors = AnimalGachaEntry::WeightFactors;
	using enum TierType;
	// An acquired species that was drawn at spin count 9.
	const Factors base{30, true, true, true, true, 13, 4, 13, 13, 11, 0.5f, Silver, 0.6f};
	const struct {
		void (*change)(Factors&);
		Reason reason;
	} cases[] = {{[](Factors&) {}, Reason::None},
	             {[](Factors& f) { f.IsGacha = f.IsUnlocked = false; },
	              Reason::AnimalIsNotGacha | Reason::AnimalIsLocked},
	             {[](Factors& f) { f.IsAvailableOnDisk = false; }, Reason::AnimalIsNotAvailableOnDisk},
	             {[](Factors& f) { f.LifetimeSpins = 12; }, Reason::AnimalIsOnCooldown},
	             {[](Factors& f) { f.LifetimeSpins = 12, f.TierType = Bronze; }, Reason::AnimalIsOnCooldown},
	             {[](Factors& f) { f.LifetimeSpins = 12, f.TierType = Gold; }, Reason::None},
	             {[](Factors& f) { f.TierType = Invalid; }, Reason::AnimalIsOnCooldown},
	             {[](Factors& f) { f.LifetimeSpinsSilver = 3; }, Reason::DuplicateBanned},
	             {[](Factors& f) { f.LifetimeSpinsSilver = 3, f.IsAcquired = false; }, Reason::None},
	             {[](Factors& f) { f.LifetimeSpinsSilver = 3, f.PercentAcquired = 0.7f; }, Reason::None},
	             {[](Factors& f) { f.LifetimeSpinsSilver = 3, f.TierType = Bronze; }, Reason::None}};
	for (const auto& row : cases) {
		CAPTURE(&row - cases);
		Factors factors = base;
		row.change(factors);
		Reason reason = Reason::Invalid;
		CHECK(factors.calculate_weight(&reason) == (row.reason == Reason::None ? 30 : 0));
		CHECK(reason == row.reason);
	}
}

TEST_CASE("gacha: streaks and the Legendary cooldown reduce the weight of a rarity")
{
	using TierType::Bronze, TierType::Silver, TierType::Gold;
	using enum Rarity;
	const struct {
		TierType tier;
		Rarity rarity;
		Rarity rarity_min;
		int32_t commons;
		int32_t rares;
		int32_t spins;
		int32_t weight;
		Reason reason;
	} cases[] = {{Bronze, Common, Common, 0, 9, 0, 600, Reason::None},
	             {Bronze, Common, Common, 3, 0, 0, 450, Reason::Decay},
	             {Bronze, Common, Common, INT32_MAX, 0, 0, 0, Reason::Decay},
	             {Bronze, Rare, Common, 3, 3, 0, 600, Reason::None},
	             {Silver, Epic, Epic, 3, 3, 0, 600, Reason::None},
	             {Gold, Rare, Rare, 9, 2, 0, 500, Reason::Decay},
	             {Bronze, Legendary, Common, 0, 0, 60, 0, Reason::IsOnCooldownRarity_05},
	             {Silver, Legendary, Epic, 0, 0, 55, 0, Reason::IsOnCooldownRarity_05},
	             {Silver, Legendary, Epic, 0, 0, 56, 600, Reason::None},
	             {Gold, Legendary, Rare, 0, 0, 51, 600, Reason::None}};
	for (const auto& row : cases) {
		CAPTURE(&row - cases);
		const AnimalGachaPuddle::WeightFactors factors{
		    0.05f,     0.05f,      row.spins,      61,       56,  51,  row.commons,
		    row.rares, row.rarity, row.rarity_min, row.tier, 600, 1000};
		Reason reason = Reason::Invalid;
		CHECK(factors.calculate_weight(&reason) == row.weight);
		CHECK(reason == row.reason);
	}
}

TEST_CASE("gacha: each set-up removes the authored weights outside the remote range of rarities")
{
	shop::play([] {
		for (const TierType tier : {TierType::Bronze, TierType::Silver})
			for (const Rarity rarity : RARITIES) {
				const Gacha::Entries* showcase = nullptr;
				// A spin that draws the rarity needs a card of the showcase on which it can stop.
				if (Gacha::get_weight_base(tier, rarity) > 0)
					CHECK(Gacha::get_random_showcase_index(tier, rarity, showcase) >= 0);
			}
		widen_bronze_draw();
		const std::tuple<const char*, const char*, int32_t> cases[] = {{"Uncommon", "Epic", 700},
		                                                               {"Rare", "Rare", 1000},
		                                                               {"3", "Uncommon", 500},
		                                                               {"Uncommon", "", 1000},
		                                                               {"Common", "Rare", 1000}};
		for (const auto& [min, max, total] : cases) {
			ABVariables::GACHA_BRONZE_RARITY_MIN->var_value_changed_listener(min);
			ABVariables::GACHA_BRONZE_RARITY_MAX->var_value_changed_listener(max);
			Gacha::setup();
			CHECK(Gacha::get_weight_base_total(TierType::Bronze) == total);
		}
		CHECK(Gacha::parse_entries("Tiger| Epic |7|Dodo?") == std::vector<std::string>{"Tiger", "Epic"});
	});
}

TEST_CASE("gacha: 100,000 draws give each rarity in proportion to its weight")
{
	shop::play([] {
		constexpr int DRAWS = 100'000;
		open_all_habitats();
		// Every draw computes the weight of every species, so one of each rarity keeps the test quick.
		std::set<Rarity> kept;
		std::erase_if(shop::field<AnimalManager::Definitions>(*AnimalManager::Data(), "definitions"),
		              [&](const auto& species) { return !kept.insert(species->Rarity()).second; });
		Gacha::setup();
		Gacha::ActiveTierType = TierType::Gold;
		std::map<Rarity, double> drawn;
		for (int i = 0; i < DRAWS; ++i) {
			Gacha::select_animal();
			++drawn[Gacha::SelectedDefinition()->Rarity()];
		}
		for (const Rarity rarity : RARITIES) {
			const double share =
			    Gacha::get_weight_base_gold(rarity) / double(Gacha::get_weight_base_total(TierType::Gold));
			CHECK(std::abs(drawn[rarity] - DRAWS * share) <= 4 * std::sqrt(DRAWS * share * (1 - share)));
		}
	});
}

TEST_CASE("gacha: after a long streak no Common is drawn, and no Legendary during their cooldown")
{
	shop::play([] {
		widen_bronze_draw();
		engine::Random::global().set_seed(1);
		const auto count_drawn = [](TierType tier, Rarity rarity) {
			int count = 0;
			Gacha::ActiveTierType = tier;
			for (int i = 0; i < 120; ++i) {
				Gacha::select_animal();
				count += Gacha::SelectedDefinition() && Gacha::SelectedDefinition()->Rarity() == rarity;
			}
			return count;
		};
		adopt_initial_animals();
		open_all_habitats();
		CHECK(count_drawn(TierType::Bronze, Rarity::Common) > 30);
		Gacha::NumConsecutiveRarity_01 = 50;
		CHECK(count_drawn(TierType::Bronze, Rarity::Common) == 0);

		const auto spin = [] { REQUIRE(ScreenAnimalGacha::get_product(TierType::Silver)->purchase({})); };
		give(CurrencyType::TokenGachaSilver, 200);
		while (Statistics::get_num_gacha_spins() < 3) spin();
		CHECK(count_drawn(TierType::Silver, Rarity::Legendary) > 0);
		do spin();
		while (Gacha::SelectedDefinition()->Rarity() != Rarity::Legendary);
		CHECK(count_drawn(TierType::Silver, Rarity::Legendary) == 0);
	});
}

TEST_CASE("gacha: the first spins give fixed species, and streaks and cooldowns survive a restart")
{
	GameFolder folder;
	shop::play(folder, [] {
		CHECK_FALSE(Gacha::IsUnlocked());
		CHECK_FALSE(Gacha::award_animal(LineageType::Earth, TierType::Platinum));
		CHECK_FALSE(Gacha::award_animal(LineageType::Invalid, TierType::Bronze));
		CHECK(Gacha::ActiveTierType == TierType::Invalid);

		give(CurrencyType::TokenGachaBronze, 3);
		const std::pair<AnimalType, int32_t> firsts[] = {
		    {AnimalType::Tiger, 1}, {AnimalType::WolfGrey, 2}, {AnimalType::HorseArabian, 0}};
		for (const auto& [type, streak] : firsts) {
			CHECK(Gacha::IsUnlocked());
			REQUIRE(buy_spin(TierType::Bronze));
			CHECK(Gacha::AwardedAnimal == AnimalManager::get_animal(type));
			CHECK(Gacha::AwardedAnimal->AnimalSource() == AnimalSource::GachaBronze);
			CHECK(Gacha::NumConsecutiveRarity_01 == streak);
		}
		CHECK(balance(CurrencyType::TokenGachaBronze) == 0);
		CHECK(SaveSystem::get_int("AnimalGachaEntry::NextValidLifetimeSpinsBronzeHorseArabian", 0) == 6);
		CHECK(SaveSystem::get_int("AnimalGachaEntry::NextValidLifetimeSpinsGoldHorseArabian", 0) == 4);
	});
	shop::play(folder, [] {
		widen_bronze_draw();
		CHECK(Gacha::IsUnlocked());
		shop::set_gems(5000);
		REQUIRE(buy_spin(TierType::Bronze)); // the other three species of the meadow are on cooldown
		CHECK(Gacha::SelectedEntry->AnimalType() == AnimalType::Peacock);
		const double gems = shop::gems();
		// Every species that the player lacks is out of reach now, so the price is refunded.
		CHECK_FALSE(buy_spin(TierType::Bronze));
		CHECK(shop::gems() == gems);

		give(CurrencyType::TokenGachaSilver, 1);
		CHECK_FALSE(buy_spin(TierType::Silver)); // the meadow has no Epic
		CHECK(balance(CurrencyType::TokenGachaSilver) == 1);
		CHECK(Statistics::get_num_gacha_spins() == 4);

		open_all_habitats();
		give(CurrencyType::TokenGachaSilver, 200);
		do REQUIRE(buy_spin(TierType::Silver));
		while (Gacha::SelectedDefinition()->Rarity() != Rarity::Legendary);
		const int32_t spins = Statistics::get_num_gacha_spins();
		CHECK(Gacha::NextValidLifetimeSpinsRarity_05_Bronze() == spins + 20);
		CHECK(Gacha::NextValidLifetimeSpinsRarity_05_Silver() == spins + 15);
		CHECK(Gacha::NextValidLifetimeSpinsRarity_05_Gold() == spins + 10);
	});
}

TEST_CASE(
    "gacha: a spin fails and keeps its ticket while every species that the player lacks is out of reach")
{
	GameFolder folder;
	shop::play(folder, [] {
		adopt_initial_animals();
		AnimalManager::create_animal(AnimalManager::get_definition(AnimalType::Peacock),
		                             AnimalSource::UnitTest);
		PlayerManager::set_Level(Gacha::PlayerLevelRequirement());
		REQUIRE(AnimalManager::is_forced_unaquired());
		give(CurrencyType::TokenGachaBronze, 1);
		CHECK_FALSE(buy_spin(TierType::Bronze));
		CHECK(balance(CurrencyType::TokenGachaBronze) == 1);
	});
}

TEST_CASE(
    "gacha: once only Legendary species are missing, silver draws bring them all in spite of the cooldown")
{
	shop::play([] {
		shop::field<int32_t>(*Gacha::Data(), "weight_silver_rarity_04") = 1'000'000; // nearly always Epic
		Gacha::setup();
		open_all_habitats();
		for (const Ptr<AnimalDefinition>& species : AnimalManager::get_definitions())
			if (species->Rarity() != Rarity::Legendary)
				AnimalManager::create_animal(species, AnimalSource::UnitTest);
		give(CurrencyType::TokenGachaSilver, 100);
		while (Gacha::get_num_new(TierType::Silver) > 0) {
			REQUIRE(Gacha::can_award_new(TierType::Silver));
			REQUIRE(buy_spin(TierType::Silver));
			CHECK(Gacha::AwardedAnimal);
		}
		CHECK_FALSE(Gacha::can_award_new(TierType::Silver));
	});
}

// Counts the missing animals of the open habitats that the tier has, including those barred for some spins.
static int32_t count_missing(TierType tier)
{
	const auto is_missing = [=](const Ptr<AnimalDefinition>& species) {
		return species->IsGacha() && Gacha::get_weight_base(tier, species->Rarity()) > 0 &&
		       HabitatManager::is_unlocked(species) && !AnimalManager::is_acquired(species);
	};
	return int32_t(std::ranges::count_if(AnimalManager::get_definitions(), is_missing));
}

// Draws once from each tier that has a missing animal. Returns false if both have none.
static bool draw_new()
{
	bool is_any_drawn = false;
	for (const TierType tier : {TierType::Bronze, TierType::Silver}) {
		const int32_t num_missing = count_missing(tier);
		CHECK(Gacha::get_num_new(tier) == num_missing); // so many tickets have a use
		CHECK(Gacha::can_award_new(tier) == (num_missing > 0));
		if (num_missing == 0) continue;
		REQUIRE(buy_spin(tier));
		CHECK(Gacha::AwardedAnimal);
		is_any_drawn = true;
	}
	return is_any_drawn;
}

TEST_CASE("gacha: a draw is refused only while it has no missing animal, and the next habitat always has one")
{
	shop::play([] {
		AnimalManager::set_IsEvolutionUnlocked(true);
		give(CurrencyType::TokenGachaBronze, 200);
		give(CurrencyType::TokenGachaSilver, 200);
		while (Gacha::get_inital_animal(TierType::Bronze)) {
			REQUIRE(buy_spin(TierType::Bronze));
			CHECK(Gacha::AwardedAnimal);
		}
		int num_evolved = 0;
		for (const HabitatType habitat : LineageManager::ActiveHabitatTypes()) {
			CAPTURE(habitat);
			const AnimalManager::AnimalTypes& residents = HabitatManager::get_animal_types(habitat);
			if (residents.empty()) continue; // the one that is coming soon
			if (HabitatManager::acquire_habitat(habitat)) {
				CHECK(count_missing(TierType::Bronze) > 0); // as the last refusal has promised
				CHECK(count_missing(TierType::Silver) > 0);
			}
			do { // An evolved animal leaves its species missing, which may have been drawn a moment ago.
				for (const Ptr<Animal>& animal : AnimalManager::get_animals())
					if (AnimalManager::is_able_to_evolve(animal))
						num_evolved += animal->evolve(AnimalManager::get_definition_evolve(animal));
			} while (draw_new());
			AnimalManager::create_animals(residents, AnimalSource::UnitTest); // as eggs would
		}
		CHECK(num_evolved > 10);
		CHECK(HabitatManager::is_last_acquired());
	});
}

TEST_CASE("gacha: ticket products are locked together with the gacha, and give their tickets")
{
	shop::play([] {
		auto& tokens = shop::author<ProductTokenGacha>("Tokens", "products_token_gacha");
		shop::field<TierType>(tokens, "tier_type") = TierType::Silver;
		shop::field<CurrencyDelta>(tokens, "price") = {CurrencyType::Premium, 40,
		                                               CurrencySource::ProductTokenGacha};
		auto& goods = shop::field<CurrencyDelta>(tokens, "currency_delta");
		goods = {CurrencyType::TokenGachaSilver, 5, CurrencySource::ProductTokenGacha};
		ProductManager::setup();
		shop::set_gems(50);
		CHECK_FALSE(tokens.purchase({}));

		shop::reach_level(Gacha::PlayerLevelRequirement());
		CHECK(tokens.purchase({}));
		CHECK(balance(CurrencyType::TokenGachaSilver) == 5);
		CHECK(shop::gems() == 10);
		CHECK(tokens.DisplayName() == "Silver tickets x5");
		CHECK(WidgetProductTokenGacha::get_ui_source(&tokens) == UISource::WidgetProductTokenGachaSilver_05);
		goods = {CurrencyType::TokenGachaSilver, 2, CurrencySource::ProductTokenGacha};
		CHECK(WidgetProductTokenGacha::get_ui_source(&tokens) == UISource::Invalid);
	});
}

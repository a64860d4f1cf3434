// Which events advance which quests, and the goals, texts and rewards that quests get from their definitions.
#include "game/ads/incentivize_manager.h"
#include "game/animals/animal_definition.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/quests/quest_meta_data.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/text/number_texts.h"
#include "tests/game/events/lucky_fixture.h"
#include "tests/game/events/tournament_fixture.h"
#include "tests/game/quests/quest_fixture.h"
#include "tests/support/ads.h"

using namespace quest_test;

namespace {

void merge_pair(int32_t level)
{
	const auto put = [=] {
		const Ptr<Candy> candy = habitat_test::put_candy(level);
		return Player::place_of(HUD::Bottom()->get_widget_candy(candy)->object());
	};
	const engine::Vec2 from = put(), to = put();
	Player::drag(from, to);
	run_for(0.6);
}

Ptr<Egg> new_egg() { return BoardManager::create_egg(EggType::Basic_01_02, EggSource::Debug); }
void spend(CurrencyType type, double amount)
{
	add(type, amount);
	REQUIRE(CurrencyManager::remove_amount({type, amount, CurrencySource::Debug}));
}
void buy_candy()
{
	add(CurrencyType::Soft, 1e6);
	ProductCandy* const product = ProductManager::get_first<ProductCandyQuickBuy>();
	product->set_price(CandyManager::get_definition(PlayerManager::get_candy_level_max()));
	REQUIRE(product->purchase({CandySource::UnitTest}));
}
void buy_cash()
{
	add(CurrencyType::Premium, 1000);
	ProductCurrencySoft* const product = ProductManager::get<ProductCurrencySoft>()[1];
	product->refresh();
	REQUIRE(product->purchase({}));
}

void claim_lucky_cash(bool is_boosted)
{
	const auto event = lucky_test::make_event(LuckyEventType::CurrencySoft);
	if (is_boosted) event->apply_boost(BoostSource::Video);
	LuckyEventManager::claim(event);
}

// Buys the catalogue's first product of class T for a gem, after `prepare` has chosen its goods.
template<class T> bool buy(const std::function<void(T&)>& prepare = {}, const Arguments& arguments = {})
{
	T* const product = ProductManager::get_first<T>();
	REQUIRE(product);
	if (prepare) prepare(*product);
	return product->purchase(
	    {std::make_shared<CurrencyDelta>(CurrencyType::Premium, 1, CurrencySource::Debug), arguments});
}

// One operation, a quest that it advances and one of the same type that it leaves alone.
struct Row {
	QuestType type;
	std::string counted;
	std::string ignored;
	std::function<void()> operation;
	double amount = 1;
};

std::vector<Row> rows()
{
	using enum QuestType;
	const std::string elsewhere = "lineage_type='Global'";
	const LineageType earth = LineageType::Earth;
	return {
	    {AcquireAnimal, "habitat_type='MountainPurple'", "habitat_type='GrasslandMeadow'",
	     [] { habitat_test::stock(HabitatType::MountainPurple, 1); }},
	    {AnimalRename, "habitat_type='GrasslandMeadow'", "habitat_category='Grassland'",
	     [] { HabitatManager::get_animal(HabitatType::GrasslandMeadow, 0)->set_display_name("Ada"); }},
	    {AnimalEvolve,
	     "animal_type='" +
	         EnumHelper::get_string(HabitatManager::get_animal_types(HabitatType::MountainPurple)[0]) + "'",
	     "animal_type='Ibex'",
	     [] {
		     REQUIRE(HabitatManager::get_animal(HabitatType::MountainPurple, 0)
		                 ->evolve(AnimalManager::get_definition(AnimalType::Ibex)));
	     }},
	    {MergeCandy, "aux_comparison='Equal'", "aux_comparison='GreaterThan'",
	     [] { merge_pair(PlayerManager::get_candy_level_max()); }},
	    {MergeCombo, "aux_value='2' aux_comparison='Equal'",
	     "aux_value='3' aux_comparison='GreaterThanOrEqual'",
	     [] { run_for(4), merge_pair(1), merge_pair(1); }},
	    {AcquireCurrency, "currency_type='Treat'", "currency_type='Soft'",
	     [] { add(CurrencyType::Soft, 50), add(CurrencyType::Treat, 7); }, 7},
	    {SpendCurrency, "currency_type='Soft'", "currency_type='Treat'",
	     [] { spend(CurrencyType::Soft, 30); }, 30},
	    {SpendCurrency, "currency_type='Premium'", "currency_type='TokenFortuneWheel'",
	     [] {
		     shop::set_gems(0);
		     CurrencyManager::add_amount(CurrencyType::Premium, 4, CurrencySource::IAP);
		     CurrencyManager::remove_amount_currency_premium(4, CurrencySource::Debug);
	     },
	     4},
	    {Product, "product_type='Candy' aux_comparison='Equal'",
	     "product_type='Candy' aux_comparison='NotEqual'", buy_candy},
	    {Product, "product_type='CurrencySoft'", "product_type='Egg'", buy_cash},
	    {ProductShop, "", "product_type='Candy'", [] { buy_candy(), buy_cash(); }},
	    {AcquireReward, "tier_type='Global' reward_source='DailyReward'", "tier_type='Gold'",
	     [] {
		     RewardManager::create_rewards(RewardManager::parse_definitions("Treat,A:1"),
		                                   RewardSource::DailyReward)
		         ->claim();
	     }},
	    {ProfitBoostActivated, "lineage_type='Earth'", elsewhere,
	     [=] { ProfitBoostManager::activate_boost(earth, ProfitBoostSource::Video); }},
	    {ProfitBoostUpgraded, "", elsewhere, [=] { ProfitBoostManager::upgrade_duration(earth); }},
	    {QuestCompleted, "", elsewhere,
	     [] { activate("quest_type='Incent' value='1'")->complete_now_video(); }},
	    {QuestType::LuckyEvent, "lucky_event_type='CurrencySoft'", "lucky_event_type='Egg'",
	     [] { claim_lucky_cash(/*is_boosted=*/false), claim_lucky_cash(/*is_boosted=*/true); }, 2},
	    {LuckyEventBoost, "lucky_event_type='CurrencySoft'", "lucky_event_type='Egg'",
	     [] { claim_lucky_cash(/*is_boosted=*/false), claim_lucky_cash(/*is_boosted=*/true); }},
	    {EggAccelerate, "egg_type='Basic_01_02'", "egg_type='Hybrid'",
	     [] {
		     const Ptr<Egg> egg = new_egg();
		     egg->set_TimeHatch(Main::CurrentTime() + 600);
		     REQUIRE(egg->accelerate_hatch(AccelerationType::Product));
	     }},
	    {EggHatch, "egg_type='Basic_01_02'", "egg_type='Hybrid'",
	     [] { REQUIRE(BoardManager::get_egg()->hatch()); }},
	    {Incent, "incent_type='Video'", "incent_type='Offerwall'",
	     [] { start_ads(), IncentivizeManager::show_incent_video(IncentType::VideoShop), watch_video(); }},
	    {ShowScreenShop, "", elsewhere,
	     [] { ScreenManager::show<ScreenShop>({UISource::DebugMenu}), run_for(1); }},
	    {ShowScreenAnimalInventory, "", elsewhere,
	     [] { ScreenManager::show<ScreenAnimalInventory>({UISource::DebugMenu}), run_for(1); }},
	};
}

} // namespace

TEST_CASE("quests: every kind of event advances exactly the quests that wait for it")
{
	GameFolder().play([] {
		BoardManager::set_NumSockets(16);
		start_with({});
		shop::reach_level(BoardManager::PlayerLevelRequirementMergeCombo());
		shop::set_gems(0);
		run_for(1);
		for (const Row& row : rows()) {
			const std::string type = "quest_type='" + EnumHelper::get_string(row.type) + "' value='100' ";
			CAPTURE(type + row.counted);
			egg_fixture::return_to_habitat();
			const Ptr<Quest> counted = activate(type + row.counted), ignored = activate(type + row.ignored);
			// The third slot holds a quest of another type, unless the operation needs it.
			const char* const other_type = row.type == QuestType::AnimalRename ? "EggHatch" : "AnimalRename";
			const Ptr<Quest> other = row.type == QuestType::QuestCompleted
			                             ? ignored
			                             : activate("value='9' quest_type='" + std::string(other_type) + "'");
			row.operation();
			CHECK(counted->Progress() == row.amount);
			CHECK(ignored->Progress() == 0);
			CHECK(other->Progress() == 0);
			remove_all();
		}
	});
}

TEST_CASE("quests: enrolling in a tournament advances its quest, which lasts until the scoring")
{
	GameFolder().play([] {
		engine::Date::set_utc_now(tournament::at(tournament::ACTIVE));
		start_with({});
		tournament::set_days("Friday");
		tournament::unlock();
		TournamentManager::setup();
		tournament::await_state(FeatureState::Active);

		const std::string type = "quest_type='TournamentEnroll' value='100' ";
		const Ptr<Quest> counted = activate(type), ignored = activate(type + "lineage_type='Global'");
		CHECK(counted->TimeExpires() - Main::CurrentTime() == doctest::Approx(47 * 3600).epsilon(0.001));
		tournament::enroll();
		CHECK(counted->Progress() == 1);
		CHECK(ignored->Progress() == 0);
	});
}

TEST_CASE("quests: a purchase counts once, for the quests about its kind of product")
{
	GameFolder().play([] {
		BoardManager::set_NumSockets(16);
		start_with({});
		using shop::author;
		field<EggType>(author<ProductEgg>("Egg", "products_egg"), "egg_type") = EggType::Basic_01_02;
		author<ProductEggAccelerate>("Accelerate", "products_egg_accelerate");
		field<TierType>(author<ProductRewardBundle>("Crate", "products_reward"), "tier_type") =
		    TierType::Wood;
		field<CurrencyDelta>(author<ProductCurrencyTreat>("Treats", "products_currency_treat"),
		                     "currency_delta") = {CurrencyType::Treat, 2, CurrencySource::Debug};
		field<CurrencyDelta>(author<ProductTokenGacha>("Tokens", "products_token_gacha"),
		                     "currency_delta") = {CurrencyType::TokenGachaSilver, 1, CurrencySource::Debug};
		ABVariables::PRODUCT_WELCOME_BACK_PRICE->var_value_changed_listener(5.f);
		ProductManager::setup();
		AnimalManager::set_IsEvolutionUnlocked(true);
		shop::set_best_profit(10);
		shop::set_gems(100);
		shop::reach_level(11);
		habitat_test::stock(HabitatType::MountainPurple, 1);

		const auto choose_animal = [](ProductAnimalEvolve& product) {
			product.set_price(HabitatManager::get_animal(HabitatType::MountainPurple, 0));
		};
		const auto choose_egg = [](ProductEggAccelerate& product) {
			const Ptr<Egg> egg = new_egg();
			egg->set_TimeHatch(Main::CurrentTime() + 600);
			product.set_price(egg);
		};
		const std::pair<std::string, std::function<bool()>> purchases[] = {
		    {"'Animal'", [] { return buy<ProductAnimal>(); }},
		    {"'AnimalEvolve'", [=] { return buy<ProductAnimalEvolve>(choose_animal); }},
		    {"'AnimalGacha'", [] { return buy<ProductAnimalGacha>(); }},
		    {"'CurrencySoftExchange'",
		     [] {
			     return buy<ProductCurrencySoftExchange>([](auto& product) { product.set_Shortfall(9); });
		     }},
		    {"'CurrencyTreat'", [] { return buy<ProductCurrencyTreat>(); }},
		    {"'Egg'", [] { return buy<ProductEgg>(); }},
		    {"'EggAccelerate' egg_type='Basic_01_02'", [=] { return buy<ProductEggAccelerate>(choose_egg); }},
		    {"'FestivalRewardBundle'", [] { return buy<ProductFestivalRewardBundle>(); }},
		    {"'FortuneWheel'", [] { return buy<ProductFortuneWheel>(); }},
		    {"'LuckyEvent'",
		     [] {
			     return buy<ProductLuckyEvent>({}, {lucky_test::make_event(LuckyEventType::CurrencySoft)});
		     }},
		    {"'RewardBundle'", [] { return buy<ProductRewardBundle>(); }},
		    {"'TokenGacha'", [] { return buy<ProductTokenGacha>(); }},
		    {"'WelcomeBack'",
		     [] { return buy<ProductWelcomeBack>([](auto& product) { product.update_delta(30); }); }},
		};
		for (const auto& each : purchases) {
			CAPTURE(each.first);
			const std::string about = "quest_type='Product' value='9' product_type=";
			const Ptr<Quest> counted = activate(about + each.first), ignored = activate(about + "'Candy'");
			CHECK(each.second());
			CHECK(counted->Progress() == 1);
			CHECK(ignored->Progress() == 0);
			remove_all();
		}
	});
}

TEST_CASE("quests: an event that completes a quest also advances the quests in later slots")
{
	GameFolder().play([] {
		start_with({});
		const Ptr<Quest> first =
		    activate("quest_type='AcquireCurrency' currency_type='Treat' value='2.3' xp='5' "
		             "quest_category='Story'");
		const Ptr<Quest> second = activate("quest_type='QuestCompleted' value='3'");
		const Ptr<Quest> third = activate("quest_type='AcquireCurrency' currency_type='Treat' value='20'");
		first->update_progress(0.5);
		CHECK(first->Progress() == 0);
		CHECK_FALSE(first->Rewards());

		add(CurrencyType::Treat, 8);
		add(CurrencyType::Treat, 1);
		CHECK(first->Progress() == 3);
		CHECK(first->CompletionType() == CompletionType::Gameplay);
		CHECK(second->Progress() == 1);
		CHECK(third->Progress() == 9);
		CHECK(third->SortOrder() == 45);
		CHECK(QuestManager::get_pending_xp() == 5);
		CHECK(Statistics::NumQuestsComplete() == 1);
		CHECK(Statistics::get_num_quest_complete(QuestCategory::Story) == 1);
		CHECK(Statistics::get_num_quest_complete(QuestType::AcquireCurrency) == 1);
		CHECK(AlertManager::is_active(AlertType::QuestReward));
	});
}

TEST_CASE("quests: the goal and the text follow from the definition")
{
	GameFolder().play([] {
		start_with({});
		ABVariables::QUESTS_VALUE_COEFFICIENTS->var_value_changed_listener(
		    std::string("Product,2|ProductEgg,1.5|EggHatch,-1|Nothing,3|Incent,x"));
		shop::set_best_profit(10);
		const struct {
			std::string attributes;
			std::string key; // after DESCRIPTION_QUEST_
			double goal;
			std::string text;
		} cases[] = {
		    {"quest_type='SpendCurrency' currency_type='Premium' value='1'", "SPEND_CURRENCY", 1,
		     "Spend 1 gem"},
		    {"quest_type='SpendCurrency' currency_type='Premium' value='1500'", "SPEND_CURRENCY", 1500,
		     "Spend 1,500 gems"},
		    {"quest_type='SpendCurrency' currency_type='Soft' value='2.5'", "", 30, ""},
		    {"quest_type='Product' product_type='Egg' value='3'", "", 9, ""},
		    {"quest_type='EggHatch' value='3'", "", 3, ""},
		    {"quest_type='MergeCombo' aux_value='4' value='1'", "MERGE_COMBO", 1, "Reach a combo of 4"},
		    {"quest_type='MergeCandy' aux_value='-50' value='6'", "MERGE_CANDY_LEVEL", 6,
		     "Make 6 merges of level 1 candies"},
		    {"quest_type='Incent' value='2' localization_key='LABEL_LEVEL_X'", "", 2, "Level 2"},
		    {"quest_type='Incent' value='0' localization_key='LABEL_COMPLETE'", "", 0, "Complete"},
		};
		for (const auto& each : cases) {
			CAPTURE(each.attributes);
			const std::string key =
			    each.key.empty() ? "" : " localization_key='DESCRIPTION_QUEST_" + each.key + "'";
			const Ptr<Quest> made = activate(each.attributes + key);
			CHECK(made->Goal() == each.goal);
			CHECK(made->Description() == each.text);
			CHECK(made->SortOrder() == 0); // also with a goal of 0
			remove_all();
		}
		const Ptr<Quest> owned = activate(
		    "quest_type='Product' product_type='Habitat' habitat_type='GrasslandMeadow' value='0.5'");
		CHECK(owned->CompletionType() == CompletionType::AssignValues);
		CHECK(owned->SpriteName() == HabitatManager::get_sprite_name_small(HabitatType::GrasslandMeadow));
	});
}

TEST_CASE("quests: a quest for all videos or all offerwalls ignores its other conditions")
{
	GameFolder().play([] {
		start_with({});
		const Ptr<Quest> offers =
		    activate("quest_type='Incent' value='9' incent_type='Offerwall' lineage_type='Global'");
		const Ptr<Quest> videos = activate("quest_type='Incent' value='9' incent_type='Video'");
		const Ptr<Quest> one_place = activate("quest_type='Incent' value='9' incent_type='VideoShop'");
		for (const IncentType type :
		     {IncentType::TapjoyShop, IncentType::VideoShop, IncentType::VideoLuckyEvent})
			QuestManager::update_quest_progress(QuestType::Incent, {LineageType::Earth, type, 1});
		CHECK(offers->Progress() == 1);
		CHECK(videos->Progress() == 2);
		CHECK(one_place->Progress() == 1);
	});
}

TEST_CASE("quests: the reward comes from the quest's pool, else its category's, else the game's")
{
	GameFolder().play([] {
		const auto pool = [](const std::string& name, const std::string& tier, const std::string& currency) {
			return "<record field='" + name + "' tier_type='" + tier +
			       "'><record field='currency' weight='1' " + "currency_type='" + currency +
			       "' min_value='77' max_value='77'/></record>";
		};
		start_with(category("Story", pool("rewards", "Wood", "Premium")));
		const auto reward_of = [](const std::string& attributes, const std::string& children = {}) {
			const Ptr<Quest> made =
			    activate("quest_type='Incent' quest_category='Story' " + attributes, children);
			const Ptr<RewardBundle> bundle = made->Rewards();
			CHECK(made->Rewards() == bundle);
			remove_all();
			return bundle;
		};
		const Ptr<RewardBundle> own =
		    reward_of("reward_tier_type='Wood' xp='3'", pool("reward_pool", "Gold", "Soft"));
		CHECK(own->TierType() == TierType::Gold);
		CHECK(own->RewardSource() == RewardSource::Quest);
		CHECK(
		    (own->NumRewards() == 2 && own->contains(CurrencyType::Soft) && own->contains(CurrencyType::XP)));
		CHECK(reward_of("reward_tier_type='Wood'")->get_reward(0)->Amount() == 77);
		PlayerManager::set_Level(5); // below, a crate's candies can all be of one level
		CHECK(reward_of("reward_tier_type='Silver'")->NumRewards() == 4);
		CHECK(reward_of("xp='3'")->contains(CurrencyType::XP));
		CHECK_FALSE(reward_of(""));
	});
}

#include "engine/content/templates.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/values/format.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/eggs/egg_box.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_box.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/lineage_type.h"
#include "game/enums/statistic_type.h"
#include "game/util/enum_list.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace game;
using Source = CurrencySource;
using Type = CurrencyType;
using Definitions = std::vector<std::shared_ptr<CurrencyDefinition>>;

namespace {

// The authored currencies with a new player's balances, without the rest of the game.
struct Wallet {
	ScratchFolder folder;
	engine::SceneObject* object = nullptr;

	Wallet()
	{
		engine::set_data_folder(folder.path);
		REQUIRE(SaveSystem::load_game_state());
		start();
	}
	void start()
	{
		if (object) object->destroy();
		engine::Loop::current().step(0);
		object = &engine::Templates::instantiate("CurrencyManager", engine::Loop::current().root());
		object->set_active(true);
		CurrencyManager::setup();
		Statistics::setup();
	}
	void restart()
	{
		SaveSystem::set_IsDataModified(true);
		REQUIRE(SaveSystem::save_game_state());
		REQUIRE(SaveSystem::finish_writing());
		REQUIRE(SaveSystem::load_game_state());
		start();
	}
	static Definitions& definitions()
	{
		return engine::find_field(*CurrencyManager::Data(), "definitions_currency").as<Definitions>();
	}
	static void set_max(Type type, double amount)
	{
		for (const auto& definition : definitions())
			if (definition->CurrencyType() == type)
				engine::find_field(*definition, "amount_max").as<double>() = amount;
	}
};

double amount(Type type) { return CurrencyManager::get_amount(type); }
double bucket(Type type) { return CurrencyManager::get_amount_currency_premium(type); }
void add(Type type, double amount, Source source = Source::Quest)
{
	CurrencyManager::add_amount(type, amount, source);
}
void play(double seconds)
{
	for (double passed = 0; passed < seconds; passed += 0.05) engine::Loop::current().step(0.05f);
}

} // namespace

TEST_CASE("every currency is defined once")
{
	const Wallet wallet;
	std::vector<Type> types{Type::Invalid, Type::Global, Type::Free};
	for (const auto& definition : Wallet::definitions()) {
		types.push_back(definition->CurrencyType());
		CHECK(definition->AmountMax() == 1e15);
	}
	std::ranges::sort(types);
	CHECK(types == EnumList::all<Type>());
	CHECK(amount(Type::Soft) == 100);
	CHECK(amount(Type::PremiumIAP) == 25);
}

TEST_CASE("currency deltas add up only if their types and sources are equal")
{
	const CurrencyDelta five(Type::Soft, 5, Source::Quest), other = five;
	CHECK((five + other).Amount() == 10);
	CHECK_FALSE((five + five).IsValid());
	CHECK_FALSE((five + CurrencyDelta(Type::Soft, 5, Source::Profit)).IsValid());
	CurrencyDelta bought(Type::Premium, 1.5e308, Source::IAP);
	CHECK(bought.CurrencyType() == Type::PremiumIAP);
	CHECK(bought.Amount() == 1e308);
	bought.set_CurrencyType(Type::Premium);
	CHECK((bought + 1).CurrencyType() == Type::PremiumIAP);
	CHECK(CurrencyDelta::EMPTY.at(Type::Treat).CurrencyType() == Type::Treat);
}

static std::string s_events;
static void record_treat(Currency& currency, double change, Source)
{
	s_events += engine::format("treat {0} {1} {2}, ", change, currency.Amount(),
	                           Statistics::get_num_acquired(Type::Treat));
}
static void record_added(Currency&, double change, Source)
{
	s_events += engine::format("added {0}, ", change);
}
static void record_patch(Type, double amount, double change)
{
	s_events += engine::format("patched {0} {1}, ", amount, change);
}

TEST_CASE("a change of a balance is stored and counted before its events, and stops at the maximum")
{
	const Wallet wallet;
	Wallet::set_max(Type::Treat, 12);
	Currency::on_currency_treat_changed_event.add<&record_treat>();
	Currency::on_currency_added_event.add<&record_added>();
	add(Type::Treat, 5);
	add(Type::Treat, 10);
	CHECK(CurrencyManager::remove_amount(Type::Treat, 3, Source::ProductAnimalEvolve));
	CHECK(s_events == "treat 5 5 5, added 5, treat 10 12 12, added 10, treat -3 9 12, ");
	CHECK(Statistics::get_max_amount(Type::Treat) == 12);
	CHECK(SaveSystem::get_double("CurrencyTreat_Amount") == 9);
}

TEST_CASE("a premium gain goes to the bucket of its source")
{
	const Wallet wallet;
	const std::pair<Source, Type> cases[] = {{Source::IAP, Type::PremiumIAP},
	                                         {Source::TapjoyShop, Type::PremiumTapjoy},
	                                         {Source::VideoShop, Type::PremiumVideo},
	                                         {Source::Quest, Type::Premium}};
	for (const auto& [source, type] : cases) {
		const double before = bucket(type), total = amount(Type::Premium);
		add(Type::Premium, 7, source);
		CHECK(bucket(type) == before + 7);
		CHECK(amount(Type::Premium) == total + 7);
	}
}

TEST_CASE("the start coins are granted once")
{
	Wallet wallet;
	for (const double left : {40, 0}) {
		REQUIRE(CurrencyManager::remove_amount(Type::Soft, amount(Type::Soft) - left, Source::ProductCandy));
		wallet.restart();
		CHECK(amount(Type::Soft) == left);
	}
}

TEST_CASE("premium currency is spent bucket by bucket, or not at all")
{
	const Wallet wallet;
	CurrencyManager::patch_amount(Type::PremiumVideo, 5);
	CurrencyManager::patch_amount(Type::PremiumIAP, 20);
	CurrencyManager::patch_amount(Type::Premium, 100);
	CHECK(CurrencyManager::remove_amount_currency_premium(126, Source::ProductCandy).empty());
	CHECK(CurrencyManager::remove_amount_currency_premium(30, Source::Quest).empty());
	CHECK(amount(Type::Premium) == 125);

	std::string receipt;
	for (const CurrencyDelta& part :
	     CurrencyManager::remove_amount_currency_premium(30, Source::ProductCandy))
		receipt += engine::format("{0} {1}, ", part.CurrencyType(), part.Amount());
	CHECK(receipt == "PremiumVideo 5, PremiumIAP 20, Premium 5, ");
	CHECK(bucket(Type::Premium) == 95);
	CHECK(CurrencyManager::get_currency_premium_history() ==
	      std::vector<std::string>{"-5 on ProductCandy [0]", "-20 on ProductCandy [0]",
	                               "-5 on ProductCandy [95]"});
}

TEST_CASE("each currency can be removed only by its allowed sources")
{
	const Wallet wallet;
	for (const Type type : {Type::TokenQuestSkip, Type::Treat, Type::EggPoint, Type::VIPTime}) add(type, 9);
	const struct {
		Type type;
		double amount;
		Source source;
		bool is_taken;
	} cases[] = {
	    {Type::Soft, 10, Source::Quest, false},
	    {Type::Soft, 10, Source::ProductRefund, false},
	    {Type::Soft, 10, Source::ProductCandy, true},
	    {Type::Soft, 191, Source::ProductCandy, false},
	    {Type::Soft, 10, Source::ProfitBoost, true},
	    {Type::Premium, 1, Source::ProductCandy, false},
	    {Type::TokenQuestSkip, 2, Source::ProductQuestSkip, false},
	    {Type::TokenQuestSkip, 1, Source::ProductQuestSkip, true},
	    {Type::TokenQuestSkip, 2, Source::Debug, true},
	    {Type::EggPoint, 9, Source::EggPointReset, true},
	    {Type::VIPTime, 9, Source::EggPointReset, false},
	    {Type::VIPTime, 9, Source::VIP, true},
	    {Type::Free, 1, Source::ProductCandy, false},
	};
	for (const auto& c : cases) {
		CAPTURE(c.type);
		CAPTURE(c.amount);
		CHECK(CurrencyManager::remove_amount(c.type, c.amount, c.source) == c.is_taken);
	}
	// A source that may not remove a currency may not set it either.
	CurrencyManager::set_amount(Type::Treat, 5, Source::Quest);
	CHECK(amount(Type::Treat) == 9);
	CurrencyManager::set_amount(Type::Treat, 5, Source::Debug);
	CHECK(amount(Type::Treat) == 5);
	CHECK(CurrencyManager::has_amount(Type::Free, 0));
	add(Type::Festival, 5); // No festival is running.
	CHECK(amount(Type::Festival) == 0);
}

TEST_CASE("a balance that was changed only in the save is corrected, and legitimate balances stay")
{
	const Wallet wallet;
	CurrencyManager::on_currency_patch_event.add<&record_patch>();
	add(Type::RewardKey, 20);
	SaveSystem::set_double("CurrencyRewardKey_Amount", 50);
	CHECK_FALSE(CurrencyManager::has_amount(Type::RewardKey, 1));
	CHECK(s_events == "patched 20 -30, ");
	CHECK(CurrencyManager::has_amount(Type::RewardKey, 1));

	add(Type::Treat, 300);
	CHECK(CurrencyManager::remove_amount(Type::Treat, 250, Source::ProductAnimalEvolve));
	CurrencyManager::patch_amount(Type::Treat, 500); // as a support patch does
	Wallet::set_max(Type::XP, 1000);
	add(Type::XP, 900);
	CHECK(CurrencyManager::remove_amount(Type::XP, 800, Source::Debug));
	add(Type::XP, 5000);
	for (int i = 0; i < 3; ++i) {
		CHECK_FALSE(CurrencyManager::remove_amount(Type::Treat, 501, Source::ProductAnimalEvolve));
		CHECK_FALSE(CurrencyManager::remove_amount(Type::XP, 1001, Source::Debug));
	}
	CHECK(amount(Type::Treat) == 500);
	CHECK(amount(Type::XP) == 1000);
}

TEST_CASE("premium currency that grows too fast is taken back, unless it was bought")
{
	const Wallet wallet;
	play(0.5);
	add(Type::Premium, 20000, Source::IAP);
	add(Type::Premium, 14000);
	play(1.5);
	CHECK(amount(Type::Premium) == 34025);
	CHECK_FALSE(CurrencyManager::IsCurrencyPremiumCheater());

	SaveSystem::set_double("CurrencyPremiumVideo_Amount", 50000);
	play(1.5);
	CHECK(amount(Type::Premium) == 34025);
	CHECK(CurrencyManager::IsCurrencyPremiumCheater());
	CHECK(CurrencyManager::has_amount(Type::Premium, 34025));
}

TEST_CASE("a currency without a type is reported, and all balances stay")
{
	Wallet wallet;
	add(Type::Soft, 50);
	engine::find_field(*Wallet::definitions()[1], "currency_type").as<Type>() = Type::Invalid;
	engine::find_field(*Wallet::definitions()[1], "unique_id").as<std::string>() = "Currency";
	static int s_errors = 0;
	engine::on_log_event()
	    .add<+[](const std::string&, const std::string&, engine::LogKind) { ++s_errors; }>();
	CurrencyManager::setup();
	CHECK(s_errors == 1);
	CHECK(amount(Type::Soft) == 150);
}

TEST_CASE("a currency box is there after a restart and pays once")
{
	Wallet wallet;
	const auto make = [](int32_t socket) {
		const auto box = CurrencyManager::create_currency_box({Type::Premium, 100, Source::IAP});
		box->assign_socket_index(socket);
		return box;
	};
	make(3), make(4), make(5);
	CurrencyManager::destroy(CurrencyManager::get_currency_box_at_socket(4));
	CHECK(make(6)->Hex() == "00000003"); // The destroyed box keeps its save slot until the next frame.
	play(0.1);
	CHECK(CurrencyManager::create_currency_box({Type::Soft, 1, Source::Quest})->Hex() == "00000001");
	CHECK(CurrencyManager::NumHexValuesCurrencyBox() == 4);

	wallet.restart();
	CHECK_FALSE(SaveSystem::has_key("CurrencyBox::00000001GUID", SaveKeyType::String)); // it was in no socket
	const auto box = CurrencyManager::get_currency_box_at_socket(3);
	REQUIRE(box);
	CHECK(CurrencyManager::consume(box)->Amount() == 100);
	CHECK_FALSE(CurrencyManager::consume(box));
	wallet.restart(); // before the next frame
	CHECK(CurrencyManager::get_currency_box_at_socket(3) == nullptr);
	CHECK(CurrencyManager::get_currency_box_at_socket(5));
	CHECK(bucket(Type::PremiumIAP) == 100);
}

TEST_CASE("the statistics of a player level restart with the next level, also those from an earlier launch")
{
	engine::Templates::instantiate("LineageManager", engine::Loop::current().root()).set_active(true);
	Wallet wallet;
	SaveSystem::set_double("Statistics::XPSourceCurrenLevelTutorial", 7);
	add(Type::XP, 5);
	CHECK(CurrencyManager::remove_amount(Type::Soft, 30, Source::ProductCandy));
	IncentivizeManager::on_incent_complete_event(IncentType::TapjoyShop, 3);
	IncentivizeManager::on_incent_complete_event(IncentType::VideoShop, 1);
	IncentivizeManager::on_incent_complete_event(IncentType::VideoVIP, 1);
	CHECK(Statistics::get_num_acquired_xp_current_player_level(Source::Quest) == 5);
	CHECK(Statistics::get_num_spent_current_player_level(Type::Soft) == 30);
	CHECK(Statistics::get_num_incent_points_current_player_level(IncentType::Offerwall) == 3);

	PlayerManager::on_player_level_changed_event(1, 2);
	CHECK(Statistics::get_num_acquired_xp_current_player_level(Source::Quest) == 0);
	CHECK(Statistics::get_num_acquired_xp_current_player_level(Source::Tutorial) == 0);
	CHECK(Statistics::get_num_spent_current_player_level(Type::Soft) == 0);
	CHECK(Statistics::get_num_incent_points_current_player_level(IncentType::Offerwall) == 0);
	CHECK(Statistics::get_num_acquired_xp(Source::Quest) == 5);
	CHECK(SaveSystem::get_double("Statistics::SpentSoft") == 30);
	CHECK(Statistics::get_num_incent_type(IncentType::Offerwall) == 1);
	CHECK(Statistics::get_statistic(StatisticType::NumVideosCompleted) == 1);
	CHECK(Statistics::get_statistic(LineageType::Earth, StatisticType::SpentCurrencySoft) == 30);
}

TEST_CASE("the statistics count the random egg boxes since the last one of each type")
{
	const Wallet wallet;
	BoardSocket socket(0);
	const auto definition = std::make_shared<EggDefinition>();
	engine::find_field(*definition, "egg_type").as<EggType>() = EggType::Basic_01_02;
	for (const char* const slot : {"00000000", "00000001"}) {
		const auto box = EggBox::create(definition, slot, EggSource::Random);
		BoardManager::on_egg_box_created_event(socket, box);
	}
	CHECK(Statistics::NumRandomEggBox() == 2);
	CHECK(Statistics::get_num_skipped(EggType::Basic_01_02) == 0);
	CHECK(Statistics::get_num_skipped(EggType::Hybrid) == 1001); // No hybrid egg has ever come.
}

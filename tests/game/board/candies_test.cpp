// The levels of candies, their save slots and experience, and when new ones come.
#include "engine/ui/sprite.h"
#include "framework/ads/ad_system.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/board/candy_change_data.h"
#include "game/enums/open_type.h"
#include "game/util/ptr.h"
#include "tests/game/board/board_fixture.h"

using namespace game;
using hadrix::ABVariables;

TEST_CASE("every candy level has a definition with a sprite and a name")
{
	const BoardGame game;
	const int num_candies = CandyManager::NumCandyDefinitions();
	CHECK(num_candies == 25);
	for (int level = 1; level <= num_candies; ++level) {
		const Ptr<CandyDefinition> definition = CandyManager::get_definition(level);
		CAPTURE(level);
		CHECK(definition->Level() == level);
		CHECK(engine::UISprite::has(definition->SpriteName()));
		CHECK(definition->DisplayName().find("CANDY_") == std::string::npos);
	}
	CHECK(CandyManager::get_definition(0) == nullptr);
	CHECK(CandyManager::get_definition(num_candies + 1) == nullptr);
}

TEST_CASE(
    "new candies reuse the save slots of removed ones, and candies with invalid saved levels are replaced")
{
	BoardGame game;
	game.fill({1, 2, 3});
	BoardManager::remove(BoardManager::get_candy(2));
	CHECK(game.put(3, 4)->Hex() == "00000003"); // in the same frame the slot is still taken
	game.run_for(0.1);
	CHECK(game.put(1, 5)->Hex() == "00000001");
	CHECK(CandyManager::NumHexValuesCandy() == 4);

	SaveSystem::set_int("Candy::00000000Level", 77); // of another version of the game
	SaveSystem::set_int("Candy::00000002Level", 9);  // above what the player may have
	game.restart();
	CHECK(game.socket(0)->IsEmpty());
	const Ptr<Candy> replaced = BoardManager::get_candy(CandySource::Replacement);
	REQUIRE(replaced);
	CHECK(replaced->Level() == PlayerManager::get_merge_level_max());
	CHECK(replaced->SocketIndex() == 2);
	CHECK(replaced->Hex() == "00000000");
}

TEST_CASE("only bought candies give experience, and those in boxes only when they are opened")
{
	const BoardGame game;
	const auto candy = CandyManager::get_definition(3);
	const auto xp = [] { return CurrencyManager::get_amount(CurrencyType::XP); };
	BoardManager::create_candy(candy, CandySource::Merge);
	CHECK(xp() == 0);
	BoardManager::create_candy(candy, CandySource::QuickBuy);
	CHECK(xp() == 63);
	const Ptr<CandyBox> box = BoardManager::create_candy_box(candy, CandySource::Product);
	CHECK(xp() == 63);
	CHECK(BoardManager::open(box, OpenType::Tap)->SocketIndex() == box->SocketIndex());
	CHECK(xp() == 126);
	CHECK(BoardManager::open(box, OpenType::Tap) == nullptr);
}

TEST_CASE("the quick-buy level stays in the player's range")
{
	static std::string s_events;
	struct Listener {
		static void pending() { s_events += "?"; }
		static void changed(const CandyChangeData& data)
		{
			s_events += std::to_string(data.QuickBuyPrevious) + ">" + std::to_string(data.QuickBuyNew) + " ";
		}
	};
	const BoardGame game(4, 6); // candies of level 1 to 6
	CandyManager::on_candy_definitions_pending_event.add<&Listener::pending>();
	CandyManager::on_candy_definitions_changed_event.add<&Listener::changed>();
	constexpr int32_t MOST = std::numeric_limits<int32_t>::max();
	for (const int32_t delta : {-1, 1, MOST, 1, -1, -MOST}) CandyManager::change_quick_buy(delta);
	CHECK(s_events == "?1>2 ?2>6 ?6>5 ?5>1 ");
}

TEST_CASE("random candies come every half minute, with levels from the player's highest upwards")
{
	const BoardGame game(4, 6);
	CHECK_FALSE(CandyManager::IsSpawnReady());
	game.run_for(0.2);
	CHECK(CandyManager::IsSpawnReady());
	BoardManager::create_candy_box(CandySource::Random);
	CHECK_FALSE(CandyManager::IsSpawnReady());
	game.run_for(21);
	CHECK_FALSE(CandyManager::IsSpawnReady());
	game.run_for(7);
	CHECK(CandyManager::IsSpawnReady());

	std::map<int, int> counts;
	for (int i = 0; i < 300; ++i) ++counts[CandyManager::get_random_candy_level()];
	CHECK(counts.size() == 3);
	CHECK(counts.begin()->first == 6);
	CHECK(counts.rbegin()->first == 8);

	ABVariables::CANDY_SPAWN_LEVEL_WEIGHTS->var_value_changed_listener("0|0|1");
	CandyManager::setup();
	CHECK(CandyManager::get_random_candy_level() == 8);
	ABVariables::CANDY_SPAWN_LEVEL_MIN->var_value_changed_listener(99);
	CHECK(CandyManager::get_random_candy_level() == CandyManager::NumCandyDefinitions());
}

TEST_CASE("a candy box offers a video only while adverts are available, and the next box offers none")
{
	const BoardGame game(4, 9);
	ABVariables::CANDY_VIDEO_BOX_UPGRADE_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(9);
	ABVariables::CANDY_VIDEO_BOX_UPGRADE_OFFER_CHANCE->var_value_changed_listener(1.f);
	CHECK(IncentivizeManager::get_candy_box_type() == CandyBoxType::Default);
	hadrix::AdSystem::s_initialized = true;
	CHECK(IncentivizeManager::get_candy_box_type() == CandyBoxType::VideoUpgrade);
	CHECK(IncentivizeManager::get_candy_box_type() == CandyBoxType::Default);
	hadrix::AdSystem::s_initialized = false;
}

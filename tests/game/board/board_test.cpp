// The rules of the board and its queue, and what both keep over a restart.
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/board/candy_merge_data.h"
#include "game/board/queued_candy.h"
#include "game/board/queued_egg.h"
#include "game/enums/currency_source.h"
#include "game/enums/lucky_event_type.h"
#include "game/enums/open_type.h"
#include "game/enums/visual_effect_type.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/util/ptr.h"
#include "tests/game/board/board_fixture.h"
#include "tests/support/game_run.h"

using namespace game;
using hadrix::ABVariables;

namespace {

const CurrencyDelta TEN_COINS(CurrencyType::Soft, 10, CurrencySource::Debug);

// Returns "3" for a candy of level 3, "box" for a random box, "box3" for a box with a candy of level 3, "egg"
// or "eggbox" with the number of the type, "coins" for a currency box, and "-" for null.
std::string describe(const Ptr<BoardObject>& object)
{
	if (!object) return "-";
	if (std::dynamic_pointer_cast<Candy>(object)) return std::to_string(object->Level());
	if (std::dynamic_pointer_cast<CandyBox>(object))
		return object->Level() ? "box" + std::to_string(object->Level()) : "box";
	if (auto egg = std::dynamic_pointer_cast<Egg>(object)) return "egg" + std::to_string(int(egg->EggType()));
	if (auto box = std::dynamic_pointer_cast<EggBox>(object))
		return "eggbox" + std::to_string(int(box->EggType()));
	return std::dynamic_pointer_cast<CurrencyBox>(object) ? "coins" : "?";
}

std::string describe_board()
{
	std::string text;
	for (int i = 0; i < BoardManager::NumSockets(); ++i)
		text += describe(BoardGame::socket(i)->BoardObject()) + " ";
	return text;
}

std::string describe_queue()
{
	std::string text;
	for (const auto& egg : QueueManager::get_queue_egg())
		text += "egg" + std::to_string(int(egg->EggType())) + " ";
	for (const auto& candy : QueueManager::get_queue_candy()) text += std::to_string(candy->Level()) + " ";
	return text;
}

} // namespace

TEST_CASE("what a dragged object is dropped on decides whether it merges, moves, swaps or stays")
{
	// A row for each dragged object, and a column for each target. M merges, S moves or swaps, - does
	// nothing. Blank is an empty cell, 1 and 2 are candies of these levels, m is a candy of the highest level
	// that merging reaches, x one that cannot merge and p one that cannot move (both of level 1), c a candy
	// box, b an egg box, e an egg, $ a currency box, and ! a lucky event's box.
	const std::string kinds = " 12mxpcbe$!";
	const char* const table[] = {
	    "-----------", //
	    "SMSSSM-----", // 1
	    "SSMSS------", // 2
	    "SSSSS------", // m
	    "SSSSS------", // x
	    "-M---M-----", // p
	    "-----------", "-----------", "-----------", "-----------", "-----------",
	};
	const BoardGame game(4, 9);
	const int highest = PlayerManager::get_merge_level_max();
	const auto make = [&](char kind) -> Ptr<BoardObject> {
		const auto candy = [&](int level) {
			return CandyManager::create_candy(level, CandySource::UnitTest);
		};
		const auto eggs = EggManager::get_definition(EggType::Hybrid, AnimalCategory(-1));
		const Ptr<Candy> special = candy(1);
		switch (kind) {
		case '1': return candy(1);
		case '2': return candy(2);
		case 'm': return candy(highest);
		case 'x': special->set_CanMerge(false); return special;
		case 'p': special->set_CanMove(false); return special;
		case 'c': return CandyManager::create_candy_box(nullptr, CandySource::UnitTest);
		case 'b': return EggManager::create_egg_box(eggs, EggSource::UnitTest);
		case 'e': return EggManager::create_egg(eggs, EggSource::UnitTest);
		case '$': return CurrencyManager::create_currency_box(TEN_COINS);
		case '!': return std::make_shared<LuckyEventBox>();
		default: return {};
		}
	};
	BoardSocket &from = *game.socket(1), &to = *game.socket(3);
	for (size_t row = 0; row < kinds.size(); ++row)
		for (size_t column = 0; column < kinds.size(); ++column) {
			CAPTURE(kinds[row]);
			CAPTURE(kinds[column]);
			from.clear();
			to.clear();
			const Ptr<BoardObject> moved = make(kinds[row]), other = make(kinds[column]);
			from.assign(moved);
			to.assign(other);
			const char expected = table[row][column];
			CHECK(BoardManager::move_object(moved, &to) == (expected == 'S'));
			if (expected == 'M') {
				CHECK(from.IsEmpty());
				CHECK(describe(to.BoardObject()) == std::to_string(moved->Level() + 1));
				continue;
			}
			const bool is_swapped = expected == 'S';
			CHECK(from.BoardObject() == (is_swapped ? other : moved));
			CHECK(to.BoardObject() == (is_swapped ? moved : other));
			if (is_swapped) CHECK(moved->SocketIndex() == 3);
			if (is_swapped && other) CHECK(other->SocketIndex() == 1);
		}
	const Ptr<Candy> candy = game.put(0, 1);
	CHECK_FALSE(BoardManager::move_object(candy, game.socket(0)));
	CHECK_FALSE(BoardManager::move_object(candy, nullptr));
	CHECK_FALSE(BoardManager::merge_candy(game.socket(0), game.socket(0)));
}

TEST_CASE("a full board and its queue are exactly the same after each restart")
{
	BoardGame game(18, 29);
	game.fill({11, 12, 13, 12, 14, 12, 10, 10});
	const auto egg = [](EggType type) { return EggManager::get_definition(type, AnimalCategory(-1)); };
	BoardManager::create_egg(game.socket(8), egg(EggType::Hybrid), EggSource::Reward);
	BoardManager::create_egg_box(game.socket(9), egg(EggType::Basic_01_02), EggSource::Reward);
	BoardManager::create_candy_box(game.socket(10), nullptr, CandySource::Random);
	BoardManager::create_candy_box(game.socket(11), CandyManager::get_definition(13), CandySource::Reward);
	for (int i = 12; i < 17; ++i) game.put(i, i);
	BoardManager::create_currency_box(TEN_COINS);
	REQUIRE_FALSE(BoardManager::has_empty_socket());
	for (const int level : {13, 14})
		BoardManager::create_candy(CandyManager::get_definition(level), CandySource::Reward);
	QueueManager::enqueue(egg(EggType::Hybrid), 2, EggSource::Reward);
	QueueManager::enqueue(egg(EggType::Basic_01_02), EggSource::Enqueue);
	// The box takes the cell of the lowest candy, which moves to the head of the queue.
	BoardManager::create_currency_box(TEN_COINS);
	// Merges two candies in the frame of the save.
	BoardManager::move_object(game.socket(3)->BoardObject(), game.socket(1));

	const std::string board =
	    "11 13 13 - 14 12 coins 10 egg80000 eggbox20102 box box13 12 13 14 15 16 coins ";
	const std::string queue = "egg20102 egg80000 egg80000 10 13 14 ";
	for (int starts = 0; starts < 3; ++starts) {
		CHECK(describe_board() == board);
		CHECK(describe_queue() == queue);
		game.restart();
	}
	BoardManager::add_sockets(5);
	CHECK(BoardManager::NumSockets() == 18);

	QueueManager::dequeue(); // Eggs come first, and no candy has to leave the board for them.
	CHECK(describe(game.socket(3)->BoardObject()) == "eggbox20102");
	CHECK_FALSE(QueueManager::dequeue_candy()); // Without a free cell, the candy moves to the tail.
	CHECK(describe_queue() == "egg80000 egg80000 13 14 10 ");
}

TEST_CASE("the queue keeps its order over a restart after candies have joined and left it")
{
	BoardGame game(18, 29);
	for (const int level : {11, 11, 12, 13, 13, 11})
		QueueManager::enqueue(CandyManager::get_definition(level),
		                      level == 12 ? CandySource::Reward : CandySource::Enqueue);
	QueueManager::dequeue();
	game.restart();
	CHECK(describe_queue() == "13 13 11 11 12 ");
	CHECK(QueueManager::get_queue_candy()[3]->Source() == CandySource::Enqueue);
	CHECK(QueueManager::get_queue_candy()[4]->Source() == CandySource::Reward);
}

TEST_CASE("a queued candy of an unknown level leaves no gap in the queue")
{
	BoardGame game(18, 29);
	for (const int level : {11, 12, 13, 14})
		QueueManager::enqueue(CandyManager::get_definition(level), CandySource::Reward);
	SaveSystem::set_int("QueuedCandy::00000001Level", 99); // a level of another version of the game
	for (int restart = 0; restart < 2; ++restart) {
		game.restart();
		CHECK(describe_queue() == "11 13 14 ");
	}
}

TEST_CASE("candies and candy boxes count their save slots separately")
{
	BoardGame game;
	game.fill({1, 2, 1});
	BoardManager::create_candy_box(game.socket(3), CandyManager::get_definition(2), CandySource::Reward);
	CHECK(SaveSystem::get_int("CandyManager::NumHexValuesCandy") == 3);
	CHECK(SaveSystem::get_int("CandyManager::NumHexValuesCandyBox") == 1);
}

TEST_CASE("a full board moves its lowest candy to the queue to make room for an egg box")
{
	const struct {
		const char* name;
		std::vector<int> levels; // 0: a box of candy, -1: an egg
		const char *board, *queue;
	} cases[] = {
	    {"the first of two lowest candies", {3, 2, 5, 2}, "3 eggbox80000 5 2 ", "2 "},
	    {"a candy box, which is opened first", {-1, 0, -1, 0}, "egg80000 eggbox80000 egg80000 box4 ", "4 "},
	    {"only eggs", {-1, -1, -1, -1}, "egg80000 egg80000 egg80000 egg80000 ", "egg80000 "},
	};
	for (const auto& c : cases) {
		CAPTURE(c.name);
		const BoardGame game;
		const auto egg = EggManager::get_definition(EggType::Hybrid, AnimalCategory(-1));
		for (int i = 0; i < 4; ++i) {
			const int level = c.levels[size_t(i)];
			if (level > 0) game.put(i, level);
			if (level == 0)
				BoardManager::create_candy_box(game.socket(i), CandyManager::get_definition(4),
				                               CandySource::Reward);
			if (level < 0) BoardManager::create_egg(game.socket(i), egg, EggSource::Reward);
		}
		BoardManager::create_egg_box(egg, EggSource::Reward);
		CHECK(describe_board() == c.board);
		CHECK(describe_queue() == c.queue);
	}
	CHECK(BoardManager::create_currency_box(TEN_COINS) == nullptr); // the last board holds nothing but eggs
}

TEST_CASE("a remote value can enlarge the first board, but not shrink a later one")
{
	ABVariables::CANDY_MERGE_SOCKET_COUNT_INITIAL->var_value_changed_listener(6);
	BoardGame game(4);
	CHECK(BoardManager::NumSockets() == 6);
	CHECK(SaveSystem::get_int("BoardManager::SocketCount") == 6);
	BoardManager::set_NumSockets(7);
	game.restart();
	CHECK(BoardManager::NumSockets() == 7);
}

TEST_CASE("the queue refuses candies beyond its limit")
{
	const BoardGame game;
	const auto candy = CandyManager::get_definition(1);
	CHECK(QueueManager::enqueue(candy, 997, CandySource::Reward));
	CHECK_FALSE(QueueManager::enqueue(candy, 2, CandySource::Reward));
	CHECK_FALSE(QueueManager::enqueue(candy, std::numeric_limits<int32_t>::max(), CandySource::Reward));
	CHECK(QueueManager::enqueue(candy, CandySource::Reward));
	CHECK(QueueManager::enqueue(candy, CandySource::Reward));
	CHECK(QueueManager::IsMaxed());
	CHECK_FALSE(QueueManager::enqueue(candy, CandySource::Reward));
	game.run_for(1);
	CHECK_FALSE(CandyManager::IsSpawnReady());
}

namespace {

std::string s_combos;
void note_merge(const CandyMergeData& data) { s_combos += std::to_string(data.ComboLength) + " "; }
void note_combo(BoardSocket& socket, int32_t length, int32_t level)
{
	for (const int32_t number : {socket.Index(), length, level}) s_combos += "/" + std::to_string(number);
}

} // namespace

TEST_CASE("merges within three seconds of each other are a combo")
{
	const struct {
		const char* name;
		int level_requirement;
		std::vector<double> pauses; // after each merge
		const char* events;
	} cases[] = {
	    {"three", 1, {1, 1, 2.9}, "1 2 3 "},
	    {"it ends", 1, {1, 1, 3.1}, "1 2 3 /2/3/3"},
	    {"too slow", 1, {3.1, 3.1}, "1 1 "},
	    {"locked", 99999, {1, 3.1}, "0 0 "},
	};
	BoardManager::on_candy_merged_event.add<&note_merge>();
	BoardManager::on_merge_combo_ended_event.add<&note_combo>();
	for (const auto& c : cases) {
		CAPTURE(c.name);
		ABVariables::CANDY_MERGE_COMBO_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(
		    c.level_requirement);
		const BoardGame game;
		s_combos.clear();
		for (const double pause : c.pauses) {
			for (const int index : {1, 2})
				BoardManager::remove(std::dynamic_pointer_cast<Candy>(game.socket(index)->BoardObject()));
			const int level = s_combos.empty() ? 2 : 1; // The first merge gives the best candy of the combo.
			const Ptr<Candy> candy = game.put(1, level);
			game.put(2, level);
			BoardManager::move_object(candy, game.socket(2));
			game.run_for(pause);
		}
		CHECK(s_combos == c.events);
		game.run_for(4);
	}
	CHECK(int(BoardManager::get_combo_visual_effect_type_burst(1)) == -1);
	CHECK(int(BoardManager::get_combo_visual_effect_type_burst(2)) == 13030002);
	CHECK(int(BoardManager::get_combo_visual_effect_type_burst(99)) == 13030011);
}

TEST_CASE("candy boxes for the time away are given once")
{
	const engine::Date began = engine::Date::utc_now();
	auto pass = [hours = 0.0, began](double more) mutable {
		engine::Date::set_utc_now(began.add_seconds((hours += more) * 3600));
		Main::update_times();
	};
	engine::Date::set_utc_now(began);
	BoardGame game(4, 2); // random candies start at level 2
	Main::set_time();
	Main::on_main_unpause_event(); // a new player was never away
	CHECK(describe_board() == "- - - - ");
	game.put(0, 1);
	Main::on_main_pause_event();
	pass(9);
	Main::on_main_unpause_event();
	CHECK(BoardManager::get_num_empty_sockets() == 1);
	CHECK(BoardManager::find<CandyBox>()->CandySource() == CandySource::Offline);

	pass(1); // The game crashes after this, and is started again.
	game.restart();
	Main::on_main_unpause_event();
	CHECK(BoardManager::get_num_empty_sockets() == 1);
	Main::on_main_pause_event();
	pass(1000); // more than the board can hold
	Main::on_main_unpause_event();
	CHECK(BoardManager::get_num_empty_sockets() == 0);
	CHECK(QueueManager::NumQueued() == 0);
	engine::Date::set_utc_now({});
}

TEST_CASE("a candy can be sold only when the full board allows no other move, and is paid once")
{
	const BoardGame game;
	game.fill({1, 2, 3});
	CHECK_FALSE(BoardManager::is_selling_available());
	const Ptr<Candy> candy = game.put(3, 3);
	CHECK(BoardManager::find_merge_pair().second == candy);
	CHECK_FALSE(BoardManager::is_selling_available());
	BoardManager::remove(candy);
	const Ptr<Candy> sold = game.put(3, 4);
	CHECK(BoardManager::is_selling_available());
	const double before = CurrencyManager::get_amount(CurrencyType::Soft);
	CHECK(CandyManager::sell_candy(sold).Amount() == doctest::Approx(15.6)); // a tenth of 156
	CHECK(game.socket(3)->IsEmpty());
	CHECK_FALSE(CandyManager::sell_candy(sold).IsValid());
	CHECK(CurrencyManager::get_amount(CurrencyType::Soft) == before + 15);
}

TEST_CASE("two candies of the highest level that merging reaches are no pair, and do not prevent a sale")
{
	const BoardGame game;
	const int highest = PlayerManager::get_merge_level_max();
	game.fill({1, 2, highest, highest});
	CHECK_FALSE(BoardManager::find_merge_pair().first);
	CHECK(BoardManager::is_selling_available());
}

TEST_CASE("a new player level raises the candies on the board, which the next start keeps")
{
	GameFolder folder;
	const auto start = [] { run_until([] { return Main::IsGameInitialized(); }); };
	folder.play([&] {
		start();
		CHECK(describe_board() == "- - - - ");
		BoardGame::fill({1, 2, 3, 1});
		PlayerManager::set_Level(15); // candies from level 8
		PlayerManager::on_player_level_changed_event(1, 15);
		CHECK(describe_board() == "8 8 8 8 ");
		BoardManager::move_object(BoardGame::socket(0)->BoardObject(), BoardGame::socket(1));
	});
	folder.play([&] {
		start();
		CHECK(describe_board() == "- 9 8 8 - - - - - - - - - ");
	});
}

TEST_CASE("queued eggs and the egg of an opened box are there once after the next start")
{
	GameFolder folder;
	const auto start = [] { run_until([] { return Main::IsGameInitialized(); }); };
	folder.play([&] {
		start();
		const auto egg = EggManager::get_definition(EggType::Basic_01_02, AnimalCategory(-1));
		BoardManager::open(BoardManager::create_egg_box(egg, EggSource::Reward), OpenType::Tap);
		QueueManager::enqueue(egg, 2, EggSource::Reward);
	});
	folder.play([&] {
		start();
		CHECK(describe_board() == "egg20102 - - - ");
		CHECK(describe_queue() == "egg20102 egg20102 ");
	});
}

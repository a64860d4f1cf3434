// How the game loads saves that are damaged, edited or unreadable.
#include "game/app/main.h"
#include "game/save/save_state_exporter.h"
#include "tests/game/board/board_fixture.h"
#include "tests/support/game_run.h"

#include <filesystem>

using namespace game;

static std::string save_path() { return SaveStateExporter::get_save_file_path("QuibSave"); }

static void save_value(int32_t value)
{
	SaveSystem::set_int("A::Value", value);
	REQUIRE(SaveSystem::save_game_state());
	REQUIRE(SaveSystem::finish_writing());
}

TEST_CASE("a save file of zeros or of an absurd size is set aside, and the previous save is loaded")
{
	const DataFolder folder;
	for (const int64_t size : {int64_t(4096), SaveStateExporter::MAX_FILE_SIZE * 1000}) {
		save_value(1);
		save_value(2);
		if (size == 4096) std::filesystem::resize_file(save_path(), 0);
		std::filesystem::resize_file(save_path(), uintmax_t(size));
		REQUIRE(SaveSystem::load_game_state());
		CHECK(SaveSystem::get_int("A::Value") == 1);
		CHECK_FALSE(engine::file_exists(save_path()));
		SaveSystem::clear_all();
	}
}

TEST_CASE("a save file that cannot be read is not overwritten")
{
	const DataFolder folder;
	// Root can read a file without permissions, but not a symbolic link to itself.
	REQUIRE(engine::create_folders(SaveStateExporter::get_save_directory()));
	std::filesystem::create_symlink(save_path(), save_path());
	CHECK_FALSE(SaveSystem::IsLoadSuccessful());
	SaveSystem::set_int("A::Value", 1);
	CHECK_FALSE(SaveSystem::save_game_state());
	CHECK(std::filesystem::is_symlink(save_path()));
}

TEST_CASE("only one process at a time can lock the data folder")
{
	const DataFolder folder;
	CHECK(in_new_process(folder.path, &engine::lock_data_folder));
	CHECK(engine::lock_data_folder());
	CHECK_FALSE(in_new_process(folder.path, &engine::lock_data_folder));
}

TEST_CASE("loaded values are limited to their bounds, known members of enumerations and finite numbers")
{
	const DataFolder folder;
	SaveData data;
	data.ints = {
	    {"High", 5000}, {"Low", -3}, {"Source", 12345}, {"Count", INT32_MAX}, {"Bitslen", INT32_MAX}};
	data.doubles = {{"Amount", std::numeric_limits<double>::infinity()}};
	data.floats = {{"Share", std::numeric_limits<float>::quiet_NaN()}};
	REQUIRE(SaveSystem::IsLoadSuccessful());
	REQUIRE(SaveStateExporter::save_to_file("QuibSave", data));
	REQUIRE(SaveSystem::load_game_state());

	CHECK(Saved<int32_t>("High", 2, {1, 18}).get() == 18);
	CHECK(Saved<int32_t>("Low", 2, {1, 18}).get() == 1);
	CHECK(Saved<CandySource>("Source", CandySource::Invalid).get() == CandySource::Invalid);
	CHECK(Saved<double>("Amount", 7).get() == 7);
	CHECK(Saved<float>("Share", 0.5f).get() == 0.5f);
	CHECK((Saved<int32_t>("Count") += 1).get() == INT32_MAX);
	CHECK(SaveSystem::get_bit_array("Bits", 8, false).size() < 100'000);
}

TEST_CASE("a single wrong number in a save loses no candy on the board or in the queue")
{
	const struct {
		const char* key;
		int32_t value;
		int32_t placed = 4; // on the board, before it is damaged
		int32_t queued = 3;
	} cases[] = {
	    {"CandyManager::NumHexValuesCandy", 4 | 1 << 30},
	    {"CandyManager::NumHexValuesCandy", 4 | INT32_MIN},
	    {"CandyManager::NumHexValuesCandy", 0},
	    {"EggManager::NumHexValuesEgg", 1 << 30},
	    {"QueueManager::NumCandy", 1 << 30},
	    {"QueueManager::NumCandy", 0},
	    {"QueuedCandy::00000001Level", 5000, /*placed=*/4, /*queued=*/2},
	    {"BoardManager::SocketCount", 5000},
	    {"CandyManager::QuickBuy", -7},
	    {"Candy::00000001SocketIndex", 0},
	    {"Candy::00000001SocketIndex", 17},
	    {"Candy::00000001SocketIndex", 5000},
	    {"Candy::00000001SocketIndex", INT32_MIN},
	    {"BoardManager::SocketCount", -1, /*placed=*/5, /*queued=*/4},
	};
	for (const auto& c : cases) {
		CAPTURE(std::string(c.key));
		CAPTURE(c.value);
		BoardGame game(/*num_sockets=*/5);
		BoardGame::fill(std::vector<int>(size_t(c.placed), 1));
		REQUIRE(QueueManager::enqueue(CandyManager::get_definition(1), 3, CandySource::Enqueue));
		SaveSystem::set_int(c.key, c.value);
		for (int start = 0; start < 2; ++start) {
			game.restart();
			CHECK(std::ssize(BoardManager::get_candy()) == 4);
			CHECK(QueueManager::NumQueued() == c.queued);
			CHECK(CandyManager::NumHexValuesCandy() <= 5);
			CHECK(BoardManager::NumSockets() <= BoardManager::NUM_SOCKETS_MAX);
			CHECK(CandyManager::QuickBuy() >= 1);
		}
		game.scene->destroy();
	}
}

TEST_CASE("a saved player level beyond the last keeps all candies, and the session count does not overflow")
{
	GameFolder folder;
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		SaveSystem::set_int("PlayerManager::Level", INT32_MAX);
		SaveSystem::set_int("Main::Session", INT32_MAX);
		REQUIRE(PlayerManager::get_merge_level_max() > 3);
		REQUIRE(
		    BoardGame::put(BoardManager::get_empty_socket()->Index(), PlayerManager::get_merge_level_max()));
	});
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		CHECK(BoardManager::get_candy(PlayerManager::get_merge_level_max()));
		CHECK(Main::Session() > 1);
	});
}

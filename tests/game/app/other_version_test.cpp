// What becomes of a save that another version of the game wrote.
#include "engine/system/files.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/hud/bars/hud.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/save/save_state_exporter.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/support/touch.h"

using namespace egg_fixture;

TEST_CASE(
    "after an update that asks for more, the egg steps and levels that were claimed still count as earned")
{
	GameFolder folder;
	folder.play([] {
		start_without_eggs();
		for (int step = 0; step < 20; ++step) EggManager::skip_objective();
		PlayerManager::set_Level(12);
		VIPManager::set_Level(3);
		// The old version asked for half as much.
		CurrencyManager::patch_amount(CurrencyType::EggPoint, balance(CurrencyType::EggPoint) / 2);
		CurrencyManager::patch_amount(CurrencyType::XP, PlayerManager::get_xp_requirement(12) / 2);
		CurrencyManager::patch_amount(CurrencyType::VIP, VIPManager::get_required_points(3) / 2);
	});
	folder.play([] {
		run_to_habitat();
		const Ptr<ObjectiveDefinition>& step = EggManager::ActiveObjective();
		CHECK(step == EggManager::ActiveMetaObjective()->Objectives()[21]);
		CHECK(balance(CurrencyType::EggPoint) == step->Prerequisite());
		CHECK(mentions(HUD::Top(), "$0"));
		CHECK(PlayerManager::get_xp_needed() ==
		      PlayerManager::get_xp_requirement(13) - PlayerManager::get_xp_requirement(12));
		CHECK_FALSE(PlayerManager::IsPendingLevelUp());
		CHECK(VIPManager::Level() == 3);
		CHECK(VIPManager::Progress() == 0);
	});
}

TEST_CASE("a save with something that this game does not know is kept once, whichever version wrote it")
{
	const struct {
		const char* key; // of the saved number that names a thing's kind
		int32_t versions_ahead;
	} cases[] = {
	    {"Animal::00000000AnimalType", 0},
	    {"Animal::00000000AnimalType", 1},
	    {"Egg::00000000EggType", 0},
	    {"QueuedCandy::00000000Level", 0},
	};
	constexpr int32_t UNKNOWN = 987654;
	const auto load = [](const std::string& path) { return SaveStateExporter::load_from_path(path).value(); };
	const auto find_kept = [] {
		std::vector<std::string> kept;
		const std::string folder = SaveStateExporter::get_save_directory();
		for (const engine::FolderEntry& file : engine::list_folder(folder))
			if (file.name.starts_with("QuibSave.sav.")) kept.push_back(folder + "/" + file.name);
		return kept;
	};
	for (const auto& c : cases) {
		CAPTURE(std::string(c.key));
		GameFolder folder;
		folder.play_and_kill([&] {
			run_until(&Main::IsGamePlayable);
			adopt({AnimalType::Tiger});
			REQUIRE(BoardManager::create_egg(EggType::Basic_01_02, EggSource::Reward));
			QueueManager::enqueue(CandyManager::get_definition(1), CandySource::UnitTest);
			Main::save();
			CHECK(find_kept().empty());
			SaveData data = load(SaveStateExporter::get_save_file_path("QuibSave"));
			REQUIRE(data.ints.contains(c.key));
			data.ints[c.key] = UNKNOWN;
			data.ints["Main::Revision"] += c.versions_ahead;
			REQUIRE(SaveStateExporter::save_to_file("QuibSave", data));
		});
		for (int start = 0; start < 2; ++start)
			folder.play([&] {
				run_until(&Main::IsGamePlayable);
				Main::save();
				REQUIRE(find_kept().size() == 1);
				CHECK(load(find_kept()[0]).ints[c.key] == UNKNOWN);
				CHECK(SaveSystem::get_int(c.key) != UNKNOWN);
			});
	}
}

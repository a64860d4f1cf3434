// RandomPlayer plays the whole game over several launches, most of them online. For a longer run:
//
//	SEED=100 SEEDS=20 MINUTES=120 build/release/tests -tc="random play*"
//
// MINUTES is the playing time for each seed. TRACE=1 prints every move, and FILM=folder saves a picture of a
// failure. The same seed and number of minutes repeat a run exactly.
#include "engine/core/loop.h"
#include "engine/system/files.h"
#include "engine/values/date.h"
#include "engine/values/format.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/board_object.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/queue_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/save/save_state_exporter.h"
#include "game/shop/product_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/util/enum_list.h"
#include "platform/store/store_sheet.h"
#include "tests/support/failed_checks.h"
#include "tests/support/festival.h"
#include "tests/support/film.h"
#include "tests/support/game_run.h"
#include "tests/support/newcomer.h"
#include "tests/support/random_player.h"
#include "tests/support/restart_comparison.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <doctest/doctest.h>
#include <filesystem>
#include <iterator>
#include <sstream>
#include <vector>

using namespace game;
using engine::Date;

namespace {

struct Stage {
	int32_t level = 0; // 0 is a new game with tutorials
	int32_t num_complete_habitats = 0;
};

enum class Ending { Closed, Killed, KilledAfterSaving };

// Returns the number in the environment variable, or `fallback` if that is not set.
double setting(const char* name, double fallback)
{
	const char* const text = std::getenv(name);
	return text ? std::atof(text) : fallback;
}

// ---- Notes that one launch leaves in the data folder for the next

std::string read_note(const std::string& folder, const char* name)
{
	return engine::read_file(folder + "/" + name + ".note").value_or("");
}

void write_note(const std::string& folder, const char* name, const std::string& text)
{
	CHECK(engine::replace_file(folder + "/" + name + ".note", text));
}

RandomPlayer::Counts read_counts(const std::string& folder)
{
	RandomPlayer::Counts counts;
	std::istringstream lines(read_note(folder, "counts"));
	std::string name;
	for (int32_t count = 0; lines >> count && lines.ignore() && std::getline(lines, name);)
		counts[name] = count;
	return counts;
}

void write_counts(const std::string& folder, const RandomPlayer::Counts& counts)
{
	std::string text;
	for (const auto& [name, count] : counts) text += std::to_string(count) + " " + name + "\n";
	write_note(folder, "counts", text);
}

// ---- One launch

// Returns what the player owns in the running game, one item a line. Coins are left out, because the income
// changes them all the time.
std::string describe_belongings()
{
	std::ostringstream text;
	text.precision(17);
	text << "level " << PlayerManager::Level() << ", habitats "
	     << engine::name_of(HabitatManager::FurthestAcquired()) << " "
	     << engine::name_of(HabitatManager::ActiveHabitatType()) << "\n";
	for (const CurrencyType type : EnumList::all<CurrencyType>())
		if (type != CurrencyType::Soft && CurrencyManager::is_valid(type) &&
		    CurrencyManager::get_amount(type) > 0)
			text << engine::name_of(type) << " " << CurrencyManager::get_amount(type) << "\n";
	for (const Ptr<Animal>& animal : AnimalManager::get_animals())
		if (animal)
			text << engine::name_of(animal->AnimalType()) << " " << animal->DisplayName() << " "
			     << animal->SocketIndex() << " " << animal->IsFavorite() << "\n";
	for (int32_t index = 0; index < BoardManager::NumSockets(); ++index)
		if (const auto object = BoardManager::get_socket(index)->BoardObject())
			text << index << ":" << object->SaveKeyBase() << object->Level() << "\n";
	text << "queued " << QueueManager::NumCandy() << " " << QueueManager::NumEgg() << "\n";
	return text.str();
}

// Returns the saved values, one a line, without those that every start is meant to change.
std::string describe_save()
{
	constexpr std::string_view CHANGING[] = {
	    "Time",         "Date", "Session",         "Seconds",          "CurrencySoftSpent",
	    "IAPPriceTier", "NULL", "ProductCoupon::", "TutorialManager::"};
	REQUIRE(SaveSystem::save_copy("Copy"));
	std::ostringstream text;
	text.precision(17);
	SaveStateExporter::load_from_file("Copy").value().each([&](const auto& store) {
		for (const auto& [key, value] : store)
			if (std::ranges::none_of(CHANGING, [&](auto word) { return key.find(word) != key.npos; }))
				text << key << " = " << value << "\n";
	});
	return text.str();
}

std::vector<std::string> sorted_lines(const std::string& text)
{
	std::vector<std::string> lines;
	std::istringstream stream(text);
	for (std::string line; std::getline(stream, line);) lines.push_back(line);
	std::ranges::sort(lines);
	return lines;
}

// Returns whether the next start would replace a candy, because its level does not suit the player's.
bool has_outgrown_candy()
{
	return std::ranges::any_of(BoardManager::get_candy(), [](const Ptr<Candy>& candy) {
		return candy->Level() < PlayerManager::get_candy_level_min() ||
		       candy->Level() > PlayerManager::get_merge_level_max();
	});
}

// Returns the lines that `text` contains more often than `other` does.
std::vector<std::string> find_surplus(const std::string& text, const std::string& other)
{
	const std::vector<std::string> lines = sorted_lines(text), other_lines = sorted_lines(other);
	std::vector<std::string> surplus;
	std::ranges::set_difference(lines, other_lines, std::back_inserter(surplus));
	return surplus;
}

// Compares the game after a start with the descriptions from the end of the previous launch. The start may
// add values to the save, but must not change what the player owns.
void check_belongings(const std::string& owned, const std::string& saved)
{
	if (owned.empty()) return; // The previous launch left no descriptions.
	const std::string now = describe_belongings();
	for (const std::string& line : find_surplus(owned, now)) FAIL_CHECK("loading took: " << line);
	for (const std::string& line : find_surplus(now, owned)) FAIL_CHECK("loading gave: " << line);
	for (const std::string& line : find_surplus(saved, describe_save()))
		FAIL_CHECK("loading changed: " << line);
}

void advance_to(const Stage& stage)
{
	run_until(&Main::IsGamePlayable);
	HabitatType habitat = HabitatManager::FurthestAcquired();
	for (int32_t i = 0; i < stage.num_complete_habitats; ++i) {
		AnimalManager::create_animals(HabitatManager::get_animal_types(habitat), AnimalSource::UnitTest);
		habitat = LineageManager::get_habitat_type_next(habitat);
		if (habitat != HabitatType::ComingSoon) HabitatManager::acquire_habitat(habitat);
	}
	PlayerManager::set_Level(stage.level);
	CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_requirement(stage.level),
	                            CurrencySource::Debug);
	ProductManager::set_IsShopUnlocked(true);
	AnimalManager::set_IsEvolutionUnlocked(true);
}

// Leaves the balances of an older game, whose egg steps and levels asked for less.
void lower_progress()
{
	for (const CurrencyType type : {CurrencyType::EggPoint, CurrencyType::XP})
		CurrencyManager::patch_amount(type, CurrencyManager::get_amount(type) / 3);
}

void start(const std::string& folder, const Stage& stage, uint32_t seed)
{
	Date::set_utc_now(*Date::parse(read_note(folder, "clock")));
	engine::Random::global().set_seed(seed);
	platform::s_store_answer = platform::StoreAnswer::Ask;
	start_with_festivals();
	if (stage.level == 0) start_with_tutorials();
}

void play_launch(const std::string& folder, uint32_t seed, double seconds, Ending ending)
{
	run_until(&Main::IsGameInitialized);
	check_belongings(read_note(folder, "owned"), read_note(folder, "saved"));
	if (seed % 7 != 0) go_online();
	run_until(&Main::IsGamePlayable);

	RandomPlayer player(seed, read_counts(folder));
	INFO(player.describe());
	try {
		player.play(seconds);
	} catch (...) { // a failed check
		if (const char* const path = std::getenv("FILM")) Film(path).shoot("failure");
		throw;
	}

	// Some frames are played before the descriptions are made, because the game clears a festival that ended
	// while the player was away only a second after the return.
	const bool is_compared = ending == Ending::KilledAfterSaving && !engine::Loop::current().is_quitting();
	if (is_compared) Player::step(90);
	std::string owned;
	std::string saved;
	if (is_compared && Main::is_saving_available() && !has_outgrown_candy()) {
		Main::save();
		CHECK(SaveSystem::finish_writing());
		owned = describe_belongings();
		saved = describe_save();
	}
	write_note(folder, "owned", owned);
	write_note(folder, "saved", saved);
	write_note(folder, "clock",
	           Date::utc_now().add_seconds(owned.empty() ? seed % 5 * 9000 : 1).text() + "Z");
	write_counts(folder, player.counts());
}

// ---- All launches of one seed

// Plays for another minute, and checks that a restart changes nothing that the player sees or is paid.
void compare_with_restart(GameFolder& folder, const Stage& stage, uint32_t seed)
{
	GameFolder restarted;
	folder.play_and_kill([&] {
		start(folder.path(), stage, seed);
		run_until(&Main::IsGamePlayable);
		{
			RandomPlayer player(seed, {});
			INFO(player.describe());
			player.play(60);
			if (engine::Loop::current().is_quitting()) return;
			player.come_to_rest();
		}
		describe_before_restart(folder.path(), restarted.path());
	});
	if (std::filesystem::exists(restarted.path() + "/internal"))
		restarted.play_and_kill([&] { check_after_restart(restarted.path()); });
}

// Adds what the player has touched and seen to `counts`.
void play_seed(const Stage& stage, uint32_t seed, double seconds, RandomPlayer::Counts& counts)
{
	constexpr double SECONDS_A_LAUNCH = 300; // at most
	GameFolder folder;
	const std::string& path = folder.path();
	const Date first_day = Date::parse("2027-01-04T08:00:00Z")->add_seconds(seed % 1000 * 31'000.0);
	write_note(path, "clock", first_day.text() + "Z");
	if (stage.level > 0)
		folder.play([&] {
			start(path, stage, seed);
			advance_to(stage);
			if (seed % 2 == 1) lower_progress();
		});

	const uint32_t num_launches = std::max(3u, uint32_t(std::ceil(seconds / SECONDS_A_LAUNCH)));
	for (uint32_t launch = 0; launch < num_launches && failed_checks() == 0; ++launch) {
		INFO("seed ", seed, ", launch ", launch);
		const uint32_t launch_seed = seed * 1009 + launch;
		const Ending ending = Ending((launch + 2) % 3);
		const auto script = [&] {
			start(path, stage, launch_seed);
			play_launch(path, launch_seed, seconds / num_launches, ending);
		};
		ending == Ending::Closed ? folder.play(script) : folder.play_and_kill(script);
	}
	for (const auto& [name, count] : read_counts(path)) counts[name] += count;
	if (stage.level > 0 && failed_checks() == 0) compare_with_restart(folder, stage, seed);
}

void play_from(const Stage& stage)
{
	const auto first_seed = uint32_t(setting("SEED", 1)), num_seeds = uint32_t(setting("SEEDS", 1));
	RandomPlayer::Counts counts;
	for (uint32_t seed = first_seed; seed < first_seed + num_seeds && failed_checks() == 0; ++seed) {
		MESSAGE("seed ", seed);
		play_seed(stage, seed, setting("MINUTES", 6) * 60, counts);
	}
	std::string missed;
	for (const std::string_view name : UITemplateManager::class_names())
		if ((name.starts_with("Screen") || name.starts_with("Popup") ||
		     (name.starts_with("Tutorial") && stage.level == 0)) &&
		    !counts.contains(std::string(name)))
			missed += " " + std::string(name);
	MESSAGE("not reached:", missed);
}

} // namespace

TEST_CASE("random play finds no fault in a new game") { play_from({}); }
TEST_CASE("random play finds no fault in the middle of the game")
{
	play_from({.level = 18, .num_complete_habitats = 4});
}
TEST_CASE("random play finds no fault at the end of the game")
{
	play_from({.level = 40, .num_complete_habitats = 17});
}

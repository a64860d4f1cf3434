// Which festival runs when, and what its end deletes.
#include "engine/core/content_folder.h"
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/ui/label.h"
#include "framework/net/downloads/download_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/text/list_texts.h"
#include "tests/engine/system/scratch.h"
#include "tests/game/events/festival_fixture.h"

using namespace festival;
using State = FeatureState;
using States = std::vector<State>;

static States s_announced;
static void remember_state() { s_announced.push_back(Festivals::FeatureState()); }

// Returns whether the perk of the festival Hatching Days applies.
static bool is_perk_active() { return PerkManager::is_active(PerkType::PriceProduct, ProductType::Animal); }

// Starts the game with this schedule in place of the usual rotation.
static void start_with_schedule(double number, const std::string& schedule)
{
	engine::Date::set_utc_now(day(number));
	run_until([] { return hadrix::ABVariables::FESTIVAL_PLAYER_LEVEL_REQUIREMENT.Value() < 99999; });
	hadrix::ABVariables::FESTIVAL_SCHEDULE->var_value_changed_listener(schedule);
	run_until(&Main::IsGamePlayable);
}

TEST_CASE(
    "festival: the states follow the dates, also across restarts, and the end deletes only its own data")
{
	static constexpr const char* OTHER_KEY = "FestivalDefinition|Zodiac_10|0_IsClaimed";
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		start_on(6 - 0.5); // the first festival is past its active days, and nothing was earned
		Festivals::on_festival_state_changed_event.add<&remember_state>();
		static int s_num_ended = 0;
		Festivals::on_festival_ended_event.add<+[] { ++s_num_ended; }>();
		run_for(5);
		CHECK(s_num_ended <= 1);
		CHECK(Festivals::FeatureState() == State::Invalid);
		CHECK(Festivals::SecondsCountdown() == 0);
		return_on(6 - 2 / DAY);
		run_for(4); // the manager's own timer crosses the planned end
		CHECK(Festivals::ActiveFestivalType() == FestivalType::EggDuration_05);

		return_on(6.5);
		run_for(1.5);
		CHECK(Festivals::ActiveFestivalType() == FestivalType::EggDuration_05);
		CHECK(Festivals::SecondsRemaining() == doctest::Approx(DAY / 2).epsilon(0.001));
		CHECK(Festivals::get_seconds_until_state(State::Preview) == doctest::Approx(DAY / 2).epsilon(0.001));
		CHECK_FALSE(is_perk_active());
		earn(100);
		CHECK(balloons() == 0);

		return_on(7 - 2 / DAY);
		CHECK(Festivals::IsPreview());
		run_for(2.5); // the manager's own timer crosses the date
		CHECK(s_announced == States{State::Preview, State::Active});
		CHECK(is_perk_active());
		earn(300);
		CHECK(claim(0, 0));
		Saved<bool>{OTHER_KEY} = true;
	});
	folder.play([] {
		start_on(12.5);
		CHECK(Festivals::IsConcluding());
		CHECK(Festivals::NumRewardsReady() == 1);
		CHECK(balloons() == 300);
		CHECK(is_claimed(0, 0));
		CHECK_FALSE(is_perk_active());
		const Saved<bool> flag(track(0).get_save_key_is_reward_claimed(track(0).Objectives()[0]));

		Festivals::on_festival_state_changed_event.add<&remember_state>();
		return_on(13 - 2 / DAY);
		run_for(4);
		CHECK(s_announced == States{State::Preview});
		CHECK(Festivals::ActiveFestivalType() == FestivalType::GirapirGemstone_05);
		CHECK(balloons() == 0);
		CHECK_FALSE(flag.is_stored());
		CHECK(Saved<bool>(OTHER_KEY).get());
		return_on(15);
		earn(50);
	});
	folder.play([] {
		start_on(15 + 12 * 7); // the same type, one rotation later
		CHECK(Festivals::ActiveFestivalType() == FestivalType::GirapirGemstone_05);
		CHECK(Festivals::DateActive() == day(14 + 12 * 7));
		CHECK(balloons() == 0);
	});
}

TEST_CASE(
    "festival: after an early end, a corrected clock brings the festival back, or the next one without delay")
{
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		start_on(5.5);
		run_for(3);
		engine::Date::set_utc_now(day(5 - 4 / DAY));
		run_for(0.1);
		return_on(5 - 4 / DAY); // The game's clock goes back only while it is paused.
		run_for(2);
		CHECK(Festivals::IsActive());
		earn(100);
		run_for(4);
		CHECK(Festivals::IsConcluding());
		CHECK(claim(0, 0));
	});
	folder.play([] {
		start_on(5.5);
		run_for(3);
		engine::Date::set_utc_now(day(6.5));
		run_for(1.5);
		CHECK(Festivals::IsPreview());
		CHECK(Festivals::ActiveFestivalType() == FestivalType::EggDuration_05);
	});
}

TEST_CASE(
    "festival: the initial festival runs from the first start, and is complete only if unlocked at its end")
{
	GameFolder folder;
	folder.play([] {
		start_on(2);
		CHECK(Festivals::ActiveFestivalType() == FestivalType::AnimalEvolution_01);
		CHECK(Festivals::FeatureState() == State::Invalid);
		return_on(9);
		run_for(1.5);
		CHECK_FALSE(Festivals::IsInitialComplete());
		CHECK(Festivals::DateActive() > day(9));
	});
	folder.play([] {
		start_on(10);
		unlock_festivals();
		CHECK(Festivals::IsActive());
		CHECK(Festivals::SecondsRemaining() == doctest::Approx(4 * DAY).epsilon(0.001));
		return_on(14.5);
		run_for(1.5);
		CHECK(Festivals::IsInitialComplete());
		CHECK(Festivals::ActiveFestivalType() == FestivalType::GirapirGemstone_05);
		CHECK(Festivals::IsActive());
	});
}

TEST_CASE("festival: a player who comes once a week gets the initial festival once, and then the schedule's")
{
	GameFolder folder;
	folder.play([] {
		start_on(0);
		unlock_festivals();
		CHECK(Festivals::ActiveFestivalType() == FestivalType::AnimalEvolution_01);
	});
	for (const auto& [number, type] :
	     {std::pair{8, FestivalType::EggDuration_05}, {15, FestivalType::GirapirGemstone_05}})
		folder.play([=] {
			start_on(number);
			CHECK(Festivals::ActiveFestivalType() == type);
			CHECK(Festivals::IsActive());
		});
}

TEST_CASE("festival: the first valid entry of a schedule is used, and a moved festival keeps its progress")
{
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		expect_report("no date");
		start_with_schedule(
		    1, "41822203,1/3/2024|Nothing,1/3/2024|EggHybrid_05,1/3/2024|IceAge_10,soon||IceAge_10,1/1/2017|"
		       "Zodiac_10,12/1/2023| Dragon_03 , 1/3/2024 04:00 |Mythic_10,1/2/2024");
		CHECK(Festivals::ActiveFestivalType() == FestivalType::Dragon_03);
		earn(150);
		CHECK(claim(0, 0));
	});
	for (const double number : {4.5, 7.0}) // Day 7 is after the end that was planned at first.
		folder.play([=] {
			start_with_schedule(number, "Dragon_03,1/7/2024 04:00");
			CHECK(Festivals::CachedDateEnd() == day(10));
			CHECK(balloons() == 150);
			CHECK(is_claimed(0, 0));
		});
	folder.play([] {
		start_with_schedule(8, "Mythic_10,1/10/2024 04:00");
		CHECK(Festivals::CachedFestivalType() == FestivalType::Mythic_10);
		CHECK(balloons() == 0);
	});
}

TEST_CASE("festival: a festival that replaces another on the same date keeps the balance, but no claims")
{
	const struct {
		double day;
		const char* schedule;
		double balance;
	} starts[] = {{1, "Dragon_03,1/3/2024 04:00", 0},
	              {1.1, "Mythic_10,1/3/2024 04:00", 100},
	              {8, "Dragon_03,1/10/2024 04:00", 0},
	              {15, "Mythic_10,1/17/2024 04:00", 0}};
	GameFolder folder;
	make_veteran(folder);
	for (const auto& start : starts)
		folder.play([&] {
			CAPTURE(start.day);
			start_with_schedule(start.day, start.schedule);
			CHECK(balloons() == start.balance);
			CHECK_FALSE(is_claimed(0, 0));
			earn(100 - start.balance);
			CHECK(claim(0, 0));
		});
}

TEST_CASE("festival: the festival is hidden while its content is missing")
{
	play_initial([] {
		engine::SceneObject& countdown = engine::find_field(*HUD::Bottom(), "label_timer_festival")
		                                     .as<engine::Ref<engine::UILabel>>()
		                                     ->object();
		AssetBundleManager::delete_asset_bundle(AssetBundleType::Festivals_00);
		CHECK(AssetBundleManager::IsWaitingForAssetBundle());
		CHECK(Festivals::FeatureState() == State::Invalid);
		CHECK_FALSE(countdown.active_self());
		AssetBundleManager::force_download_asset_bundle(AssetBundleType::Festivals_00);
		run_until(&Festivals::IsActive, 1);
		CHECK(countdown.active_self());

		// The bottom bar is updated whenever a bundle is deleted, downloaded or unloaded, even if the
		// festival's state stays the same.
		using Downloads = hadrix::DownloadManager;
		for (const auto* const event :
		     {&Downloads::on_bundle_deleted_event, &Downloads::on_bundle_download_succeeded_event,
		      &Downloads::on_bundle_unloaded_event}) {
			countdown.set_active(false);
			(*event)("habitats_02");
			CHECK(countdown.active_self());
		}
	});
}

TEST_CASE("festival: a mistake in the rotation is reported with its line, and no festival runs")
{
	const ScratchFolder content;
	const std::string shipped = engine::content_folder();
	engine::set_content_folder(content.path);
	static std::vector<std::string> s_reports;
	engine::on_log_event().add<+[](const std::string& text, const std::string&, engine::LogKind) {
		s_reports.push_back(text);
	}>();
	for (const std::string line :
	     {"festvial Dragon_03", "festival", "days_apart 7,5", "first_start Wednesday"}) {
		CAPTURE(line);
		REQUIRE(engine::replace_file(content.path + "/festival/rotation.txt",
		                             "first_start 2024-01-03T04:00:00\ndays_apart 7\n" + line +
		                                 "\nfestival Zodiac_10\n"));
		s_reports.clear();
		CHECK_FALSE(platform::FestivalRotation::load());
		REQUIRE(s_reports.size() == 1);
		CHECK(s_reports[0].starts_with("festival/rotation.txt:3: \"" + line));
	}
	engine::set_content_folder(shipped);
}

TEST_CASE("festival: a year of the rotation has no overlaps, repeats, long gaps or dates that change later")
{
	play_initial([] {
		const platform::FestivalRotation rotation = platform::FestivalRotation::load().value();
		std::map<engine::Date, std::string> calendar;
		for (int32_t number = 1000; number < 1365; ++number)
			for (const std::string& entry : StringHelper::split_list(rotation.get_schedule(day(number)))) {
				const std::vector<std::string> fields = StringHelper::split_list_entry(entry);
				REQUIRE(calendar.emplace(engine::Date::parse(fields[1]).value(), fields[0]).first->second ==
				        fields[0]);
			}
		CHECK(calendar.begin()->first < day(1000 - 7));
		CHECK(calendar.rbegin()->first > day(1364 + 2 * 365)); // for a game that stays open for two years

		const double margins = hadrix::ABVariables::FESTIVAL_SECONDS_PREVIEW.Value() +
		                       hadrix::ABVariables::FESTIVAL_SECONDS_CONCLUDING.Value();
		const auto& definitions = Festivals::get_definitions();
		for (auto at = calendar.begin(), next = std::next(at); next != calendar.end(); at = next++) {
			const auto definition =
			    std::ranges::find(definitions, EnumHelper::parse_enum<FestivalType>(at->second),
			                      &FestivalDefinition::FestivalType);
			REQUIRE(definition != definitions.end());
			const double gap = (next->first - at->first).total_seconds() - (*definition)->Duration();
			CHECK(gap >= margins);
			CHECK(gap <= 3 * DAY);
			CHECK(at->second != next->second);
			CHECK(at->second != rotation.Initial());
		}
	});
}

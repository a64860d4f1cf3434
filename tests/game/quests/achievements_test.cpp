// Local and social achievements, their toast and their screen.
#include "engine/ui/touch/toggle.h"
#include "framework/social/achievements_manager.h"
#include "game/enums/ui_source.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/toasts/toaster.h"
#include "game/quests/achievements/achievement.h"
#include "game/quests/achievements/achievement_manager.h"
#include "game/quests/achievements/screen_achievements.h"
#include "game/quests/achievements/toast_achievement.h"
#include "game/quests/achievements/widget_scrollable_achievement.h"
#include "game/social/game_social_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/framework/social/social_fixture.h"
#include "tests/game/quests/quest_fixture.h"
#include "tests/support/touch.h"

using namespace quest_test;
using shop::gems;

namespace {

// Returns the record of an achievement with five tiers. Their goals are multiples of `goal` in earned cash.
std::string achievement(const std::string& id, const std::string& attributes, double goal = 1e12)
{
	std::string tiers;
	for (int tier = 1; tier <= 5; ++tier)
		tiers += "<record field='tiers' statistic_type='AcquiredCurrencySoft' lineage_type='Earth' "
		         "localization_key='DESCRIPTION_ACHIEVEMENT_CASH' goal_value='" +
		         std::to_string(int64_t(goal * tier)) + "'/>";
	return quest(id, "sprite='coin' display_name='" + id + "' " + attributes, tiers);
}

const std::vector<Ptr<Achievement>>& install(const std::string& records)
{
	AchievementManager::install(
	    read_definitions<AchievementManager, std::vector<Ptr<AchievementDefinition>>>(records));
	return AchievementManager::Achievements();
}

bool is_completed(const char* id)
{
	return hadrix::AchievementsManager::Instance().is_achievement_completed(id);
}

} // namespace

TEST_CASE("achievements: each update completes one tier, and the toast leads to the screen that pays")
{
	std::string records = achievement("Tycoon", "difficulty='Easy' sort_order='20'", 100'000);
	for (int i = 0; i < 9; ++i) records += achievement("Far" + std::to_string(i), "sort_order='1'");
	GameFolder folder;
	folder.play([&] {
		start_with({});
		UITemplateManager::register_dormant<ScreenAchievements>();
		const Ptr<Achievement> tycoon = install(records)[0];
		CHECK(tycoon->Description() == "Earn $100,000");
		add(CurrencyType::Soft, 300'000);
		run_until([&] { return tycoon->IsReady(); }, 8);
		CHECK(tycoon->TiersCompleted() == 1);
		CHECK(AlertManager::get_num_active(AlertType::Achievements) == 1);
		run_for(4.2);
		CHECK(tycoon->TiersCompleted() == 3);

		ToastAchievement& toast = *HUD::Toaster()->get<ToastAchievement>();
		run_until([&] { return toast.IsShowing(); }, 10);
		Player::click(toast.object());
		run_for(1.5);
		REQUIRE(ScreenManager::is_active<ScreenAchievements>());
		const auto rows =
		    ScreenManager::get<ScreenAchievements>()->object().all_in_children<WidgetScrollableAchievement>(
		        false);
		const auto found =
		    std::ranges::find_if(rows, [](const auto* each) { return mentions(*each, "Tycoon"); });
		REQUIRE(found != rows.end()); // The list opens at this entry, its last.
		WidgetScrollableAchievement& row = **found;
		const auto claim = [&](double amount) {
			const double before = gems();
			tap(row, "on_claim_click", 0.7);
			CHECK(gems() == before + amount);
		};
		for (const double amount : {5, 6, 7}) claim(amount);
		CHECK(mentions(row, "Earn $400,000"));
		CHECK_FALSE(AlertManager::is_active(AlertType::Achievements));
		const auto stars = row.object().all_in_children<engine::UISpriteToggle>();
		CHECK((stars[2]->Toggled() && !stars[3]->Toggled()));

		add(CurrencyType::Soft, 200'000);
		run_for(4.1);
		run_until([&] { return !toast.object().active_self(); }, 10);
		row.refresh();
		for (const double amount : {8, 9}) claim(amount);
		CHECK(mentions(row, "Complete"));
	});
	folder.play([&] {
		start_with({});
		CHECK(AchievementManager::Achievements().empty());
		const Ptr<Achievement> tycoon = install(records)[0];
		const double before = gems();
		tycoon->claim();
		CHECK(tycoon->IsComplete());
		CHECK(gems() == before);
	});
}

TEST_CASE("achievements: the reward follows the difficulty and the lineage")
{
	shop::play([] {
		const std::pair<const char*, double> cases[] = {{"difficulty='Medium'", 12},
		                                                {"difficulty='Hard' lineage_type='Earth'", 17},
		                                                {"difficulty='Extreme'", 1},
		                                                {"difficulty='Hard' lineage_type='Global'", 0}};
		for (const auto& [attributes, amount] : cases) {
			const Ptr<Achievement> made = install(achievement("One", attributes))[0];
			made->set_TierCurrent(2);
			CHECK(made->NextRewardAmount() == amount);
		}
		const Ptr<Achievement> without_keys = Achievement::create(nullptr);
		without_keys->check_tier_progress();
		CHECK(without_keys->TiersCompleted() == 0);
		CHECK(without_keys->NextRewardAmount() == 1);
	});
}

TEST_CASE("achievements: a social entry completes once it is reached and the player is signed in")
{
	GameFolder().play([] {
		AchievementManager::ACHIEVEMENTS_SOCIAL = {
		    {"rich", StatisticType::AcquiredCurrencySoft, LineageType::Earth, 1e6},
		    {"gems", StatisticType::AcquiredCurrencyPremium, LineageType::Invalid, 900}};
		ScriptedPlayGames& platform = ScriptedPlayGames::install();
		platform.accepts = false;
		start_with({});
		run_for(10);
		platform.accepts = true;
		const Ptr<Achievement> local = install(achievement("Local", "", 1e5))[0];
		add(CurrencyType::Soft, 1e6);
		run_for(5);
		local->claim();
		CHECK_FALSE(is_completed("rich"));

		UITemplateManager::register_dormant<ScreenAchievements>();
		ScreenManager::show<ScreenAchievements>({UISource::DebugMenu});
		run_for(1);
		tap(*ScreenManager::get<ScreenAchievements>(), "on_platform_click", 0.7);
		CHECK(GameSocialManager::IsLoggedIn());
		CHECK_FALSE(is_completed("rich"));
		local->claim();
		CHECK(is_completed("rich"));
		CHECK_FALSE(is_completed("Master of the Universe"));

		// The regular update notices these gems, since the number of unclaimed rewards has changed.
		add(CurrencyType::Premium, 900);
		run_until([] { return is_completed("gems"); }, 120);
		CHECK(is_completed("Master of the Universe"));
	});
	GameFolder().play([] {
		run_until([] { return AchievementManager::Data(); });
		run_for(9.8);
		CHECK_FALSE(is_completed("Master of the Universe"));
		run_for(0.5);
		CHECK(is_completed("Master of the Universe"));
	});
}

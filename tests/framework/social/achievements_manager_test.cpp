// The framework's achievement registry.
#include "engine/system/preferences.h"
#include "engine/values/format.h"
#include "framework/social/achievements_adapter.h"
#include "framework/social/achievements_manager.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>
#include <utility>

using engine::Preferences;
using hadrix::AchievementsManager;

namespace {

std::string s_events;

std::string take_events() { return std::exchange(s_events, ""); }

struct RecordingAdapter : hadrix::AchievementsAdapterBase {
	void init() override {}
	void update_achievement_progress(const std::string& id, float target, float amount) override
	{
		s_events += engine::format("sent {0} {1}/{2};", id, amount, target);
	}
	void complete_achievement(const std::string& id, float) override { s_events += "sent " + id + " done;"; }
	void show_achievements() override {}
	void show_debug_menu() override {}
};

void note_update(hadrix::Achievement, float change) { s_events += engine::format("changed {0};", change); }
void note_completion(hadrix::Achievement achievement)
{
	s_events += "completed " + achievement.Identifier + ";";
}

} // namespace

TEST_CASE("achievement registry: progress is reported, stored and restored")
{
	GameFolder folder;
	folder.play([] {
		hadrix::AchievementsAdapterConfig::Instance().m_achievements_adapters = {
		    std::make_shared<RecordingAdapter>()};
		AchievementsManager::on_achievement_updated_event.add<&note_update>();
		AchievementsManager::on_achievement_completed_event.add<&note_completion>();
		AchievementsManager& registry = AchievementsManager::Instance();
		registry.initialize();
		const auto add = [&](const char* id, float target, float amount, bool is_hidden = false) {
			registry.add_achievement(id, target, amount, "", "Say \"hi\"", is_hidden, /*has_claimed=*/false);
		};

		add("a", 3, 0);
		add("refused", 0, 0);
		CHECK(Preferences::get_string("Achievements::AchievementData:a") == R"({
    "Identifier": "a",
    "CurrentAmount": 0.0,
    "TargetAmount": 3.0,
    "DisplayName": "a",
    "Description": "Say \"hi\"",
    "IsHidden": false,
    "HasClaimed": false,
    "HasCompleted": false,
    "PercentComplete": 0.0
})");
		add("a", 99, 2);
		CHECK(take_events() == "sent a 2/3;changed 2;");
		registry.update_progress("a", 5);
		registry.update_progress("a", 1);
		CHECK(take_events() == "sent a 5/3;completed a;sent a 1/3;");
		add("ready", 1, 1);
		CHECK(take_events() == "sent ready done;completed ready;");
		add("secret", 4, 0, /*is_hidden=*/true);
		registry.update_progress("secret", 1);
		registry.reveal_achievement("secret");
		CHECK(take_events() == "changed 1;sent secret 1/4;");
		CHECK(Preferences::get_string(AchievementsManager::ACHIEVEMENTS_IDS_SAVE_KEY) ==
		      R"(["a", "ready", "secret"])");
		Preferences::set_string("Achievements::AchievementData:ready", R"({"TargetAmount":0})");
		Preferences::flush();
	});
	folder.play([] {
		AchievementsManager& registry = AchievementsManager::Instance();
		registry.initialize();
		const auto restored = registry.get_current_achievement_status();
		REQUIRE(restored.size() == 2);
		CHECK((registry.is_achievement_completed("a") && restored[0].CurrentAmount == 3));
		CHECK(restored[1].PercentComplete == 0.25f);
		CHECK(restored[1].ToString() ==
		      "Identifier: secret, DisplayName: secret, Description: Say \"hi\", IsHidden: False, "
		      "CurrentAmount: 1, TargetAmount: 4, HasCompleted: False, HasClaimed: False");
	});
}

#include "game/enums/ui_source.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/festival.h"

#include <map>

using namespace tutorial_test;

namespace {

std::map<std::string, int32_t> s_level_first_seen; // player level at each step's first end

void on_tutorial_dismiss(TutorialBase* step)
{
	CHECK_MESSAGE(step->DismissSource() != UISource::NullReference, step->ClassName());
	CHECK_MESSAGE(step->Duration() > 0.7, step->ClassName());
	s_level_first_seen.emplace(step->ClassName(), PlayerManager::Level());
}

// Follows every step that comes, and backs out of anything else after a while. Returns when the habitat has
// been quiet for some seconds.
void follow_steps(int quiet_seconds)
{
	for (int second = 0, quiet = 0; quiet < quiet_seconds; ++second, ++quiet) {
		REQUIRE_MESSAGE(second < 200 + 4 * quiet_seconds, current_step());
		run_for(1);
		if (TutorialBase* const step = TutorialManager::get_active()) {
			quiet = 0;
			if (step->Duration() < 2) continue;
			const engine::Ref<engine::UIButton> decline =
			    step->is_a("TutorialOfferwall_02") ? step->get_button("on_dismiss_click") : nullptr;
			decline ? Player::click(decline->object()) : follow_hand(*step);
		} else if (is_video_showing()) {
			watch_video();
		} else if (!ScreenHabitat::IsScreenIdle() || PopupManager::is_any_active()) {
			if (quiet < 10) continue;
			quiet = 7;
			if (ScreenManager::is_home_active() && !PopupManager::is_any_active())
				habitat_test::visit();
			else
				Player::tap(engine::Key::Escape);
			if (ScreenManager::is_active<ScreenHabitat>()) quiet = 0;
		}
	}
}

} // namespace

TEST_CASE("tutorials: for a newcomer who follows every hand, each feature's chain comes at its level")
{
	GameFolder().play([] {
		start_with_tutorials();
		start_with_festivals();
		engine::Random::global().set_seed(1);
		start_ads();
		play_intro(0, 10);
		TutorialBase::on_tutorial_dismiss_event.add<&on_tutorial_dismiss>();
		while (PlayerManager::Level() < 16) {
			CAPTURE(PlayerManager::Level());
			level_up();
			follow_steps(PlayerManager::Level() < 15 ? 12 : 35);
		}
		const std::pair<std::string, int32_t> arrivals[] = {
		    {"TutorialShop_00", 4},         {"TutorialCurrencyTreats_02", 7}, {"TutorialShopLevelUp_01", 6},
		    {"TutorialFortuneWheel_02", 8}, {"TutorialAnimalGacha_01", 9},    {"TutorialFestival_00", 11},
		    {"TutorialOfferwall_02", 15}};
		for (const auto& arrival : arrivals)
			CHECK_MESSAGE(s_level_first_seen[arrival.first] == arrival.second, arrival.first);
		CHECK(s_level_first_seen.contains("TutorialLuckyEvent_00"));
		CHECK(s_level_first_seen.contains("TutorialFestivalReward_01"));
	});
}

// The reward widget, the rewards screen and the reward popups.
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "engine/ui/particle_system.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/currency_source.h"
#include "game/enums/habitat_type.h"
#include "game/enums/system_type.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/screens/screen_menu.h"
#include "game/rewards/ui/popup_reward.h"
#include "game/rewards/ui/popup_reward_key.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/game/rewards/reward_fixture.h"
#include "tests/support/ads.h"
#include "tests/support/touch.h"

using namespace reward_fixture;

namespace {

constexpr UISource SOURCE = UISource::DebugMenu;

ScreenRewards* screen() { return ScreenManager::get<ScreenRewards>(); }
PopupReward* popup() { return PopupManager::get<PopupReward>(); }
bool is_paused(CurrencyType type) { return FlyoffManager::get_widget(type)->IsPaused(); }

// Returns the classes of the visible child widgets, or "hidden".
std::string content_of(const WidgetReward& widget)
{
	if (!widget.object().active_self()) return "hidden";
	std::string classes;
	for (const WidgetBase* child : widget.object().all_in_children<WidgetBase>(/*include_inactive=*/false))
		if (child->object().parent() == &widget.object()) classes += child->class_name();
	return classes;
}

WidgetReward& make_widget()
{
	return *engine::Templates::instantiate("WidgetReward", ScreenManager::get_active()->object())
	            .get<WidgetReward>();
}

// Pays 10 gems for a crate of 7 treats, as a product would.
void buy_crate()
{
	CurrencyManager::remove_amount_currency_premium(10, CurrencySource::ProductRewardBundle);
	ScreenManager::queue_rewards(bundle_of("Treat,A:7", RewardSource::ProductReward), SOURCE);
}

} // namespace

TEST_CASE("a reward widget shows only the child widget for its kind of reward")
{
	play_game([] {
		WidgetReward& widget = make_widget();
		const auto shown = [&](const auto&... content) {
			widget.populate(content...);
			Player::step(2);
			return content_of(widget);
		};
		const std::pair<std::string, std::string> CASES[] = {
		    {"Treat,A:3", "WidgetCurrencyDelta"},  {"Candy,A:3", "WidgetCandyInfo"},
		    {"CandyLevel,A:3", "WidgetCandyInfo"}, {"Basic_01_03", "WidgetEggInfo"},
		    {"Sphinx", "WidgetAnimalInfo"},        {"Rare,Animal", "WidgetAnimalInfo"}};
		for (const auto& [text, child] : CASES) {
			CAPTURE(text);
			CHECK(shown(definitions_of(text)[0]) == child);
			CHECK(shown(bundle_of(text)) == child);
			CHECK(widget.Reward());
			CHECK_FALSE(widget.RewardBundle());
		}
		CHECK(shows(widget, definitions_of("Rare,Animal")[0]->DisplayName())); // not the species drawn
		CHECK(shown(bundle_of("Treat,A:3|Soft,A:3")) == "WidgetTierType");
		CHECK(widget.RewardBundle());
		CHECK(shown(RewardManager::get_pool(TierType::Gold)) == "WidgetTierType");
		CHECK(shown(std::make_shared<RewardDefinitionBoardSocket>(1)) == "WidgetBoardSocketInfo");
		CHECK(shown(HabitatType::IceBlue) == "WidgetHabitatSocketUnlocked");
		CHECK(shown(SystemType::FortuneWheel) == "WidgetSystemUnlocked");
		CHECK(shown(CurrencyType::Treat) == "WidgetCurrencyDelta");
		CHECK(shown(CurrencyType::Treat, -1) == "hidden");
		CHECK(shown(Ptr<RewardBase>()) == "hidden");

		widget.populate(reward_of("Candy,A:3"));
		CHECK(shows(widget, "x3"));
		widget.populate(reward_of("Candy,A:1"));
		CHECK_FALSE(shows(widget, "x1"));
		widget.populate(std::make_shared<RewardDefinitionCandy>(0, 1000.0, 2500.0));
		CHECK(shows(widget, "1,000-2,500"));
	});
}

TEST_CASE("after a claim, currency flies, a bundle opens the rewards screen and an egg hatches")
{
	play_game([] {
		WidgetReward& widget = make_widget();
		const auto present = [&](const char* texts) {
			const Ptr<RewardBundle> bundle = bundle_of(texts);
			bundle->claim();
			widget.populate(bundle);
			widget.show_reward_ux(&widget, SOURCE);
			run_for(0.2);
		};
		present("Treat,A:3");
		CHECK(FlyoffManager::is_active(CurrencyType::Treat, FlyoffDepth::UI));
		present("Treat,A:3|Premium,A:1");
		watch_rewards_screen();
		CHECK(treats() == 6);
		run_for(1);
		present("Basic_01_02");
		CHECK(ScreenManager::is_active<ScreenEggHatch>());
	});
}

TEST_CASE("the rewards screen claims its bundle and goes through it by tap or back key")
{
	play_game([] {
		const double gems_before = gems();
		const Ptr<RewardBundle> bundle = bundle_of("Treat,A:7,S:1|Premium,A:5,S:2|Candy,A:2,S:3");
		ScreenManager::queue_rewards(bundle, SOURCE);
		run_until([] { return screen(); }, 2);
		Player::click({0, 0}); // During the intro neither a tap nor the back key does anything.
		Player::tap(engine::Key::Escape);
		CHECK_FALSE(bundle->IsClaimed());

		run_until([] { return bool(screen()->Reward()); }, 3);
		CHECK(treats() == 7);
		CHECK(gems() == gems_before + 5);
		CHECK(is_paused(CurrencyType::Premium));
		CHECK(screen()->Reward() == bundle->get_reward(0));
		Player::click({-300, 300});
		CHECK(screen()->Reward() == bundle->get_reward(1));
		Player::tap(engine::Key::Escape);
		CHECK(screen()->Reward() == bundle->get_reward(2));

		run_until([] { return find_button(screen(), "on_dismiss_click"); }, 6);
		for (const char* const amount : {"7", "5", "x2"}) CHECK(shows(*screen(), amount));
		Player::click(find_button(screen(), "on_dismiss_click")->object()); // too soon after the last "Next"
		run_for(0.7);
		REQUIRE(screen());
		Player::tap(engine::Key::Escape);
		run_for(1);
		CHECK(ScreenManager::is_home_idle());
		CHECK_FALSE(is_paused(CurrencyType::Premium));
		CHECK(treats() == 7);
	});
}

TEST_CASE("queued bundles are shown one after another on the rewards screen, each of them once")
{
	play_game([] {
		const Ptr<RewardBundle> bundles[] = {bundle_of("Treat,A:1"),
		                                     bundle_of("Treat,A:10", RewardSource::ProductReward),
		                                     bundle_of("Treat,A:100")};
		ScreenManager::queue_rewards(bundles[0], SOURCE);
		ScreenManager::queue_rewards(bundles[1], SOURCE);
		ScreenManager::queue_rewards(bundles[0], SOURCE);
		Main::save();
		CHECK(treats() == 10); // Saving claims only the bundle that was paid for.
		run_until([] { return screen(); }, 2);
		ScreenManager::show<ScreenRewards>({bundles[2], SOURCE});

		for (const Ptr<RewardBundle>& bundle : bundles) {
			run_until([] { return screen() && screen()->Reward(); }, 5);
			CHECK(screen()->Reward() == bundle->get_reward(0));
			watch_rewards_screen();
		}
		run_for(3);
		CHECK_FALSE(screen());
		CHECK_FALSE(ScreenRewards::IsPending());
		CHECK(treats() == 111);

		ScreenManager::show<ScreenRewards>({SOURCE});
		ScreenManager::show<ScreenRewards>({std::make_shared<RewardBundle>(Rewards()), SOURCE});
		run_for(1);
		CHECK(ScreenManager::is_home_idle());
	});
}

TEST_CASE("the burst of a crate that the player left quickly does not go on over the next crate")
{
	play_game([] {
		for (int i = 0; i < 2; ++i) ScreenManager::queue_rewards(bundle_of("Treat,A:1"), SOURCE);
		run_until([] { return screen(); }, 2);
		const auto burst = screen()->object().find("particles_open")->get<engine::ParticleSystem>();
		run_until([&] { return burst->count() > 0; }, 3);
		while (screen()) Player::click({0, -534}); // on "Next" and then on "Collect"
		run_until([] { return screen(); }, 2);
		CHECK(burst->count() == 0);
	});
}

TEST_CASE("a save contains both the payment for a crate and its rewards, or neither")
{
	for (const double seconds : {0.0, 0.3, 0.7, 1.2})
		for (const bool is_killed : {false, true}) {
			CAPTURE(seconds);
			CAPTURE(is_killed);
			GameFolder folder;
			const auto script = [=] {
				start_game();
				CurrencyManager::set_amount(CurrencyType::Premium, 10, CurrencySource::Debug);
				Main::save();
				buy_crate();
				run_for(seconds);
				SaveSystem::finish_writing();
			};
			is_killed ? folder.play_and_kill(script) : folder.play(script);
			folder.play([=] {
				start_game();
				CHECK(treats() == (gems() == 0 ? 7 : 0));
				if (!is_killed) CHECK(treats() == 7);
			});
		}
}

TEST_CASE("a paid bundle or reward is granted when another screen takes its place")
{
	play_game([] {
		ScreenManager::show<ScreenRewards>({bundle_of("Treat,A:7", RewardSource::ProductReward), SOURCE});
		run_until([] { return screen(); }, 1);
		ScreenManager::show<ScreenHabitat>({SOURCE});
		CHECK(treats() == 7);

		PopupManager::queue_reward(reward_of("Treat,A:3", RewardSource::VideoShop), /*is_animated=*/false,
		                           SOURCE);
		run_until([] { return popup(); }, 3);
		ScreenManager::show<ScreenMenu>({SOURCE});
		run_for(0.1);
		CHECK(treats() == 10);
		CHECK_FALSE(is_paused(CurrencyType::Treat));
	});
}

TEST_CASE("queued currency rewards each get a popup, even one that saving has already claimed")
{
	play_game([] {
		PopupManager::queue_reward(reward_of("Treat,A:3", RewardSource::VideoShop), /*is_animated=*/true,
		                           SOURCE);
		// Candies are not a currency, so they get no popup.
		PopupManager::queue_reward(reward_of("Candy,A:3"), /*is_animated=*/false, SOURCE);
		PopupManager::queue_reward(reward_of("TokenProfitBoost,A:1"), /*is_animated=*/false, SOURCE);
		Main::save();
		CHECK(treats() == 3);

		run_until([] { return popup(); }, 3);
		run_for(0.5);
		CHECK(shows(*popup(), reward_of("Treat,A:3")->DisplayName()));
		CHECK_FALSE(QuibHelper::is_active(FlyoffManager::get_widget(CurrencyType::Festival)));
		tap(popup(), "on_claim_click");
		run_until([] { return !popup(); }, 4);
		CHECK(treats() == 3);

		run_until([] { return popup(); }, 3);
		run_for(0.5);
		CHECK(shows(*popup(), "You got a free profit boost!"));
		CHECK(balance(CurrencyType::TokenProfitBoost) == 0);
		Player::tap(engine::Key::Escape);
		run_for(5);
		CHECK(balance(CurrencyType::TokenProfitBoost) == 1);
		CHECK_FALSE(popup());
	});
}

TEST_CASE("a popup with a reward returns when the video that would exchange the reward fails")
{
	play_game([] {
		PopupManager::show<PopupReward>({reward_of("Treat,A:3", RewardSource::Quest), SOURCE});
		run_for(0.5);
		popup()->on_watch_video_click();
		run_for(0.5);
		REQUIRE(PopupManager::is_active("PopupNoInternet"));
		Player::tap(engine::Key::Escape);
		run_until([] { return popup(); }, 3);
		run_for(0.5);
		tap(popup(), "on_claim_click");
		CHECK(treats() == 3);
	});
}

TEST_CASE("a video exchanges only currencies from the daily reward, quests and keys, after seven rewards")
{
	GameFolder().play([] {
		start_ads();
		run_to_habitat();
		PlayerManager::set_Level(5);
		const auto is_offered = [](const char* text, RewardSource source) {
			const auto reward = std::static_pointer_cast<RewardCurrency>(reward_of(text, source));
			return bool(RewardManager::create_reward_exchange_incent(reward, RewardSource::VideoExchange));
		};
		for (int i = 0; i < 6; ++i) reward_of("Treat,A:1")->claim();
		CHECK_FALSE(is_offered("Silver,Treat,A:1", RewardSource::Quest));
		reward_of("Treat,A:1")->claim();
		for (const RewardSource source :
		     {RewardSource::DailyReward, RewardSource::Quest, RewardSource::RewardKey}) {
			CHECK(is_offered("Silver,Treat,A:1", source));
			CHECK_FALSE(is_offered("Silver,VIP,A:1", source)); // VIP points are never exchanged.
		}
		CHECK_FALSE(is_offered("Silver,Treat,A:1", RewardSource::FortuneWheel));
	});
}

TEST_CASE("the key popup stays away for a week after declining, and for a day after its rewards button")
{
	play_game([] {
		UITemplateManager::register_dormant<PopupRewardKey>();
		for (const auto& [action, seconds] :
		     {std::pair{"on_decline_click", 604800}, {"on_rewards_click", 86400}}) {
			PopupManager::show<PopupRewardKey>({SOURCE});
			run_for(1);
			tap(PopupManager::get<PopupRewardKey>(), action);
			CHECK(PopupRewardKey::IsOnCooldown());
			CHECK(std::abs(PopupRewardKey::TimeCooldown() - Main::CurrentTime() - seconds) < 1);
			run_for(1);
		}
	});
}

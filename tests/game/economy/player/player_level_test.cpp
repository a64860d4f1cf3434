// The level table, experience, and claiming a level.
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/ui/popup_player_level_rewards.h"
#include "game/economy/ui/screen_player_level_up.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "game/text/list_texts.h"
#include "game/text/sprite_helper.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_player.h"
#include "game/ui/widgets/widget_system_unlocked.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/support/touch.h"

#include <set>

using namespace economy_test;
using hadrix::ABVariables;

static size_t count_slots(const engine::Component* piece, bool with_inactive = false)
{
	return piece->object().all_in_children<WidgetReward>(with_inactive).size();
}

TEST_CASE("the authored player levels follow the rules that the code relies on")
{
	GameFolder().play([] {
		wait_until_playable();
		const size_t num_slots =
		    count_slots(ScreenManager::instantiate<ScreenPlayerLevelUp>(), /*with_inactive=*/true);
		int32_t num_sockets = BoardManager::NUM_SOCKETS_MIN;
		for (int32_t i = 0; i <= PlayerManager::MaxLevel(); ++i) {
			CAPTURE(i);
			const PlayerLevelDefinition& level = *PlayerManager::get_definitions().at(size_t(i));
			CHECK(level.Level() == i);
			CHECK((i < 2 ? level.XPRequirement() == 0
			             : level.XPRequirement() > PlayerManager::get_xp_requirement(i - 1)));
			CHECK(level.XPRequirement() < CurrencyManager::get_amount_max(CurrencyType::XP));
			CHECK(level.CandyLevelMin() <= level.CandyLevelMax());
			// Random boxes contain candies up to 2 levels above the highest that is sold.
			CHECK(level.CandyLevelMax() + 2 <= level.MergeLevelMax());
			CHECK(level.MergeLevelMax() <= CandyManager::NumCandyDefinitions());
			CHECK(level.FeedBoostCoefficient() > 1);
			num_sockets += level.get_num_sockets();

			const std::vector<std::string> goals = StringHelper::split_list(level.FeedGoals());
			CHECK_FALSE(goals.empty());
			for (const std::string& text : goals) {
				const std::vector<int32_t> goal = StringHelper::parse_ints(text, ",");
				REQUIRE(goal.size() == 3);
				const int32_t candy = level.MergeLevelMax() + goal[0];
				CHECK((candy >= 1 && candy <= (i == 1 ? 4 : level.MergeLevelMax())));
				CHECK((goal[1] > 0 && goal[2] > 0));
			}

			if (i < 2) continue;
			const Ptr<RewardBundle> bundle =
			    PlayerManager::create_rewards(i - 1, i, RewardSource::LevelUpPlayer);
			CHECK(bundle->NumRewards() > 0);
			CHECK(size_t(bundle->NumRewards()) == level.Rewards().size());
			for (const Ptr<RewardBase>& reward : bundle->Rewards()) CHECK(reward->is_claimable());
			CHECK_FALSE(bundle->contains(CurrencyType::TokenProfitBoost));
			// One slot is kept for a new shop level, which is listed only once it is reached.
			CHECK(bundle->Rewards().size() + PlayerManager::get_system_types(i - 1, i).size() < num_slots);
			const auto has_card = [](SystemType type) {
				return type != SystemType::ShopLevelUp && !SpriteHelper::get_sprite_name(type).empty();
			};
			const auto num_cards = std::ranges::count_if(PlayerManager::get_system_types(i - 1, i), has_card);
			CHECK(bundle->NumRewards() + num_cards <= 5); // The preview's only row has room for 5.
		}
		CHECK(num_sockets == BoardManager::NUM_SOCKETS_MAX);

		const auto gives = [](int32_t level, CurrencyType token) {
			REQUIRE(level <= PlayerManager::MaxLevel());
			return PlayerManager::create_rewards(level - 1, level, RewardSource::LevelUpPlayer)
			    ->contains(token);
		};
		CHECK(gives(ABVariables::FORTUNE_WHEEEL_PLAYER_LEVEL_REQUIREMENT, CurrencyType::TokenFortuneWheel));
		CHECK(gives(ABVariables::GACHA_PLAYER_LEVEL_REQUIREMENT, CurrencyType::TokenGachaBronze));

		const auto& initial =
		    engine::find_field(*PlayerManager::Data(), "feed_goals_initial").as<std::vector<int32_t>>();
		REQUIRE(initial.size() >= 2);
		CHECK((initial[0] == 1 && initial[1] == 2 && std::ranges::max(initial) <= 4));

		PlayerManager::set_Level(PlayerManager::MaxLevel());
		PlayerManager::refresh();
		CHECK(BoardManager::NumSockets() == BoardManager::NUM_SOCKETS_MAX);
	});
}

TEST_CASE("an amount of experience gives the right level, and the progress within it")
{
	GameFolder().play([] {
		wait_until_playable();
		const double second = PlayerManager::get_xp_requirement(2);
		const double span = PlayerManager::get_xp_requirement(3) - second;
		const struct {
			double xp;
			int32_t level;
			double progress, span;
		} cases[] = {{0, 1, 0, second},
		             {second - 1, 1, second - 1, second},
		             {second, 2, 0, span},
		             {second + 7, 2, 7, span},
		             {1e15, PlayerManager::MaxLevel(), 0, 0}};
		for (const auto& each : cases) {
			CAPTURE(each.xp);
			int32_t level = -1;
			double level_span = -1;
			CHECK(PlayerManager::get_xp_progress(each.xp, level, level_span) == each.progress);
			CHECK((level == each.level && level_span == each.span));
			CHECK(PlayerManager::get_level_from_xp(each.xp) == each.level);
		}
		CHECK_FALSE(PlayerManager::update_level());
	});
}

TEST_CASE(
    "the first animal's feed goals follow the authored list, also after a restart, and later ones are random")
{
	GameFolder folder;
	folder.play([] {
		wait_until_playable();
		REQUIRE(AnimalManager::create_animal(AnimalType::Tiger, AnimalSource::UnitTest));
		SaveSystem::set_int(PlayerManager::SAVE_KEY_INDEX_FEED_GOALS_INITIAL, 0);
		CHECK(PlayerManager::get_feed_goal() == 1);
	});
	folder.play([] {
		wait_until_playable();
		CHECK(PlayerManager::get_feed_goal() == 2);
		adopt(AnimalType::WolfGrey);
		claim_level(4);
		std::set<int32_t> goals;
		for (int draw = 0; draw < 200; ++draw) goals.insert(PlayerManager::get_feed_goal());
		CHECK(goals == std::set<int32_t>{4, 5, 6});
	});
}

TEST_CASE(
    "three levels are claimed at once by touch, and experience among their rewards makes a fourth pending")
{
	GameFolder().play([] {
		wait_until_playable();
		ABVariables::PLAYER_LEVEL_REWARDS->var_value_changed_listener(
		    "x,Soft,5|3,XP,1500|3,Premium,7|4,Nonsense");
		ABVariables::PLAYER_LEVEL_XP_REQUIREMENTS->var_value_changed_listener("4,0|5,2000");
		PlayerManager::setup();
		CHECK(PlayerManager::get_xp_requirement(5) == 2000);
		ScreenManager::show<ScreenHabitat>({UISource::DebugMenu});
		run_for(3);

		give_xp_for(4);
		CHECK(PlayerManager::IsPendingLevelUp());
		CHECK(PlayerManager::Level() == 1);
		const double gems_before = gems();
		for (int purchase = 0; purchase < 10; ++purchase) { // Each one refreshes the HUD.
			run_for(0.1);
			HUD::Bottom()->refresh();
		}
		CHECK(HUD::Bottom()->object().find("widget_button_player_level_up")->get<WidgetButton>()->IsIdle());
		tap(HUD::Bottom(), "on_player_level_up_click");
		run_until([] { return ScreenManager::is_active<ScreenPlayerLevelUp>(); }, 3);
		ScreenPlayerLevelUp* const screen = ScreenManager::get<ScreenPlayerLevelUp>();
		CHECK(PlayerManager::Level() == 4);
		CHECK(PlayerManager::IsPendingLevelUp());
		CHECK(gems() == gems_before + 7);
		CHECK(BoardManager::NumSockets() == 6); // The remote list replaced the socket of level 3.

		Player::click({0, -500}); // Input is locked while the slots fill.
		run_until([&] { return !screen->IsInputDisabled(); }, 6);
		REQUIRE(screen->IsIdle());
		CHECK(shows(screen, "4"));
		// The only new feature is the shop.
		CHECK(screen->object().all_in_children<WidgetSystemUnlocked>(/*with_inactive=*/false).size() == 1);
		CHECK_FALSE(screen->navigate_backwards());
		Player::click({0, -500});
		run_for(2);
		CHECK_FALSE(screen->IsIdle());

		tap(HUD::Bottom(), "on_player_level_up_click");
		run_until([&] { return screen->IsIdle(); }, 3);
		CHECK(PlayerManager::Level() == 5);
		CHECK_FALSE(PlayerManager::IsPendingLevelUp());
		CHECK(BoardManager::NumSockets() == 7);
		screen->skip();
		run_for(1);
		CHECK(count_slots(screen) ==
		      size_t(PlayerManager::create_rewards(4, 5, RewardSource::Preview)->NumRewards()));
		CHECK(screen->navigate_backwards());

		give_xp_for(6); // the second shop level
		run_for(2);
		tap(HUD::Bottom(), "on_player_level_up_click", 4);
		CHECK_FALSE(screen->object().all_in_children<WidgetSystemUnlocked>(/*with_inactive=*/false).empty());
	});
}

TEST_CASE("quick taps on the buy button open the level-up screen, and do not close it unseen")
{
	GameFolder().play([] {
		run_to_habitat();
		give(CurrencyType::Soft, 1000);
		give(CurrencyType::XP, PlayerManager::get_xp_needed() - 1);
		run_for(1);
		const engine::UIButton* const button =
		    find_button(HUD::Bottom()->WidgetQuickBuy(), "on_purchase_click");
		REQUIRE(button);
		const engine::Vec2 buy = Player::place_of(button->object());
		const auto tap_quickly = [=] {
			Player::click(buy);
			run_for(0.12);
		};
		for (int taps = 0; taps < 5 && !ScreenManager::is_active<ScreenPlayerLevelUp>(); ++taps)
			tap_quickly();
		ScreenPlayerLevelUp* const screen = ScreenManager::get<ScreenPlayerLevelUp>();
		REQUIRE(screen);
		for (int taps = 0; taps < 9; ++taps) tap_quickly();
		REQUIRE(screen->IsIdle());
		CHECK(shows(screen, "2"));

		run_until([=] { return !screen->IsInputDisabled(); }, 2);
		Player::click(buy);
		run_for(0.5);
		CHECK(ScreenManager::is_active<ScreenHabitat>());
	});
}

TEST_CASE("the level badge previews the next level and grants nothing")
{
	GameFolder().play([] {
		wait_until_playable();
		const auto open_preview = [] {
			run_for(1);
			Player::click(HUD::Top()->object().in_children<WidgetPlayer>()->object());
			run_for(0.5);
			REQUIRE(PopupManager::is_active<PopupPlayerLevelRewards>());
			return PopupManager::get<PopupPlayerLevelRewards>();
		};
		give(CurrencyType::XP, 150);
		const double before = coins();
		PopupPlayerLevelRewards* const popup = open_preview();
		CHECK(shows(popup, "Earn 50 XP by buying candy!"));
		CHECK(count_slots(popup) == 3);
		tap(popup, "on_dismiss_click");
		CHECK(coins() == before);

		PlayerManager::set_Level(45);
		give_xp_for(45);
		PopupPlayerLevelRewards* const last = open_preview();
		CHECK(shows(last, "Earn 16 bil XP by buying candy!")); // more than 32 bits hold
		tap(last, "on_dismiss_click");
		give(CurrencyType::XP, 17e9);
		PopupPlayerLevelRewards* const waiting = open_preview();
		CHECK(shows(waiting, "A new level is waiting for you!"));
		tap(waiting, "on_dismiss_click");

		PlayerManager::set_Level(PlayerManager::MaxLevel());
		PopupPlayerLevelRewards* const top = open_preview();
		CHECK((shows(top, "You have reached the top level!") && !shows(top, "Next level")));
	});
}

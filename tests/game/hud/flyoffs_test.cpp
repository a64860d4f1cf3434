// Fly-offs (icons and texts that fly over the screen) and the counters at which they arrive.
#include "engine/core/random.h"
#include "game/board/candy_definition.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_stub.h"
#include "game/hud/screens/screen_menu.h"
#include "game/rewards/reward_definition_kinds.h"
#include "game/text/number_texts.h"
#include "tests/game/hud/hud_fixture.h"

#include <cmath>

using namespace hud_test;
using enum CurrencyType;

static WidgetCurrency& counter(CurrencyType type) { return *engine::Ref(HUD::Top()->get_widget(type)); }

static float grant(CurrencyType type, double amount, float delay = 0, bool show_text = true)
{
	const float duration =
	    FlyoffManager::show_flyoffs(Main::Data(), type, amount, delay, HUD::Bottom(), show_text,
	                                /*add_duration_text=*/false);
	CurrencyManager::add_amount(type, amount, CurrencySource::Debug);
	return duration;
}

// Returns the counter's amount without the text of the plus button beside it.
static std::string amount_on(WidgetCurrency& widget)
{
	const std::string texts = texts_of(&widget);
	return texts.substr(0, texts.find('|'));
}

static void check_settled(CurrencyType type)
{
	INFO(engine::name_of(type));
	CHECK(amount_on(counter(type)) == StringHelper::to_string(CurrencyManager::get_amount(type), 2, true));
	CHECK_FALSE(counter(type).IsPaused());
	CHECK_FALSE(counter(type).IsPulledToForeground());
}

TEST_CASE("larger amounts get more icons, but never more than ten")
{
	const std::pair<double, int32_t> CASES[] = {{0.9, 0}, {3, 3},   {5.9, 5},   {6, 6},
	                                            {10, 8},  {30, 10}, {1e300, 10}};
	for (const auto& [amount, count] : CASES) CHECK(FlyoffManager::get_flyoff_count(amount) == count);
}

TEST_CASE("a counter comes to the front, changes when the first icon arrives, and goes back")
{
	GameFolder().play([] {
		wait_for_map();
		const float duration = grant(Treat, 3);
		CHECK(duration ==
		      doctest::Approx(FlyoffManager::get_flyoff_duration<FlyoffCurrencyTreat>(0) + 0.225));
		CHECK(num_flying<FlyoffCurrencyTreat>() == 3);
		run_for(0.4);
		CHECK((counter(Treat).IsPulledToForeground() && amount_on(counter(Treat)) == "0"));
		run_until([] { return !counter(Treat).IsPaused(); }, duration);
		const engine::SceneObject& icon = *counter(Treat).FlyoffDestination();
		run_until([&] { return icon.scale().x > 1.1f; }, 0.2); // It pulses while icons land.
		grant(Treat, 1, 0, /*show_text=*/false);
		CHECK_FALSE(counter(Treat).IsPaused()); // although icons of the first amount are still flying
		run_for(0.5);
		CHECK(flying_texts().starts_with("+3"));
		run_for(3);
		check_settled(Treat);
		CHECK(icon.scale() == engine::Vec3{1, 1, 1});
		CHECK(num_flying<FlyoffBase>() == 0);
	});
}

TEST_CASE("a counter is not left paused without icons, nor left in front after delayed icons")
{
	GameFolder().play([] {
		wait_for_map();
		grant(Premium, 0.5);
		CHECK_FALSE(counter(Premium).IsPaused());
		CHECK(grant(VIP, 5) == -1); // FlyoffVIP is not registered. These points show on the gem counter.
		CHECK((!counter(Premium).IsPaused() && num_flying<FlyoffCurrency>() == 0));
		UITemplateManager::register_dormant<FlyoffVIP>();
		grant(VIP, 2);
		CHECK(num_flying<FlyoffVIP>() == 2);
		CHECK(FlyoffManager::show_flyoffs(Main::Data(), Free, 5, nullptr, true, false) == 0);

		grant(Treat, 1, /*delay=*/5, /*show_text=*/false);
		grant(Soft, 1, /*delay=*/0, /*show_text=*/false); // ends first
		run_for(9);
		check_settled(Treat);
	});
}

TEST_CASE("a bought candy grows to the size of the board's cells on its way")
{
	play_at_habitat([] {
		run_for(1);
		Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
		run_until([] { return num_flying<FlyoffCandyQuickBuy>() == 1; });
		const auto candy = FlyoffManager::get_transform(FlyoffDepth::UI)->in_children<FlyoffCandyQuickBuy>();
		const engine::SceneObject& picture = candy->object().in_children<WidgetCandyInfo>()->object();
		run_for(0.3);
		// With four cells, the board shows candies at 1.5 times their size.
		CHECK(picture.world().scale.x / candy->object().world().scale.x > 1.2f);
	});
}

TEST_CASE("the fly-off of a candy reward shows the candy that the player gets")
{
	play_at_habitat([] {
		const auto reward = std::make_shared<RewardDefinitionCandy>(/*level_delta=*/0, /*amount=*/2);
		FlyoffManager::show_flyoff<FlyoffCandy>(reward, {});
		run_until([] { return num_flying<FlyoffCandy>() == 1; }, 1);
		const auto picture = FlyoffManager::get_transform(FlyoffDepth::UI)
		                         ->in_children<WidgetCandyInfo>(/*with_inactive=*/false);
		REQUIRE(picture);
		CHECK(picture->Definition()->Level() == PlayerManager::get_candy_level_max());
	});
}

TEST_CASE("a finished callback runs exactly once, however the fly-off ends")
{
	GameFolder().play([] {
		wait_for_map();
		static int s_calls = 0;
		FlyoffManager::Options options{.Text = "Hello", .ShowDelay = 0.2f};
		options.BezierOptions.OnFinishedEvent.add([] { ++s_calls; });
		for (const double seconds_until_skip : {0.0, 0.25, 0.8, 3.0}) {
			s_calls = 0;
			FlyoffManager::show_flyoff<FlyoffTextUp>(options);
			run_for(seconds_until_skip);
			FlyoffManager::skip_all();
			CHECK_FALSE(FlyoffManager::is_active<FlyoffTextUp>(FlyoffDepth::UI));
			run_for(2);
			CHECK(s_calls == 1);
		}
		CHECK(FlyoffManager::show_flyoff<FlyoffStub>(options) == 0); // FlyoffStub has no template.
		CHECK(s_calls == 2);
		CHECK(FlyoffManager::get_flyoff_duration<FlyoffStub>(1) == -1);
	});
}

TEST_CASE("a text rises straight up and stays inside the view, even if the first text was hidden")
{
	GameFolder().play([] {
		wait_for_map();
		FlyoffManager::toggle_all_depths(false);
		FlyoffManager::show_flyoff_text("Unseen", nullptr);
		run_for(2);
		FlyoffManager::toggle_all_depths(true);

		engine::SceneObject& origin = *HUD::Bottom()->TransformButtonMenu();
		FlyoffTextUp* flyoff = nullptr;
		FlyoffManager::show_flyoff({.BezierOptions = {.Start = &origin}, .Text = "A rather long sentence"},
		                           flyoff);
		run_for(1);
		const engine::Vec2 way = Player::place_of(*flyoff->BezierPath()->Target()) - Player::place_of(origin);
		CHECK((std::abs(way.x) < 1 && way.y > 5 && way.y < 24));
		const engine::UILabel& label = *flyoff->object().in_children<engine::UILabel>();
		CHECK(Player::place_of(label.object()).x + label.width() / 2 <= 360);

		run_for(2);
		FlyoffManager::show_flyoff({.BezierOptions = {.Start = HUD::Top()}, .Text = "At the top"}, flyoff);
		run_for(1);
		CHECK(Player::place_of(label.object()).y + label.height() / 2 <= 640);
	});
}

TEST_CASE("after any mix of fly-offs, skips and screen changes every counter shows its balance")
{
	play_at_habitat([] {
		engine::Random& random = engine::Random::global();
		random.set_seed(3);
		for (int step = 0; step < 150; ++step) {
			const float roll = random.fraction();
			if (roll < 0.6f)
				grant(roll < 0.3f ? Treat : Premium, std::ceil(random.fraction() * 12), random.fraction());
			else if (roll < 0.7f)
				FlyoffManager::skip_all();
			else if (roll < 0.8f)
				ScreenManager::show<ScreenMenu>({UISource::DebugMenu});
			else if (roll < 0.9f)
				ScreenManager::show<ScreenHabitat>({UISource::DebugMenu});
			else
				ScreenManager::show<ScreenMap>({UISource::DebugMenu});
			run_for(random.fraction() * 0.4);
		}
		run_for(8);
		check_settled(Treat);
		check_settled(Premium);
	});
}

// The fortune wheel: its draw, its products and its screen.
#include "engine/ui/widget.h"
#include "framework/iap/iap_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/rewards/wheel/toast_fortune_wheel.h"
#include "game/rewards/wheel/wheel_motion.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "tests/game/rewards/reward_fixture.h"

#include <algorithm>
#include <set>
#include <utility>

using namespace reward_fixture;
using hadrix::ABVariables;
using Wheel = FortuneWheelManager;

namespace {

ScreenFortuneWheel* screen() { return ScreenManager::get<ScreenFortuneWheel>(); }
ProductFortuneWheel& product() { return *ProductManager::get_first<ProductFortuneWheel>(); }
double tokens() { return balance(CurrencyType::TokenFortuneWheel); }

// Starts the game with twelve equally likely segments; segment i gives i + 1 treats.
void start_with_wheel(double num_tokens, const std::string& weight = "1")
{
	std::string segments;
	for (int amount = 1; amount <= 12; ++amount)
		segments += "Treat,A:" + std::to_string(amount) + ",W:" + weight + "|";
	run_until([&] {
		ABVariables::FORTUNE_WHEEEL_REWARDS->var_value_changed_listener(segments);
		return Main::IsGamePlayable();
	});
	start_game();
	ProductManager::set_IsShopUnlocked(true);
	HUD::refresh();
	CurrencyManager::add_amount(CurrencyType::TokenFortuneWheel, num_tokens, CurrencySource::Debug);
}

void open_screen()
{
	ScreenManager::show<ScreenFortuneWheel>({UISource::DebugMenu});
	run_until([] { return screen() && !ScreenManager::is_any_transitioning(); });
	run_for(0.5);
}

// Returns the reward of the segment that lies under the pointer, or null if the wheel stopped between two
// segments.
Ptr<RewardBase> reward_at_pointer()
{
	for (const WidgetReward* widget : screen()->object().all_in_children<WidgetReward>())
		if (const engine::Vec2 place = Player::place_of(widget->object());
		    std::abs(place.x) < 2 && place.y > 200)
			return widget->Reward();
	return nullptr;
}

// Returns whether the buttons of the page and the counters, and the tabs, look ready for a tap, or both
// values if some differ.
std::set<bool> ready_looks()
{
	std::set<bool> looks{HUD::Bottom()->object().find("tabs")->get<engine::UIWidget>()->alpha() == 1};
	for (const engine::SceneObject* const piece : {&screen()->object(), &HUD::Top()->object()})
		for (WidgetButton* const button : piece->all_in_children<WidgetButton>(false)) {
			const engine::Field grey = engine::find_field(*button, "display_unavailable");
			looks.insert(!grey.as<engine::Ref<engine::SceneObject>>()->active_self());
		}
	return looks;
}

} // namespace

TEST_CASE("without spins the wheel sells them, with a price once the store has told it")
{
	GameFolder().play([] {
		start_with_wheel(0);
		open_screen();
		CHECK(shows(screen(), "Buy 15 spins"));
		CHECK_FALSE(shows(screen(), "Buy"));
		CHECK_FALSE(shows(screen(), "Spin"));
		hadrix::IAPManager::initialize(/*consume_receipts=*/true);
		run_until([] { return hadrix::IAPManager::IsInitialized(); });
		run_for(0.5);
		CHECK(shows(screen(), "US$\u00a04.99"));
	});
}

TEST_CASE("each spin takes one token, pays once and stops at the segment that it paid")
{
	GameFolder().play([] {
		start_with_wheel(200);
		open_screen();
		CHECK(shows(screen(), "Spin"));
		std::set<int32_t> seen;
		while (seen.size() < 12) {
			const double tokens_before = tokens(), treats_before = treats();
			REQUIRE(tokens_before > 0);
			Player::click(*screen()->TransformButtonSpin());
			run_for(1);
			Player::click(*screen()->TransformButtonSpin()); // Input is locked.
			run_until([] { return !UIManager::IsInputLocked(); }, 10);

			CHECK(tokens() == tokens_before - 1);
			const Ptr<RewardBase> shown = reward_at_pointer();
			REQUIRE(shown);
			CHECK(treats() == treats_before + shown->Amount());
			seen.insert(Wheel::IndexOfReward());
			run_for(seen.size() % 2 ? 0.1 : 4);
			CHECK(reward_at_pointer() == shown); // The wheel stays where it stopped.
		}
		CHECK_FALSE(QuibHelper::is_active(FlyoffManager::get_widget(CurrencyType::Festival)));
	});
}

TEST_CASE("what takes no tap while the wheel turns looks so, and wakes in the frame in which it does")
{
	GameFolder().play([] {
		start_with_wheel(2);
		hadrix::IAPManager::initialize(/*consume_receipts=*/true);
		run_until([] { return hadrix::IAPManager::IsInitialized(); });
		open_screen();
		while (tokens() > 0) {
			CHECK(ready_looks() == std::set{true});
			Player::click(*screen()->TransformButtonSpin());
			REQUIRE(UIManager::IsInputLocked());
			for (; UIManager::IsInputLocked(); Player::step()) REQUIRE(ready_looks() == std::set{false});
		}
		CHECK(ready_looks() == std::set{true});
	});
}

TEST_CASE("the last prizes that pass the pointer can be read, and the wheel rolls out slower and slower")
{
	GameFolder().play([] {
		start_with_wheel(1);
		open_screen();
		const engine::Ref<engine::SceneObject> wheel = screen()->object().find("wheel");
		const WheelMotion& motion = *screen()->object().in_children<WheelMotion>();
		Player::click(*screen()->TransformButtonSpin());
		run_for(1);
		std::vector<int> frames; // that each prize stayed at the pointer while the wheel was clear
		for (int32_t previous = -1; UIManager::IsInputLocked(); Player::step()) {
			if (wheel->get<engine::UIWidget>()->alpha() < 0.7f) continue;
			const int32_t segment = motion.SegmentAtPointer();
			if (std::exchange(previous, segment) != segment) frames.push_back(0);
			++frames.back();
		}
		REQUIRE(frames.size() >= 3);
		CHECK(std::ranges::is_sorted(frames));
	});
}

TEST_CASE("the wheel is faint while it turns fast, and clear at rest and when the screen opens again")
{
	GameFolder().play([] {
		start_with_wheel(1);
		open_screen();
		const auto alpha = [] { return screen()->object().find("wheel")->get<engine::UIWidget>()->alpha(); };
		CHECK(alpha() == 1);
		Player::click(*screen()->TransformButtonSpin());
		run_for(0.5);
		float brightest = 0;
		for (int frame = 0; frame < 40; ++frame) {
			Player::step(1, 0.026f); // leaves a short rest of the start clip for its last frame
			brightest = std::max(brightest, alpha());
		}
		CHECK(brightest < 0.3f);
		run_until([] { return !UIManager::IsInputLocked(); }, 10);
		CHECK(alpha() == 1);
		tap(*screen(), "on_dismiss_click", 1);
		ScreenManager::show<ScreenFortuneWheel>({UISource::DebugMenu});
		Player::step(1);
		CHECK(alpha() == 1);
	});
}

TEST_CASE("the third spin wins the jackpot, and the next jackpots come only after the cooldown")
{
	GameFolder().play([] {
		start_with_wheel(500);
		std::vector<int> jackpots;
		for (int spin = 1; spin <= 500; ++spin) {
			REQUIRE(product().purchase({}));
			if (Wheel::IsJackpot()) jackpots.push_back(spin);
		}
		REQUIRE(jackpots.size() > 3);
		CHECK(jackpots[0] == 3);
		for (size_t i = 1; i < jackpots.size(); ++i) CHECK(jackpots[i] - jackpots[i - 1] > 20);
		CHECK_FALSE(product().purchase({}));
	});
}

TEST_CASE("the shipped wheel never stops at a ticket for the animal draw while the draw is locked")
{
	play_game([] {
		std::set<int32_t> drawn;
		for (int spin = 0; spin < 300; ++spin) {
			REQUIRE(Wheel::create_reward());
			drawn.insert(Wheel::IndexOfReward());
		}
		for (const int32_t ticket : {2, 5, 8}) CHECK_FALSE(drawn.contains(ticket));
	});
}

TEST_CASE("a spin that can draw nothing is refunded")
{
	GameFolder().play([] {
		start_with_wheel(1, /*weight=*/"0");
		open_screen();
		Player::click(*screen()->TransformButtonSpin());
		CHECK(tokens() == 1);
		CHECK(Wheel::IndexOfReward() == -1);
		CHECK_FALSE(UIManager::IsInputLocked());
	});
}

TEST_CASE("a spin's reward is kept when the screen is covered or the game is closed")
{
	GameFolder folder;
	folder.play([] {
		start_with_wheel(3);
		open_screen();
		Player::click(*screen()->TransformButtonSpin());
		run_for(1);
		ScreenManager::show<ScreenRewards>({bundle_of("Soft,A:1"), UISource::DebugMenu});
		watch_rewards_screen();
		run_for(1);
		CHECK_FALSE(UIManager::IsInputLocked());
		CHECK(ready_looks() == std::set{true});
		CHECK_FALSE(FlyoffManager::get_widget(CurrencyType::Treat)->IsPaused());
		CHECK(treats() == Wheel::IndexOfReward() + 1);

		CHECK(product().purchase({}));
		CurrencyManager::set_amount(CurrencyType::Treat, 0, CurrencySource::Debug);
		Player::click(*screen()->TransformButtonSpin()); // The third spin wins the jackpot.
		run_for(0.1);
	});
	folder.play([] {
		start_game();
		CHECK(tokens() == 0);
		CHECK(treats() == 1);
	});
}

TEST_CASE("without a token the wheel offers tokens, and a token from a video allows a spin")
{
	GameFolder().play([] {
		start_with_wheel(0);
		CHECK_FALSE(Wheel::IsUnlocked());
		open_screen();
		const auto is_token_offered = [] {
			return !screen()->object().all_in_children<WidgetProductIAP>(/*include_inactive=*/false).empty();
		};
		CHECK(is_token_offered());
		CHECK_FALSE(screen()->on_incent_complete(IncentType::VideoFortuneWheel, 0));
		CHECK(screen()->on_incent_complete(IncentType::VideoFortuneWheel, 1));
		CHECK(tokens() == 1);
		CHECK(Wheel::IsUnlocked());
		CHECK_FALSE(is_token_offered());

		CHECK(Wheel::NumVideosWatched() == 1);
		engine::Date::set_utc_now(Main::get_date(Main::Midnight() + 1));
		run_for(1);
		Wheel::IsIncentAvailable();
		CHECK(Wheel::NumVideosWatched() == 0);
	});
}

TEST_CASE("a free wheel product can be bought once each game day")
{
	GameFolder().play([] {
		start_with_wheel(0);
		auto& free = ProductManager::SceneObject()->add_child("free spin").add<ProductFortuneWheel>();
		engine::find_field(free, "m_save_key_base").as<std::string>() = "FreeSpin::";
		for (const char* const price : {"m_price", "m_price_free"})
			engine::find_field(free, price).as<CurrencyDelta>() = {CurrencyType::Free, 1,
			                                                       CurrencySource::ProductFortuneWheel};
		free.setup();
		CHECK(free.purchase({PurchaseType::Free}));
		CHECK(treats() > 0);
		CHECK(free.TimeAvailable() == Main::Midnight());
		CHECK_FALSE(free.purchase({PurchaseType::Free}));

		free.set_TimeAvailable(Main::CurrentTime() + 90000);
		free.setup();
		CHECK(free.TimeAvailable() == Main::Midnight());
		CHECK(product().SecondsRemaining() == 0);
	});
}

TEST_CASE("the wheel's toast leads a player with a first token to the wheel")
{
	GameFolder().play([] {
		start_with_wheel(2);
		click_toast<ToastFortuneWheel>();
		run_until([] { return screen(); });
		product().purchase({});
		run_for(1);
		CHECK_FALSE(HUD::Toaster()->get<ToastFortuneWheel>()->is_relevant());
	});
}

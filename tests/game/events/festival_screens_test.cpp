// The festival's screens, popups, toasts and widgets, by touch.
#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/button.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/animal_source.h"
#include "game/enums/animal_type.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/festival/ui/popup_animal_festival.h"
#include "game/events/festival/ui/popup_festival_video.h"
#include "game/events/festival/ui/screen_festival_info.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/festival/ui/toast_festival_reward.h"
#include "game/events/festival/ui/toast_festival_timer.h"
#include "game/events/festival/ui/widget_currency_festival.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/events/festival/ui/widget_product_festival_reward_bundle.h"
#include "game/events/festival/ui/widget_scrollable_festival.h"
#include "game/habitat_ui/collection/screen_animal_evolve.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/toasts/toaster.h"
#include "game/quests/objectives/widget_objective.h"
#include "game/rewards/paid_rewards.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/ui/popup_reward.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/popups/popup_confirmation_product.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/text/number_texts.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_image.h"
#include "game/ui/widgets/widget_tier_type.h"
#include "tests/game/events/festival_fixture.h"
#include "tests/support/ads.h"
#include "tests/support/film.h"
#include "tests/support/touch.h"

using namespace festival;
using Launcher = ScreenFestivalLauncher;
using Objectives = ScreenFestivalObjectives;
using Label = InterfacePiece::Label;

template<class T> static std::vector<T*> visible(engine::Component* root)
{
	REQUIRE(root);
	return root->object().all_in_children<T>(false);
}

static double gems() { return CurrencyManager::get_amount(CurrencyType::Premium); }

TEST_CASE("festival: the festival tab opens the launcher, which leads to the rules and the reward tracks")
{
	play_initial([] {
		CHECK(mentions(HUD::Bottom(), "4d 23h"));
		tap(HUD::Bottom(), "on_festival_click", 1);
		tap(ScreenManager::get<Launcher>(), "on_currency_festival_click", 1);
		CHECK(ScreenManager::is_active<ScreenShop>());
		tap(HUD::Bottom(), "on_festival_click", 1);
		Launcher* const launcher = ScreenManager::get<Launcher>();
		CHECK(mentions(launcher, "Welcome Fair"));
		CHECK(mentions(launcher, "25% more"));
		CHECK(FlyoffManager::get_widget(CurrencyType::Festival) == launcher->WidgetCurrencyFestival());
		tap(launcher, "on_info_click", 1);
		CHECK(mentions(ScreenManager::get<ScreenFestivalInfo>(), "2 balloons for each gem"));
		tap(ScreenManager::get<ScreenFestivalInfo>(), "on_objectives_click", 1);
		CHECK(mentions(ScreenManager::get<Objectives>(), "Opening parade"));
		tap(ScreenManager::get<Objectives>(), "on_launcher_click", 1);
		CHECK(ScreenManager::is_active<Launcher>());

		earn(100);
		return_on(5.5);
		CHECK(launcher->DismissSource() == UISource::ScreenFestivalLauncherFestivalStateChanged);
	});
}

TEST_CASE("festival: the rules promise neither a draw without new animals nor a prize that is won already")
{
	play_initial([] {
		const auto open_rules = [] {
			ScreenManager::show<Launcher>({UISource::DebugMenu});
			run_for(1);
			tap(ScreenManager::get<Launcher>(), "on_info_click", 1);
			return ScreenManager::get<ScreenFestivalInfo>();
		};
		ScreenFestivalInfo* const rules = open_rules();
		CHECK(find_button(rules, "on_animal_gacha_click"));
		CHECK(mentions(rules, "grand finale"));
		for (const HabitatType habitat : LineageManager::ActiveHabitatTypes()) {
			HabitatManager::acquire_habitat(habitat);
			AnimalManager::create_animals(HabitatManager::get_animal_types(habitat), AnimalSource::UnitTest);
		}
		earn(50'000);
		run_for(2);
		open_rules();
		CHECK_FALSE(find_button(rules, "on_animal_gacha_click"));
		CHECK_FALSE(mentions(rules, "grand finale"));
	});
}

TEST_CASE(
    "festival: the list of tracks opens at the first unclaimed reward, and the grand finale gives the animal")
{
	play_initial([] {
		earn(5000);
		for (const size_t index : {0, 1}) {
			for (const size_t step : {0, 1, 2}) REQUIRE(claim(index, step));
			REQUIRE(track(index).claim_reward());
		}
		run_for(1);
		tap(HUD::Bottom(), "on_festival_click", 2);
		WidgetScrollableFestival* const row =
		    visible<WidgetScrollableFestival>(ScreenManager::get<Objectives>()).at(2);
		const double before = gems();
		for (WidgetObjective* const step : visible<WidgetObjective>(row)) tap(step, "on_claim_click", 1);
		CHECK(gems() == before + 25);
		run_for(2); // The last gems land.
		tap(row, "on_claim_click", 1);
		CHECK(ScreenManager::is_active<ScreenRewards>());
		const WidgetCurrency* const counter = HUD::Top()->get_widget(CurrencyType::Premium);
		CHECK(shows(counter, StringHelper::to_string(before + 25))); // The crate's gems have not flown yet.
		CHECK(AnimalManager::is_acquired(Festivals::ActiveAnimalType()));
		CHECK(gems() == before + 75);
	});
}

TEST_CASE(
    "festival: the last claim empties the bar, removes the tab's badge, and ends the festival after a minute")
{
	play_initial([] {
		const auto badge = [] { return AlertManager::get_num_active(AlertType::Festival); };
		earn(100);
		return_on(5.5);
		run_for(1);
		PopupFestivalState::set_IsPending(false);
		PopupManager::dismiss_all();
		run_for(1);
		CHECK(badge() == 1);
		tap(HUD::Bottom(), "on_festival_click", 2);
		const auto& bar = field<engine::Ref<engine::UIBasicSprite>>(
		    *ScreenManager::get<Objectives>()->WidgetCurrencyFestival(), "progress_bar");
		CHECK(bar->fill_amount() == 1);
		tap(visible<WidgetObjective>(ScreenManager::get<Objectives>()).at(0), "on_claim_click", 1);
		CHECK(bar->fill_amount() == 0.4f); // 100 of the 250 balloons for the next step
		CHECK(badge() == 0);
		CHECK(Festivals::IsConcluding());
		run_for(62);
		CHECK(Festivals::FeatureState() == FeatureState::Invalid);
		CHECK(balloons() == 0);
	});
}

TEST_CASE(
    "festival: after the active days, the toast is shown and the launcher leads to the unclaimed reward")
{
	play_initial([] {
		earn(100);
		return_on(5.5);
		PopupFestivalState::set_IsPending(false);
		PopupManager::dismiss_all();
		run_for(1);
		CHECK(HUD::Toaster()->get<ToastFestivalReward>()->is_relevant());
		Launcher* const launcher = open<Launcher>();
		CHECK(mentions(launcher, "Claim within"));
		tap(launcher, "on_objectives_click", 1.5);
		tap(visible<WidgetObjective>(ScreenManager::get<Objectives>()).at(0), "on_claim_click", 1);
		CHECK(is_claimed(0, 0));
	});
}

TEST_CASE("festival: a candy bought for cash earns balloons")
{
	play_initial([] {
		CurrencyManager::add_amount(CurrencyType::Soft, 1e6, CurrencySource::Debug);
		run_for(1);
		PopupManager::dismiss_all();
		run_for(1);
		CandyManager::refresh(); // The button sells the lowest candy of the new level.
		const double before = balloons();
		Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
		run_for(0.5);
		CHECK(balloons() > before);
	});
}

TEST_CASE("festival: three videos a day pay festival currency, until it buys nothing more")
{
	play_initial([] {
		start_ads();
		const auto watch = [] {
			tap(ScreenManager::get<Objectives>(), "on_watch_video_click");
			watch_video();
			run_for(3);
		};
		const auto is_waiting_time_shown = [] {
			const auto timer = field<engine::Ref<engine::SceneObject>>(*ScreenManager::get<Objectives>(),
			                                                           "m_display_video_timer");
			return timer->active_in_hierarchy();
		};
		ScreenManager::show<Objectives>({UISource::DebugMenu});
		run_for(1);
		// A video that is closed early, fails or times out neither pays nor counts.
		for (const AdOutcome loading : {AdOutcome::Works, AdOutcome::Fails, AdOutcome::Hangs}) {
			set_ad_outcome(AdStep::LoadVideo, loading);
			tap(ScreenManager::get<Objectives>(), "on_watch_video_click");
			if (loading == AdOutcome::Works) close_video_early();
			run_until([] { return PopupManager::is_active("PopupVideoNotReady"); }, 20);
			run_until([] { return !PopupManager::is_any_active(); }, 10);
			run_for(1);
		}
		CHECK(balloons() == 0);
		set_ad_outcome(AdStep::LoadVideo, AdOutcome::Works);
		for (int32_t i = 0; i < 3; ++i) {
			CHECK_FALSE(is_waiting_time_shown());
			watch();
		}
		CHECK(is_waiting_time_shown());
		CHECK(balloons() == 300);
		run_for(30);
		CHECK_FALSE(Objectives::is_video_available());
		return_on(1 - 5 / DAY);
		run_for(3);
		CHECK(is_waiting_time_shown());
		run_for(5);
		CHECK_FALSE(is_waiting_time_shown());
		watch();
		CHECK(balloons() == 400);

		REQUIRE(Objectives::is_video_available());
		earn(1e6); // more than the last step asks for
		Objectives* const screen = ScreenManager::get<Objectives>();
		screen->refresh();
		CHECK_FALSE(field<engine::Ref<WidgetButton>>(*screen, "m_widget_button_watch_video")->IsAvailable());
	});
}

TEST_CASE("festival: the video button says what it lacks, and wakes up on the open page with the connection")
{
	play_initial([] {
		ScreenManager::show<Objectives>({UISource::DebugMenu});
		run_for(1);
		const Objectives* const screen = ScreenManager::get<Objectives>();
		tap(screen, "on_watch_video_unavailable_click", 0.3);
		CHECK(mentions(FlyoffManager::Data(), "needs a connection"));
		run_for(2);

		go_online(); // Its event follows within seconds.
		tap(screen, "on_watch_video_unavailable_click", 0.3);
		CHECK(UIManager::IsIncentPending());
		run_until([=] { return find_button(screen, "on_watch_video_click"); }, 15);
	});
}

TEST_CASE(
    "festival: before a festival starts, its tracks show no goals and no video, but the rules its prize")
{
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		start_on(6.5);
		start_ads();
		run_to_habitat();
		REQUIRE(Festivals::IsPreview());
		run_until([] { return Objectives::is_video_available(); });
		ScreenManager::show<Objectives>({UISource::DebugMenu});
		run_for(1);
		Objectives* const screen = ScreenManager::get<Objectives>();
		CHECK(mentions(screen, "Coming soon"));
		CHECK_FALSE(mentions(screen, "Collect 0"));
		CHECK_FALSE(field<engine::Ref<WidgetButton>>(*screen, "m_widget_button_watch_video")->IsAvailable());
		tap(screen, "on_info_click", 1);
		CHECK(mentions(ScreenManager::get<ScreenFestivalInfo>(), "grand finale"));
	});
}

TEST_CASE("festival: when a festival ends, its tracks close and the launcher says so")
{
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		start_on(5 - 20 / DAY);
		PopupManager::dismiss_all();
		PopupFestivalState::set_IsPending(false);
		earn(50);
		run_for(1);
		tap(HUD::Bottom(), "on_festival_click", 1);
		tap(ScreenManager::get<Launcher>(), "on_objectives_click", 25);
		CHECK(Festivals::FeatureState() == FeatureState::Invalid);
		CHECK_FALSE(field<Label>(*HUD::Bottom(), "label_timer_festival")->object().active_self());
		CHECK_FALSE(ScreenManager::is_on_stack<Objectives>());
		CHECK(mentions(ScreenManager::get<Launcher>(), "packed away"));
	});
}

TEST_CASE("festival: a crate is paid for once, and costs nothing if it would contain no rewards")
{
	play_initial([] {
		CurrencyManager::set_amount(CurrencyType::Premium, 100, CurrencySource::Debug);
		tap(HUD::Bottom(), "on_festival_click", 1);
		const auto widgets = visible<WidgetProductFestivalRewardBundle>(ScreenManager::get<Launcher>());
		REQUIRE(widgets.size() == 3);

		using Pools = std::vector<Ptr<RewardPool>>;
		const Pools pools = std::exchange(field<Pools>(*RewardManager::Data(), "reward_pools"), {});
		field<Ptr<RewardPool>>(*widgets[0]->Product(), "rewards").reset();
		tap(widgets[0], "on_purchase_click", 1.5);
		CHECK(gems() == 100);
		field<Pools>(*RewardManager::Data(), "reward_pools") = pools;

		tap(widgets[1], "on_purchase_click", 1);
		REQUIRE(ScreenManager::get<ScreenRewards>());
		CHECK(ScreenManager::get<ScreenRewards>()->ShowSource() ==
		      UISource::WidgetProductFestivalRewardBundleSilver);
		widgets[0]->invoke_purchase(); // a second purchase, after the launcher was closed
		PaidRewards::claim_all();
		CHECK(gems() == 40);
		CHECK(balloons() == 120);
	});
}

TEST_CASE("festival: an expensive crate is paid for only after a question, which shows it")
{
	play_initial([] {
		CurrencyManager::set_amount(CurrencyType::Premium, 200, CurrencySource::Debug);
		tap(HUD::Bottom(), "on_festival_click", 1);
		tap(visible<WidgetProductFestivalRewardBundle>(ScreenManager::get<Launcher>()).at(2),
		    "on_purchase_click");
		PopupConfirmationProduct* const question = wait_for<PopupConfirmationProduct>();
		const auto& crate = field<engine::Ref<WidgetTierType>>(*question, "widget_tier_type");
		CHECK(crate->TierType() == TierType::Gold);
		CHECK(gems() == 200);
		tap(question, "on_confirm_click", 1);
		CHECK(gems() == 50);
		CHECK(ScreenManager::is_active<ScreenRewards>());
	});
}

TEST_CASE("festival: the question before a crate is bought closes when the festival ends")
{
	for (const bool is_reward_waiting : {true, false}) { // Without one, the festival ends altogether.
		CAPTURE(is_reward_waiting);
		GameFolder folder;
		make_veteran(folder);
		folder.play([&] {
			start_on(4);
			run_to_habitat();
			PopupManager::dismiss_all();
			CurrencyManager::set_amount(CurrencyType::Premium, 200, CurrencySource::Debug);
			tap(HUD::Bottom(), "on_festival_click", 1);
			tap(visible<WidgetProductFestivalRewardBundle>(ScreenManager::get<Launcher>()).at(2),
			    "on_purchase_click");
			if (is_reward_waiting) earn(100);
			return_on(5 - 4 / DAY);
			wait_for<PopupConfirmationProduct>();
			run_for(8);
			REQUIRE(Festivals::FeatureState() ==
			        (is_reward_waiting ? FeatureState::Concluding : FeatureState::Invalid));
			CHECK(ScreenManager::is_on_stack<Launcher>() == !is_reward_waiting);
			CHECK_FALSE(PopupManager::is_active<PopupConfirmationProduct>());
		});
	}
}

TEST_CASE("festival: each state is announced once, and the popup leads to the launcher")
{
	const auto wait_for_popup = [] {
		for (double passed = 0; passed < 5 && !PopupManager::get<PopupFestivalState>(); passed += 0.5) {
			PopupManager::dismiss_active();
			run_for(0.5);
		}
		run_for(0.5);
		return PopupManager::get<PopupFestivalState>();
	};
	GameFolder folder;
	make_veteran(folder);
	folder.play([&] {
		start_on(6.5);
		PopupFestivalState* const popup = wait_for_popup();
		CHECK(mentions(popup, "Hatching Days"));
		CHECK(mentions(popup, "Starts in"));
		tap(popup, "on_launcher_click", 1);
		CHECK(mentions(ScreenManager::get<Launcher>(), "setting up"));
	});
	folder.play([&] {
		start_on(6.6);
		CHECK_FALSE(wait_for_popup());
		PopupManager::show<PopupFestivalState>({UISource::DebugMenu});
		run_for(1);
		return_on(8); // with the popup of the preview still open
		run_for(1);
		CHECK(mentions(wait_for_popup(), "Ends in"));
		tap(PopupManager::get<PopupFestivalState>(), "on_dismiss_click", 1);
	});
	folder.play([&] {
		start_on(15);
		CHECK(mentions(wait_for_popup(), "Candy Market"));
	});
}

TEST_CASE("festival: a double tap on the popup's button buys no crate from the page that it opens")
{
	play_initial([] {
		PopupFestivalState* const popup = open<PopupFestivalState>();
		const engine::Vec2 place = Player::place_of(find_button(popup, "on_launcher_click")->object());
		CurrencyManager::add_amount(CurrencyType::Premium, 500, CurrencySource::Debug);
		const double before = gems();
		for (int taps = 0; taps < 5; ++taps) {
			Player::click(place);
			run_for(0.08);
		}
		CHECK(ScreenManager::is_active<Launcher>());
		CHECK(gems() == before);
	});
}

TEST_CASE("festival: one toast opens the launcher, and another the unclaimed reward")
{
	play_initial([] {
		Toaster::set_IsUnlocked(true);
		Toaster& toaster = *HUD::Toaster();
		const auto tap_toast = [&](ToastBase* toast) {
			run_until([&] { return toast->IsIdle() || (toaster.request_toast(toast->class_name()), false); });
			run_for(0.5);
			Player::click(toast->object());
			run_for(1);
		};
		CHECK_FALSE(toaster.get<ToastFestivalReward>()->is_relevant());
		tap_toast(toaster.get<ToastFestivalTimer>());
		tap(ScreenManager::get<Launcher>(), "on_dismiss_click", 1);
		earn(100);
		tap_toast(toaster.get<ToastFestivalReward>());
		CHECK(ScreenManager::is_active<Objectives>());
	});
}

TEST_CASE("festival: a merge combo sends festival currency to its counter, which is shown only for that")
{
	play_initial([] {
		for (const Ptr<Candy>& candy : BoardManager::get_candy()) BoardManager::remove(candy);
		const auto create = [](int32_t level) {
			return BoardManager::create_candy(CandyManager::get_definition(level), CandySource::Tutorial);
		};
		const Ptr<Candy> first = create(1);
		BoardSocket* const socket = BoardManager::get_socket(first);
		for (const int32_t level : {1, 2}) {
			BoardManager::move_object(create(level), socket);
			run_for(0.5);
		}
		run_until([] { return balloons() > 0; }, 5);
		run_for(0.3);
		CHECK(balloons() == 1);
		CHECK(FlyoffManager::is_active(CurrencyType::Festival, FlyoffDepth::UI));
		run_for(1);
		CHECK(HUD::Bottom()->WidgetCurrencyFestival()->IsShowing());
		run_for(5);
		CHECK_FALSE(HUD::Bottom()->WidgetCurrencyFestival()->IsShowing());
	});
}

TEST_CASE(
    "festival: the counter appears with the prize that comes next, and without one after the last claim")
{
	play_initial([] {
		WidgetCurrency& counter = *HUD::Bottom()->WidgetCurrencyFestival();
		const WidgetReward& prize = *field<engine::Ref<WidgetReward>>(counter, "widget_reward");
		const auto& bar = field<engine::Ref<engine::UIBasicSprite>>(counter, "progress_bar");
		const auto shows_prize_of = [&](size_t step) {
			return prize.object().active_in_hierarchy() &&
			       prize.Reward() == track(0).get_rewards(track(0).Objectives().at(step))->get_reward(0);
		};
		const auto is_shown = [&] { return counter.object().active_in_hierarchy(); };
		const auto earn_and_look = [&](double amount) {
			run_until([&] { return !is_shown(); }, 10);
			earn(amount);
			run_until(is_shown, 1);
		};
		earn_and_look(100);
		CHECK(shows_prize_of(0));
		run_until([&] { return bar->fill_amount() == 1; }, 5);

		tap(HUD::Bottom(), "on_festival_click", 2);
		tap(visible<WidgetObjective>(ScreenManager::get<Objectives>()).at(0), "on_claim_click", 1);
		tap(ScreenManager::get<Objectives>(), "on_dismiss_click", 1);
		earn_and_look(1);
		CHECK(shows_prize_of(1));
		CHECK(bar->fill_amount() == 0.4f); // 100 of the 250 balloons for the second prize

		claim_all();
		earn_and_look(1);
		CHECK(bar->fill_amount() == 1);
		CHECK_FALSE(prize.object().active_in_hierarchy());
		run_for(2); // The count has ended.
		CHECK_FALSE(prize.object().active_in_hierarchy());
	});
}

TEST_CASE("festival: the counter does not begin with the balloons of the last festival")
{
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		start_on(1);
		run_to_habitat();
		const WidgetCurrency& counter = *HUD::Bottom()->WidgetCurrencyFestival();
		const auto is_shown = [&] { return counter.object().active_in_hierarchy(); };
		earn(90);
		run_until([&] { return is_shown() && mentions(counter, "90"); }, 5);
		run_until([&] { return !is_shown(); }, 10);
		return_on(7.1);
		run_for(5);
		PopupManager::dismiss_all();
		REQUIRE(balloons() == 0);
		earn(5);
		run_until(is_shown, 5);
		CHECK(shows(counter, "5"));
	});
}

TEST_CASE("festival: the first page shows a full bar once every reward on the page above it is claimed")
{
	play_initial([] {
		ScreenManager::show<Launcher>({UISource::DebugMenu});
		run_for(1);
		tap(ScreenManager::get<Launcher>(), "on_objectives_click", 1);
		claim_all();
		run_for(3);
		tap(ScreenManager::get<Objectives>(), "on_launcher_click", 2);
		const auto counters = visible<WidgetCurrencyFestival>(ScreenManager::get<Launcher>());
		REQUIRE(!counters.empty());
		for (WidgetCurrencyFestival* const counter : counters)
			CHECK(field<engine::Ref<engine::UIBasicSprite>>(*counter, "progress_bar")->fill_amount() == 1);
	});
}

TEST_CASE("festival: the counter that waits for a crate's balloons leaves when they come too late")
{
	play_initial([] {
		const auto is_shown = [] { return HUD::Bottom()->WidgetCurrencyFestival()->object().active_self(); };
		const auto reward =
		    std::make_shared<RewardCurrency>(CurrencyType::Festival, 5, RewardSource::DailyReward);
		return_on(5.5);
		ScreenManager::queue_rewards(std::make_shared<RewardBundle>(reward), UISource::DebugMenu);
		run_until([] {
			PopupManager::dismiss_active(); // the greeting after the absence
			return ScreenManager::is_active<ScreenRewards>();
		});
		run_until(is_shown, 2);
		run_until([] {
			run_for(1);
			Player::tap(engine::Key::Escape);
			return !ScreenManager::is_on_stack<ScreenRewards>();
		});
		run_for(5);
		CHECK(balloons() == 0);
		CHECK_FALSE(is_shown());
	});
}

TEST_CASE("festival: decorations load in the background, are reused, and change with the festival")
{
	play_initial([] {
		const auto banner = [] {
			for (ResourceBase* const each : visible<ResourceBase>(ScreenManager::get<Launcher>()))
				if (each->ResourceFilePath().find("festival_banners") != std::string::npos) return each;
			return static_cast<ResourceBase*>(nullptr);
		};
		ScreenManager::show<Launcher>({UISource::DebugMenu});
		run_until([] { return ScreenManager::is_active<Launcher>(); });
		CHECK_FALSE(banner());
		CHECK(UIManager::ResourceLoadCounter() == 1);
		run_for(1);
		ResourceBase* const first = banner();
		REQUIRE(first);
		CHECK(UIManager::ResourceLoadCounter() == 0);
		CHECK(std::ranges::count(visible<WidgetImage>(ScreenManager::get<Launcher>()), "IconFestival_WELCOME",
		                         &WidgetImage::SpriteName) == 2);

		tap(ScreenManager::get<Launcher>(), "on_dismiss_click", 1);
		ScreenManager::show<Launcher>({UISource::DebugMenu});
		CHECK(banner() == first); // at once, from the pool

		return_on(8);
		run_for(3);
		ScreenManager::show<Launcher>({UISource::DebugMenu});
		run_for(1);
		REQUIRE(banner());
		CHECK(banner()->ResourceFilePath().ends_with("HATCHING"));
	});
}

TEST_CASE("festival: the dormant video popup pays its reward, and the dormant animal popup lists no animals")
{
	play_initial([] {
		UITemplateManager::register_dormant<PopupFestivalVideo>();
		UITemplateManager::register_dormant<PopupAnimalFestival>();
		PopupManager::show<PopupAnimalFestival>({UISource::DebugMenu});
		run_for(1);
		CHECK(mentions(PopupManager::get<PopupAnimalFestival>(), "4d 23h"));
		CHECK(visible<WidgetScrollable>(PopupManager::get<PopupAnimalFestival>()).empty());
		tap(PopupManager::get<PopupAnimalFestival>(), "on_dismiss_click", 1);

		PopupManager::show<PopupFestivalVideo>({UISource::DebugMenu});
		run_for(1);
		CHECK(PopupManager::stack().empty());
		PopupManager::show<PopupFestivalVideo>(
		    {std::make_shared<RewardCurrency>(CurrencyType::Treat, 5, RewardSource::Festival)});
		run_for(1);
		PopupFestivalVideo* const popup = PopupManager::get<PopupFestivalVideo>();
		REQUIRE(popup);
		CHECK_FALSE(popup->on_incent_complete(popup->IncentTypeVideo(), 0));
		start_ads();
		tap(popup, "on_watch_video_click");
		watch_video();
		run_until([] { return PopupManager::is_active<PopupReward>(); }, 5);
	});
}

// FILM=/tmp/film tests --no-skip -tc="pictures of one festival from its preview to its last reward"
TEST_CASE("pictures of one festival from its preview to its last reward" * doctest::skip())
{
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		const char* const path = std::getenv("FILM");
		start_on(27.5); // the day before Dragon Dance
		Film film(path ? path : "/tmp/film", 720, 1280);
		const auto close_others = [] {
			while (PopupManager::get_active() && !PopupManager::get<PopupFestivalState>()) {
				PopupManager::dismiss_active();
				run_for(0.7);
			}
		};
		const auto wait_for_popup = [&] {
			run_until([&] { return close_others(), PopupManager::get<PopupFestivalState>(); }, 20);
			run_for(1);
			return PopupManager::get<PopupFestivalState>();
		};
		PopupFestivalState* popup = wait_for_popup();
		film.shoot("1_preview");
		tap(popup, "on_launcher_click", 2);
		film.shoot("2_preview_launcher");
		tap(ScreenManager::get<Launcher>(), "on_dismiss_click", 1);
		return_on(28.1);
		popup = wait_for_popup();
		film.shoot("3_active");
		tap(popup, "on_launcher_click", 2);
		film.shoot("4_active_launcher");
		tap(ScreenManager::get<Launcher>(), "on_info_click", 2);
		film.shoot("5_info");
		AnimalManager::create_animal(Festivals::ActiveAnimalType(), AnimalSource::UnitTest);
		earn(5000);
		return_on(33.2);
		run_for(1);
		ScreenManager::show<Objectives>({UISource::DebugMenu});
		run_for(2);
		close_others();
		PopupManager::dismiss_all();
		run_for(1);
		for (size_t index = 0; index < 3; ++index) {
			for (size_t step = 0; step < 3; ++step) REQUIRE(claim(index, step));
			run_for(1);
			film.shoot("6_track_" + std::to_string(index));
			if (index < 2) REQUIRE(track(index).claim_reward());
			run_for(1);
		}
		tap(ScreenManager::get<Objectives>(), "on_dismiss_click", 1);
		tap(HUD::Bottom(), "on_festival_click", 2); // the list opens at the first unclaimed reward
		film.shoot("6_track_ready");
		tap(visible<WidgetScrollableFestival>(ScreenManager::get<Objectives>()).back(), "on_claim_click",
		    0.5);
		for (int second = 0; second < 14 && ScreenManager::is_active<ScreenRewards>(); ++second) {
			run_for(1);
			film.shoot("7_prize_" + std::to_string(second));
			if (second % 2) Player::click(engine::Vec2{0, -540});
		}
		run_for(2);
		film.shoot("8_after");
		CHECK(Festivals::NumRewardsReady() == 0);
		run_for(62);
		CHECK(Festivals::FeatureState() == FeatureState::Invalid);
		film.shoot("9_end");
	});
}

// FILM=/tmp/film tests --no-skip -tc="pictures of the festivals"
TEST_CASE("pictures of the festivals" * doctest::skip())
{
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		start_on(1);
		run_to_habitat();
		const char* const path = std::getenv("FILM");
		Film film(path ? path : "/tmp/film", 720, 1280);
		const auto shoot = [&](std::string_view screen, const std::string& name, Arguments arguments = {}) {
			PopupManager::dismiss_all();
			PopupFestivalState::set_IsPending(false);
			arguments.emplace_back(UISource::DebugMenu);
			ScreenManager::show(screen, arguments);
			run_for(screen == Launcher::CLASS_NAME ? 1 : 4);
			PopupManager::dismiss_all();
			run_for(0.5);
			film.shoot(name);
		};
		for (int week = 0; week < 12; ++week) {
			return_on(week * 7 + 1);
			run_for(2);
			shoot(Launcher::CLASS_NAME, "week_" + std::to_string(week));
		}
		ProductManager::set_IsShopUnlocked(true);
		shoot(ScreenAnimalEvolve::CLASS_NAME, "evolve",
		      {AnimalManager::create_animal(AnimalType::DragonPink, AnimalSource::UnitTest)});
		shoot(ScreenEggHatch::CLASS_NAME, "hatch",
		      {EggManager::create_egg(EggType::Basic_01_05, EggSource::Debug)});
		start_ads(); // connects the store too
		shoot(ScreenShop::CLASS_NAME, "shop_top");
		shoot(ScreenShop::CLASS_NAME, "shop_cash", {ProductType::CurrencySoft});
		earn(300);
		return_on(11 * 7 + 5.5);
		shoot(Objectives::CLASS_NAME, "concluding_tracks");
		shoot(Launcher::CLASS_NAME, "concluding_launcher");
		PopupManager::show<PopupFestivalState>({UISource::DebugMenu});
		run_for(1);
		film.shoot("concluding_popup");
	});
}

// Lucky events by touch: the box, the popup, and the effect of each type.
#include "engine/core/loop.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy_box.h"
#include "game/board/candy_merge_data.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/widget_board.h"
#include "game/board/ui/widget_candy.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/profit/return_to_player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/animal_source.h"
#include "game/enums/currency_source.h"
#include "game/enums/egg_source.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/ui/flyoff_lucky_event_tap.h"
#include "game/events/lucky/ui/toast_lucky_event_timer.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_animal_bubble.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/toasts/toaster.h"
#include "game/ui/popups/popup_quit_game.h"
#include "game/util/enum_helper.h"
#include "tests/game/events/lucky_fixture.h"
#include "tests/support/ads.h"
#include "tests/support/film.h"
#include "tests/support/touch.h"

using namespace lucky_test;
using doctest::Approx;

static void add_animals()
{
	const auto types = HabitatManager::get_animal_types(HabitatManager::ActiveHabitatType());
	AnimalManager::create_animals({types[0], types[1]}, AnimalSource::UnitTest);
	run_for(1);
}

static void cover_with_popup()
{
	PopupManager::show<PopupQuitGame>({UISource::DebugMenu});
	run_for(0.5);
}

static void go_back()
{
	Player::tap(engine::Key::Escape);
	run_for(0.5);
}

static std::vector<FlyoffLuckyEventTap*> balloons()
{
	return FlyoffManager::get_transform(FlyoffDepth::World)
	    ->all_in_children<FlyoffLuckyEventTap>(/*with_inactive=*/false);
}

TEST_CASE("lucky: a box appears at the required level, survives a restart, opens and pays once")
{
	GameFolder folder;
	folder.play([] {
		run_to_habitat();
		run_for(2);
		CHECK(Lucky::TimeNextEvent() == 0);
		CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_requirement(3),
		                            CurrencySource::Debug);
		while (PlayerManager::IsPendingLevelUp()) PlayerManager::update_level();
		run_until([] { return HUD::Bottom()->get_widget_lucky_event_box(); }, 5);
	});
	folder.play([] {
		run_to_habitat();
		const auto event = tap_box();
		CHECK((event->LuckyEventType() == Type::CurrencySoft && event->Source() == LuckyEventSource::Timer));
		CHECK(popup()->ShowSource() == UISource::WidgetBoard);
		const double cash = balance(CurrencyType::Soft);
		collect();
		CHECK(event->Amount() > 1);
		CHECK(balance(CurrencyType::Soft) == cash + event->Amount());
		CHECK(Lucky::SecondsUntilNextEvent() > 45);
	});
	folder.play([] {
		run_to_habitat();
		CHECK(!BoardManager::get_lucky_event_box());
		CHECK(Statistics::get_num_lucky_events_collected() == 1);
		BoardManager::add_sockets(6); // a box waits for an empty socket
		run_until([] { return bool(BoardManager::get_lucky_event_box()); }, 120);
		CHECK(Lucky::NumHexValuesLuckyEventBox() == 1);
	});
}

TEST_CASE("lucky: a quick buy brings the box early, but only in the last ten seconds before it is due")
{
	play_unlocked([] {
		ABVariables::LUCKY_EVENT_EARLY_ACTIVATION->var_value_changed_listener(10.f);
		CurrencyManager::add_amount(CurrencyType::Soft, 1000, CurrencySource::Debug);
		Lucky::schedule_next_event();
		run_for(0.1);
		Lucky::schedule_next_event();
		for (const double seconds : {10.5, 9.5}) {
			engine::Date::set_utc_now(
			    engine::Date::utc_now().add_seconds(Lucky::SecondsUntilNextEvent() - seconds));
			Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
			run_for(0.7);
			CHECK(bool(BoardManager::get_lucky_event_box()) == (seconds < 10));
		}
		CHECK(tap_box()->Source() == LuckyEventSource::QuickBuy);
	});
}

TEST_CASE("lucky: each instant type of event gives its reward")
{
	const struct {
		Type type;
		double (*count)();
	} CASES[] = {
	    {Type::CurrencyPremium, [] { return balance(CurrencyType::Premium); }},
	    {Type::CandyPlural, [] { return double(QueueManager::NumCandy()); }},
	    {Type::CandySingle, [] { return double(QueueManager::NumCandy()); }},
	    {Type::Egg, [] { return double(bool(BoardManager::get_egg_box(EggSource::LuckyEvent))); }},
	};
	play_unlocked([&] {
		for (const auto& each : CASES) {
			CAPTURE(int(each.type));
			const auto event = open_event(each.type);
			CHECK(mentions(popup(), event->get_description()));
			const double before = each.count();
			tap(popup(), "on_claim_click", 0.2);
			CHECK(each.count() == before + event->Amount());
			run_until([] { return !popup() && QueueManager::NumCandy() == 0; });
		}
	});
}

static int32_t s_num_swaps;
static void note_swap(BoardSocket&, BoardSocket&) { ++s_num_swaps; }

TEST_CASE("lucky: auto-merge merges up to the highest level, pauses under a popup and ends with its toast")
{
	play_unlocked([] {
		s_num_swaps = 0;
		BoardManager::on_board_objects_swapped_event.add<&note_swap>();
		const int32_t limit = PlayerManager::get_merge_level_max();
		const auto put = [](int32_t level, int32_t count) {
			return BoardManager::create_candy(CandyManager::get_definition(level), count,
			                                  CandySource::UnitTest);
		};
		put(limit - 2, 4);
		put(limit, 1);
		open_event(Type::AutoMerge);
		collect();
		run_for(6);
		CHECK(std::ranges::count(BoardManager::get_candy(), limit, &Candy::Level) == 2);
		CHECK(s_num_swaps == 0);
		const auto toast = HUD::Toaster()->get<ToastLuckyEventTimer>();
		CHECK(mentions(toast, "Auto-merge"));

		cover_with_popup();
		const double seconds = Lucky::ActiveSecondsRemaining();
		const std::string timer = texts_of(toast);
		const auto pair = put(limit - 1, 2);
		run_for(40);
		CHECK((Lucky::ActiveSecondsRemaining() == seconds && texts_of(toast) == timer));
		CHECK((pair[0]->IsOnBoard() && mentions(UIManager::Data(), "Lucky event paused")));
		go_back();
		run_for(seconds - 1);
		CHECK((Lucky::IsActive() && !pair[0]->IsOnBoard() && toast->IsShowing()));
		run_for(2);
		CHECK((!Lucky::IsActive() && !toast->IsShowing()));
	});
}

static std::string s_arrivals;
static void note_lucky_box(BoardSocket&, const Ptr<LuckyEventBox>&) { s_arrivals += "lucky "; }
static void note_currency_box(BoardSocket&, const Ptr<CurrencyBox>&) { s_arrivals += "gift "; }
static void note_candy_box(BoardSocket&, const Ptr<CandyBox>& box)
{
	s_arrivals += box->CandySource() == CandySource::ReturnToPlayer ? "gift " : "queue ";
}

TEST_CASE("lucky: a lucky box comes to the board before a gift, and a gift before what waits in the queue")
{
	play_unlocked([] {
		WidgetBoard& board = *HUD::Bottom()->Board();
		board.pause(&board);
		QueueManager::enqueue(CandyManager::get_definition(1), CandySource::Reward);
		SaveSystem::set_double("ReturnToPlayerManager::CurrencySoftSpent", 10'000);
		ReturnToPlayerManager::evaluate();
		Lucky::trigger_lucky_event(LuckyEventSource::Timer);
		run_for(4);
		REQUIRE((Lucky::Pending() && ReturnToPlayerManager::IsPending()));
		BoardManager::on_lucky_event_box_created_event.add<&note_lucky_box>();
		BoardManager::on_currency_box_created_event.add<&note_currency_box>();
		BoardManager::on_candy_box_created_event.add<&note_candy_box>();
		board.unpause(&board);
		run_for(1);
		CAPTURE(s_arrivals);
		CHECK(s_arrivals.starts_with("lucky gift queue "));
	});
}

static std::string s_merges;
static void note_merge(const CandyMergeData& data)
{
	s_merges +=
	    std::to_string(data.LevelPrevious) + " in " + std::to_string(data.SocketTarget->Index()) + ", ";
}

TEST_CASE("lucky: auto-merge begins with the lowest pair, and merges it into the first of its cells")
{
	play_unlocked([] {
		BoardManager::add_sockets(4);
		BoardManager::on_candy_merged_event.add<&note_merge>();
		for (const auto& [index, level] : {std::pair{0, 2}, {1, 2}, {3, 1}, {6, 1}})
			BoardManager::create_candy(BoardManager::get_socket(index), CandyManager::get_definition(level),
			                           CandySource::UnitTest);
		open_event(Type::AutoMerge);
		collect();
		run_for(2);
		CAPTURE(s_merges);
		CHECK(s_merges.starts_with("1 in 3, 2 in 0, "));
	});
}

TEST_CASE("lucky: the candies stop glowing if auto-merge ends while the player is on the map")
{
	play_unlocked([] {
		const auto candies =
		    BoardManager::create_candy(CandyManager::get_definition(1), 1, CandySource::UnitTest);
		const auto is_glowing = [&] {
			const auto* const widget = HUD::Bottom()->get_widget_candy(candies.at(0));
			return widget && widget->object().find("auto_merge_glow")->active_in_hierarchy();
		};
		open_event(Type::AutoMerge);
		collect();
		CHECK(is_glowing());
		tap(HUD::Bottom(), "on_map_click");
		run_until([] { return !Lucky::IsActive(); }, 200);
		tap(HUD::Bottom(), "on_habitat_click");
		wait_for<ScreenHabitat>();
		CHECK((HUD::Bottom()->get_widget_candy(candies.at(0)) && !is_glowing()));
	});
}

TEST_CASE("lucky: the toast shows the timed event that has replaced another")
{
	play_unlocked([] {
		for (const Type type : {Type::AutoMerge, Type::CandyRush}) {
			open_event(type);
			collect();
			run_for(1);
		}
		const auto toast = HUD::Toaster()->get<ToastLuckyEventTimer>();
		CHECK((mentions(toast, "Candy rush") && !Lucky::IsPaused()));
	});
}

TEST_CASE("lucky: a candy rush fills the board within seconds")
{
	play_unlocked([] {
		open_event(Type::CandyRush);
		collect();
		const int32_t empty = BoardManager::get_num_empty_sockets();
		run_for(10);
		CHECK(BoardManager::get_num_empty_sockets() <= empty - 5);
	});
}

// A candy box without a valid source would be empty after a restart.
TEST_CASE("lucky: a paused candy rush creates no candy box without a source")
{
	play_unlocked([] {
		open_event(Type::CandyRush);
		collect();
		Lucky::pause_active_time_event(); // as a tutorial does
		for (int i = 0; i < 10; ++i) {
			CandyManager::set_IsSpawnReady(true); // opening an earlier box clears it
			run_for(0.2);
		}
		CHECK(!BoardManager::get_candy_box(CandySource::Invalid));
		Lucky::unpause_active_time_event();
		run_until([] { return bool(BoardManager::get_candy_box(CandySource::LuckyEventCandyRush)); }, 5);
	});
}

TEST_CASE("lucky: a profit event doubles the income and releases balloons, each of which pays once")
{
	play_unlocked([] {
		add_animals();
		const double income = ProfitManager::ProfitPerSecond();
		open_event(Type::AnimalProfit);
		collect();
		run_until([] { return !balloons().empty(); }, 4);
		run_for(2);
		CHECK(ProfitManager::ProfitPerSecond() == Approx(2 * income));
		CHECK(mentions(HUD::Top(), "x2"));

		const double cash = balance(CurrencyType::Soft);
		const engine::Vec2 place = Player::place_of(*balloons().front()->BezierPath()->Target());
		Player::click(place);
		Player::click(place);
		CHECK(balance(CurrencyType::Soft) - cash == Approx(3 * income));

		cover_with_popup();
		run_for(15);
		CHECK(balloons().empty());
		go_back();
		run_until([] { return !balloons().empty(); }, 4);
		run_for(30);
		CHECK(ProfitManager::ProfitPerSecond() == Approx(income));
	});
}

TEST_CASE("lucky: the animals celebrate the profit event, then all of them stop and one asks for a candy")
{
	play_unlocked([] {
		add_animals();
		CandyManager::stop_all_coroutines(); // A new box would bring the hint back.
		CandyManager::set_IsSpawnReady(false);
		BoardManager::create_candy(CandyManager::get_definition(9), CandySource::Tutorial);
		const auto* const screen = ScreenManager::get<ScreenHabitat>();
		const auto num_celebrating = [&] {
			return std::ranges::count_if(screen->get_world_objects(), [](auto* model) {
				return model->is_playing(AnimationType::Celebrate);
			});
		};
		for (int event = 0; event < 8; ++event) {
			CAPTURE(event);
			run_for(0.7 * event); // The event begins and ends at different moments of the idle animation.
			open_event(Type::AnimalProfit);
			collect();
			run_until([&] { return num_celebrating() > 0; }, 15);
			run_until([] { return Lucky::get_coefficient(Type::AnimalProfit) == 1; }, 60);
			run_for(15);
			CHECK(num_celebrating() == 0);
			CHECK(screen->object().in_children<WidgetAnimalBubble>(/*with_inactive=*/false));
		}
	});
}

TEST_CASE(
    "lucky: a boost is bought once, and a covered popup returns with its event but not after it is collected")
{
	play_unlocked([] {
		allow_boosts();
		const auto event = open_event(Type::CandyRush);
		const double gems = balance(CurrencyType::Premium);
		cover_with_popup();
		go_back();
		tap(popup(), "on_purchase_click", 0.2);
		CHECK((balance(CurrencyType::Premium) == gems - 6 && event->Duration() == 40));
		CHECK((mentions(popup(), "x2") && !mentions(popup(), "Boost x")));

		go_back(); // collects
		CHECK(Lucky::ActiveSecondsRemaining() == Approx(40).epsilon(0.02));
		PopupManager::show_pending_popups(UISource::DebugMenu);
		CHECK(!popup());
	});
}

TEST_CASE("lucky: a profit event does not raise the income of an absence that outlasts it")
{
	play_unlocked([] {
		add_animals();
		const double income = ProfitManager::ProfitPerSecond();
		open_event(Type::AnimalProfit);
		collect();
		run_for(2);
		REQUIRE(ProfitManager::ProfitPerSecond() == Approx(2 * income));

		constexpr double SECONDS_AWAY = 3600;
		engine::Loop::current().pause(true);
		Player::step();
		engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(SECONDS_AWAY));
		engine::Loop::current().pause(false);
		Player::step(5);
		CHECK(ProfitManager::OfflineProfit() == Approx(income * SECONDS_AWAY).epsilon(0.02));
		CHECK(ProfitManager::ProfitPerSecond() == Approx(income));
	});
}

TEST_CASE("lucky: a boosted event is granted once, also if the game crashes before it is collected")
{
	for (const bool is_collected : {false, true}) {
		CAPTURE(is_collected);
		GameFolder folder;
		folder.play_and_kill([&] {
			run_to_habitat();
			BoardManager::add_sockets(10);
			allow_boosts();
			open_event(Type::Egg);
			BoardManager::create_candy(CandyManager::DefinitionMax(), BoardManager::get_num_empty_sockets(),
			                           CandySource::UnitTest);
			const double gems = balance(CurrencyType::Premium);
			tap(popup(), "on_purchase_click", 0.2);
			CHECK(balance(CurrencyType::Premium) == gems - 6);
			// The automatic save after the purchase grants the event.
			run_until([] { return bool(BoardManager::get_egg_box(EggSource::LuckyEvent)); }, 2);
			if (is_collected) {
				collect();
				Main::save();
			}
			SaveSystem::finish_writing();
		});
		folder.play([] {
			run_until([] { return Main::IsGamePlayable(); });
			CHECK(QueueManager::NumCandy() == 1); // the one that made room for the egg
			const auto box = BoardManager::get_egg_box(EggSource::LuckyEvent);
			REQUIRE(box);
			BoardManager::remove(box);
			CHECK_FALSE(BoardManager::get_egg_box(EggSource::LuckyEvent));
		});
	}
}

TEST_CASE("lucky: a hand that goes on tapping the board buys no boost from the popup that opens over it")
{
	play_unlocked([] {
		allow_boosts();
		open_event(Type::Egg);
		const engine::Vec2 place = Player::place_of(find_button(popup(), "on_purchase_click")->object());
		PopupManager::dismiss_all();
		run_for(1);
		const double gems = balance(CurrencyType::Premium);
		PopupManager::show<PopupLuckyEvent>({UISource::DebugMenu, make_event(Type::Egg)});
		for (int taps = 0; taps < 8; ++taps) {
			Player::click(place);
			run_for(0.07);
		}
		CHECK(balance(CurrencyType::Premium) == gems);
		run_for(0.3);
		Player::click(place);
		CHECK(balance(CurrencyType::Premium) < gems);
	});
}

TEST_CASE("lucky: an opened box comes back after a crash, with the boost that was paid for, and only once")
{
	const struct {
		Type type;
		bool is_deluxe;
		bool is_bought;
		double seconds; // length of the event after it was collected
	} CASES[] = {
	    {Type::Egg, false, false, 0},
	    {Type::CandyRush, false, true, 40},
	    {Type::CandyRush, true, true, 90},
	};
	for (const auto& each : CASES) {
		CAPTURE(int(each.type));
		CAPTURE(each.is_deluxe);
		GameFolder folder;
		const auto save_and_crash = [&](const std::function<void()>& script) {
			folder.play_and_kill([&] {
				run_to_habitat();
				script();
				Main::save();
				REQUIRE(SaveSystem::finish_writing());
			});
		};
		save_and_crash([&] {
			BoardManager::add_sockets(10);
			allow_boosts();
			open_event(each.type, each.is_deluxe);
			if (each.is_bought) tap(popup(), "on_purchase_click", 0.2);
		});
		save_and_crash([&] {
			const auto event = tap_box();
			CHECK((event->LuckyEventType() == each.type && event->IsDeluxe() == each.is_deluxe));
		});
		save_and_crash([&] {
			tap_box();
			collect();
			CHECK(bool(BoardManager::get_egg_box(EggSource::LuckyEvent)) == (each.type == Type::Egg));
			CHECK(Lucky::ActiveSecondsRemaining() == Approx(each.seconds).epsilon(0.02));
		});
		folder.play([] {
			run_to_habitat();
			run_for(3);
			CHECK_FALSE(BoardManager::get_lucky_event_box());
		});
	}
}

TEST_CASE("lucky: a deluxe event starts only when it is paid for")
{
	play_unlocked([] {
		allow_boosts();
		open_event(Type::CandyRush, /*is_deluxe=*/true);
		CHECK(!mentions(popup(), "Start"));
		tap(popup(), "on_decline_click", 0.2);
		open_event(Type::CandyRush, /*is_deluxe=*/true);
		go_back();
		CHECK((!popup() && !Lucky::IsActive()));

		const double gems = balance(CurrencyType::Premium);
		open_event(Type::CandyRush, /*is_deluxe=*/true);
		tap(popup(), "on_purchase_click", 0.2);
		go_back(); // collects, now that it is paid for
		CHECK((balance(CurrencyType::Premium) == gems - 9 && Lucky::NumDeluxe() == 1));
		CHECK(Lucky::ActiveSecondsRemaining() > 85);
	});
}

TEST_CASE("lucky: another box comes after a declined event")
{
	play_unlocked([] {
		allow_boosts();
		run_until([] { return bool(BoardManager::get_lucky_event_box()); }, 300);
		open_event(Type::CandyRush, /*is_deluxe=*/true);
		tap(popup(), "on_decline_click", 1);
		REQUIRE_FALSE(popup());
		BoardManager::add_sockets(3);
		run_until([] { return bool(BoardManager::get_lucky_event_box()); }, 400);
	});
}

TEST_CASE("lucky: a declined event does not return after a restart")
{
	GameFolder folder;
	folder.play([] {
		run_to_habitat();
		allow_boosts();
		open_event(Type::CandyRush, /*is_deluxe=*/true);
		tap(popup(), "on_decline_click", 1);
	});
	folder.play([] {
		run_to_habitat();
		run_for(3);
		CHECK_FALSE(BoardManager::get_lucky_event_box());
	});
}

TEST_CASE("lucky: the popup returns with its event however the video ends, boosted only if it was watched")
{
	const struct {
		std::string name;
		AdOutcome loading;
		void (*play)();
		double factor;
	} CASES[] = {
	    {"watched", AdOutcome::Works, &watch_video, 5},
	    {"closed early", AdOutcome::Works, &close_video_early, 1},
	    {"failed", AdOutcome::Fails, [] {}, 1},
	    {"timed out", AdOutcome::Hangs, [] {}, 1},
	};
	for (const auto& each : CASES) {
		CAPTURE(each.name);
		GameFolder().play([&] {
			start_ads();
			run_to_habitat();
			allow_boosts();
			const auto event = open_event(Type::CurrencySoft);
			const double amount = event->Amount();
			const double cash = balance(CurrencyType::Soft);
			set_ad_outcome(AdStep::LoadVideo, each.loading);
			tap(popup(), "on_watch_video_click", 0.2);
			CHECK(!popup());
			each.play();
			run_until([] { return PopupManager::is_any_active(); });
			run_for(0.5);
			if (!popup()) go_back(); // the notice that no video was ready
			REQUIRE(PopupLuckyEvent::LuckyEvent() == event);
			Main::save(); // grants what the video has paid for
			CHECK(balance(CurrencyType::Soft) == cash + (each.factor > 1 ? amount * each.factor : 0));
			collect();
			CHECK(balance(CurrencyType::Soft) == cash + amount * each.factor);
		});
	}
}

// FILM=/tmp/film tests --no-skip -tc="pictures of the lucky events"
TEST_CASE("pictures of the lucky events" * doctest::skip())
{
	play_unlocked([] {
		const char* const folder = std::getenv("FILM");
		Film film(folder ? folder : "/tmp/film", 720, 1280);
		add_animals();
		Lucky::schedule_next_event();
		run_for(3);
		film.shoot("box");
		tap_box();
		film.shoot("first");
		collect();
		allow_boosts();
		BoardManager::create_candy(CandyManager::get_definition(1), 3, CandySource::UnitTest);
		for (const Type type :
		     {Type::CurrencySoft, Type::CurrencyPremium, Type::CandyPlural, Type::Egg, Type::AnimalMaturation,
		      Type::AutoMerge, Type::AnimalProfit, Type::CandyRush}) {
			const std::string name(EnumHelper::get_string(type));
			const auto event = open_event(type, /*is_deluxe=*/type == Type::CandyRush);
			film.shoot(name);
			if (type == Type::AutoMerge || type == Type::CandyRush) {
				tap(popup(), "on_purchase_click", 0.2);
				run_for(0.5);
				film.shoot(name + "_bought");
			}
			collect();
			if (event->IsInstant() || type == Type::AnimalMaturation) continue;
			run_for(type == Type::AnimalProfit ? 8 : 2);
			film.shoot(name + "_running");
			Lucky::complete_lucky_event();
			run_for(1);
		}
	});
}

// How the board shows its objects, and how it reacts to touches.
#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/sound_recipe.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/button.h"
#include "framework/services/session/network_state_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_video_not_ready.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/app/main.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/board/ui/widget_queued_objects.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/egg_source.h"
#include "game/enums/open_type.h"
#include "game/enums/ui_source.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/screens/screen_map.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/framework/services/session/fake_time_servers.h"
#include "tests/game/board/board_fixture.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/game_run.h"
#include "tests/support/touch.h"

#include <cmath>

using namespace game;
using engine::Vec2;
using enum WidgetBoardObjectState;

namespace {

WidgetBoard& board() { return *HUD::Bottom()->Board(); }
WidgetBoardSocket& shown_socket(int index) { return *board().sockets()[size_t(index)]; }
Vec2 place_of(int index) { return Player::place_of(shown_socket(index).object()); }
Vec2 place_of_widget(int index) { return Player::place_of(shown_socket(index).WidgetObject()->object()); }

void play(const std::function<void()>& script)
{
	GameFolder().play([&] {
		run_to_habitat();
		run_until([] { return ScreenHabitat::IsScreenIdle() && BoardManager::get_egg(); });
		BoardManager::remove(BoardManager::get_egg(), HabitatType::Invalid); // the first egg
		script();
	});
}

Ptr<Candy> s_sold;
void on_candy_sold_listener(const Ptr<Candy>& candy, const CurrencyDelta&) { s_sold = candy; }

} // namespace

TEST_CASE("the number of cells decides whether they form columns of two, a zigzag or rows of six")
{
	play([] {
		const auto places = [](int count) {
			BoardManager::add_sockets(count - BoardManager::NumSockets());
			std::vector<Vec2> all;
			for (int index = 0; index < count; ++index) {
				const auto place = shown_socket(index).object().position() / 53.f; // a quarter of its height
				all.push_back({place.x, place.y});
				const float half = shown_socket(index).object().world().scale.x * 640 * 101;
				// The cell stays inside the screen, also when a merge enlarges it.
				CHECK(std::abs(place_of(index).x) + half <= 320);
			}
			return all;
		};
		using Places = std::vector<Vec2>;
		CHECK(places(4) == Places{{-1, -1}, {-1, 1}, {1, -1}, {1, 1}});
		CHECK(places(5) == Places{{-2, -1}, {-1, 1}, {0, -1}, {1, 1}, {2, -1}});
		CHECK(places(6) == Places{{-2, -1}, {-2, 1}, {0, -1}, {0, 1}, {2, -1}, {2, 1}});
		const Places thirteen = places(13), eighteen = places(18);
		CHECK(thirteen[0] == Vec2{-5, -2});
		CHECK(thirteen[11] == Vec2{5, 0});
		CHECK(thirteen[12] == Vec2{0, 2});
		CHECK(eighteen[12] == Vec2{-5, 2});
		CHECK(eighteen[17] == Vec2{5, 2});
	});
}

TEST_CASE(
    "a dragged candy follows the finger in the same frame, and glides back when dropped outside the cells")
{
	play([] {
		BoardGame::put(0, 1);
		BoardGame::put(1, 1);
		run_for(1);
		const Vec2 start = place_of(0) + Vec2{20, 10};
		Player::press(start);
		Player::move(start + Vec2{100, 0});
		CHECK(shown_socket(0).State() == Dragging);
		CHECK(shown_socket(0).HasGhost());
		run_for(0.2); // its middle is under the finger now
		CHECK((place_of_widget(0) - start - Vec2{100, 0}).length() < 3);
		const Vec2 before = place_of_widget(0);
		Player::move(start + Vec2{130, 350});
		CHECK((place_of_widget(0) - before - Vec2{30, 350}).length() < 0.1f);
		Player::release();
		run_for(0.05);
		CHECK(shown_socket(0).State() == ReturnToSocket);
		run_for(0.3);
		CHECK(shown_socket(0).State() == Resting);
		CHECK((place_of_widget(0) - place_of(0)).length() < 0.1f);
		CHECK_FALSE(shown_socket(0).HasGhost());
	});
}

TEST_CASE("buying and dragging a candy play their sounds, and the purchase is counted")
{
	play([] {
		const auto is_heard = [](SoundType type) {
			const auto* const player = SoundManager::get_audio_player(type, /*looping=*/false);
			return player && player->is_playing();
		};
		Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
		CHECK(is_heard(SoundType::EventProductPurchase));
		CHECK(SaveSystem::get_int("Statistics::NumPurchaseCandy") == 1);
		run_for(1);
		const auto candy = BoardManager::find<Candy>();
		REQUIRE(candy);
		Player::press(place_of(candy->SocketIndex()));
		Player::move(place_of(candy->SocketIndex()) + Vec2{80, 0});
		CHECK(is_heard(SoundType::UICandyDrag));
		Player::release();
	});
}

TEST_CASE("a combo raises its merges, and all keep to the white keys, like the music")
{
	play([] {
		PlayerManager::set_Level(20);
		float pitch = 1;
		for (int merge = 0; merge < 13; ++merge) {
			CAPTURE(merge);
			for (const int index : {0, 1}) {
				BoardManager::remove(
				    std::dynamic_pointer_cast<Candy>(BoardGame::socket(index)->BoardObject()));
				BoardGame::put(index, 1);
			}
			run_for(0.1);
			BoardManager::move_object(BoardGame::socket(0)->BoardObject(), BoardGame::socket(1));
			run_for(0.35); // so quickly that nothing else appears on the board
			const auto* const player = SoundManager::get_audio_player(SoundType::UICandyMerge, false);
			REQUIRE(player);
			CHECK(player->pitch() >= pitch);
			pitch = player->pitch();
			for (const engine::SoundNotes& part : player->clip()->recipe().notes)
				for (const engine::SoundNote& note : part.notes) {
					const float key = note.pitch + 12 * std::log2(pitch);
					CHECK(std::abs(key - std::round(key)) < 0.2f);
					CHECK("C-D-EF-G-A-B"[std::lround(key) % 12] != '-');
				}
			SoundManager::stop_sound(SoundType::UICandyMerge);
		}
		CHECK(pitch > 1.2f);
	});
}

TEST_CASE("the buy button shows the new candy at its size when the board was left while it appeared")
{
	play([] {
		PlayerManager::set_Level(10);
		run_for(1);
		auto& button = *HUD::Bottom()->object().in_children<WidgetProductCandyQuickBuy>();
		for (const double seconds : {0.1, 0.2}) {
			CAPTURE(seconds);
			CandyManager::change_quick_buy(
			    CandyManager::QuickBuy() > PlayerManager::get_candy_level_min() ? -1 : 1);
			run_for(seconds);
			ScreenManager::show<ScreenMap>({UISource::DebugMenu});
			run_for(2);
			run_to_habitat();
			run_for(1);
			const auto candy = button.object().in_children<WidgetCandyInfo>(/*with_inactive=*/false);
			REQUIRE(candy);
			CHECK(candy->object().scale().x == doctest::Approx(1));
		}
	});
}

TEST_CASE("a merge takes half a second, and the cells are correct after every interruption")
{
	play([] {
		const auto merge = [] {
			for (int index = 0; index < 4; ++index)
				BoardManager::remove(
				    std::dynamic_pointer_cast<Candy>(BoardGame::socket(index)->BoardObject()));
			BoardGame::put(0, 1);
			BoardGame::put(1, 1);
			run_for(1);
			Player::drag(place_of(0), place_of(1));
			REQUIRE(shown_socket(1).State() == CandyMerging);
			CHECK(shown_socket(1).get_widget<WidgetCandy>()->Level() == 1);
			CHECK(board().IsBusy());
		};
		const auto check_result = [] {
			CHECK(shown_socket(0).WidgetObject() == nullptr);
			REQUIRE(shown_socket(1).State() == Resting);
			CHECK(shown_socket(1).get_widget<WidgetCandy>()->Level() == 2);
			CHECK_FALSE(board().IsBusy());
		};
		merge();
		run_for(0.33);
		CHECK(shown_socket(1).get_widget<WidgetCandy>()->Level() == 2);
		run_for(0.2);
		check_result();

		merge();
		board().pause(&board());
		check_result();
		board().unpause(&board());

		merge(); // The merged candy leaves for the queue at once.
		BoardManager::on_board_socket_free_up_event(*BoardGame::socket(1));
		run_for(0.05);
		check_result();

		merge();
		HUD::Bottom()->toggle_board(false);
		HUD::Bottom()->toggle_board(true);
		run_for(0.05);
		check_result();

		merge(); // The merged candy is merged again at once.
		BoardGame::put(2, 2);
		run_for(0.05);
		BoardManager::move_object(BoardGame::socket(1)->BoardObject(), BoardGame::socket(2));
		run_for(1);
		CHECK(board().object().all_in_children<WidgetCandy>(/*with_inactive=*/false).size() == 1);
	});
}

TEST_CASE("a player who builds a chain need not wait until a merge has been shown")
{
	play([] {
		PlayerManager::set_Level(20);
		const auto check_chain = [](std::vector<std::pair<int, int>> drags, double pause) {
			CAPTURE(pause);
			BoardGame::fill({1, 1, 2, 3});
			run_for(1);
			for (const auto& [from, to] : drags) {
				Player::drag(place_of(from), place_of(to), 1);
				run_for(pause);
			}
			run_for(1);
			REQUIRE(BoardManager::get_candy().size() == 1);
			const Ptr<Candy> last = BoardManager::get_candy()[0];
			CHECK(board().get_widget_candy(last)->Level() == 4);
			BoardManager::remove(last);
		};
		for (const double pause : {0., 0.1, 0.25, 0.45, 0.65}) {
			check_chain({{0, 1}, {1, 2}, {2, 3}}, pause); // each result is dragged on
			check_chain({{0, 1}, {2, 1}, {3, 1}}, pause); // the next candy is dropped on each result
		}

		BoardGame::fill({1, 1});
		run_for(1);
		Player::drag(place_of(0), place_of(1));
		Player::click(place_of(1));
		CHECK(shown_socket(1).State() == CandyMerging); // A tap does not cut the merge short.
		Player::press(place_of(1));
		run_for(1);
		CHECK(shown_socket(1).State() == Resting); // A touch that has not moved picks nothing up.
		Player::move(place_of(3), 5);
		CHECK(shown_socket(1).State() == Dragging);
		Player::release();
	});
}

TEST_CASE("a candy can be dragged, and merged with, as soon as its cell has it, however it gets there")
{
	play([] {
		struct {
			std::string name;
			std::function<void()> bring; // one candy
		} const ways[] = {
		    {"bought", [] { Player::click(*HUD::Bottom()->TransformWidgetQuickBuy()); }},
		    {"out of a box",
		     [] {
			     BoardManager::create_candy_box(BoardGame::socket(0), CandyManager::get_definition(1),
			                                    CandySource::Random);
			     run_for(1);
			     Player::click(place_of(0));
		     }},
		    {"moved",
		     [] {
			     BoardGame::put(1, 1);
			     run_for(1);
			     Player::drag(place_of(1), place_of(0));
		     }},
		    {"returned",
		     [] {
			     BoardGame::put(0, 1);
			     run_for(1);
			     Player::drag(place_of(0), place_of(0) + Vec2{0, 500});
		     }},
		};
		for (const auto& way : ways) {
			CAPTURE(way.name);
			way.bring();
			REQUIRE(BoardManager::get_candy().size() == 1);
			const int from = BoardManager::get_candy()[0]->SocketIndex(), to = from == 3 ? 2 : 3;
			Player::press(place_of(from));
			Player::move(place_of(to));
			CHECK(shown_socket(from).State() == Dragging);
			CHECK((place_of_widget(from) - place_of(to)).length() < 3);
			Player::release();
			run_for(1);
			CHECK(shown_socket(to).State() == Resting);
			REQUIRE(BoardManager::get_candy().size() == 1);
			BoardManager::remove(BoardManager::get_candy()[0]);

			BoardGame::put(3, 1);
			way.bring();
			Player::drag(place_of(3), place_of(BoardManager::get_candy()[0]->SocketIndex()), 1);
			run_for(1);
			REQUIRE(BoardManager::get_candy().size() == 1);
			CHECK(BoardManager::get_candy()[0]->Level() == 2); // The next candy was dropped on it at once.
			BoardManager::remove(BoardManager::get_candy()[0]);
		}

		BoardGame::put(0, 1);
		Player::press(place_of(0));
		open<PopupQuitGame>();
		Player::move(place_of(3));
		CHECK(shown_socket(0).State() == Resting); // The popup covers it.
		Player::release();
	});
}

TEST_CASE("removing a candy while it is dragged removes only that one, and the next drag works")
{
	play([] {
		const auto candy = BoardGame::put(0, 1);
		BoardGame::put(1, 1);
		run_for(1);
		Player::press(place_of(0));
		Player::move(place_of(1), 10);
		BoardManager::remove(candy);
		CHECK(WidgetCandy::Current() == nullptr);
		Player::release();
		run_for(0.5);
		CHECK(BoardManager::get_candy().size() == 1);
		Player::drag(place_of(1), place_of(3));
		CHECK(BoardGame::socket(3)->BoardObject());
	});
}

TEST_CASE("a candy returns to its cell when the touch that drags it is cancelled, wherever it is")
{
	play([] {
		const auto candy = BoardGame::put(0, 1);
		BoardGame::put(1, 1);
		run_for(1);
		for (const int target : {1, 3}) { // a cell with its equal, and an empty one
			Player::press(place_of(0));
			Player::move(place_of(target), 20);
			engine::Input::current().cancel(); // as when another window takes the focus
			run_for(1);
			CHECK(BoardManager::get_candy().size() == 2);
			CHECK(candy->SocketIndex() == 0);
			CHECK(shown_socket(0).State() == Resting);
		}
	});
}

TEST_CASE("a candy box or an egg that is tapped while it arrives opens at once")
{
	play([] {
		BoardManager::create_candy_box(BoardGame::socket(0), CandyManager::get_definition(2),
		                               CandySource::Random);
		run_for(0.2);
		REQUIRE(shown_socket(0).State() == Spawning);
		Player::click(place_of(0));
		CHECK(shown_socket(0).State() == BoxOpening);
		run_for(0.5);
		CHECK(shown_socket(0).get_widget<WidgetCandy>());

		const Ptr<Egg> egg = BoardManager::create_egg(EggSource::Random);
		run_for(0.2);
		REQUIRE(shown_socket(egg->SocketIndex()).State() == Spawning);
		Player::click(place_of(egg->SocketIndex()));
		run_until([] { return ScreenManager::is_active<ScreenEggHatch>(); }, 3);
	});
}

TEST_CASE("a candy box opens when it is tapped, or by itself after three seconds")
{
	play([] {
		const auto put_box = [](int index) {
			BoardManager::create_candy_box(BoardGame::socket(index), CandyManager::get_definition(2),
			                               CandySource::Random);
		};
		put_box(0);
		CHECK(shown_socket(0).State() == Spawning);
		run_for(1);
		CHECK(shown_socket(0).State() == Resting);
		Player::click(place_of(0));
		CHECK(shown_socket(0).State() == BoxOpening);
		run_for(0.5);
		CHECK(shown_socket(0).get_widget<WidgetCandy>());

		put_box(1);
		run_for(3.2);
		CHECK(shown_socket(1).State() == Resting);
		run_for(1);
		CHECK(shown_socket(1).get_widget<WidgetCandy>());
	});
}

TEST_CASE("a candy box that offers an upgrade opens once the player has answered")
{
	play([] {
		FakeTimeServers servers;
		run_until([] { return hadrix::NetworkStateManager::isConnected(); });
		BoardManager::create_candy_box(CandyBoxType::VideoUpgrade, CandySource::Random);
		const int index = BoardManager::get_candy_box()->SocketIndex();
		const auto answer = [&](const char* action) {
			run_until([] { return PopupManager::is_active("PopupCandyUpgrade"); }, 6); // by itself
			run_for(0.5);
			tap(PopupManager::get("PopupCandyUpgrade"), action);
			run_until([] { return !PopupManager::is_any_active(); });
		};
		answer("on_claim_click");
		run_until([&] { return shown_socket(index).get_widget<WidgetCandy>(); });
		CHECK(BoardManager::get_candy().size() == 1);
		CHECK(BoardManager::get_candy()[0]->CandySource() == CandySource::VideoUpgradeDecline);

		BoardManager::create_candy_box(CandyBoxType::VideoUpgrade, CandySource::Random);
		answer("on_watch_video_click");
		IncentivizeManager::on_incent_complete_event(IncentType::VideoCandyBoxUpgrade, 1);
		run_for(8);
		CHECK(BoardManager::get_candy().size() == 4);
		CHECK(QueueManager::NumCandy() == 13);
	});
}

TEST_CASE("nothing opens by itself over a candy that the player holds")
{
	play([] {
		go_online();
		BoardGame::put(0, 1);
		BoardManager::create_candy_box(CandyBoxType::VideoUpgrade, CandySource::Random);
		run_for(1);
		Player::press(place_of(0));
		Player::move(place_of(3));
		run_for(6);
		CHECK_FALSE(PopupManager::is_any_active());
		Player::release();
		run_until([] { return PopupManager::is_active("PopupCandyUpgrade"); }, 2);
		run_for(0.5);
		tap(PopupManager::get("PopupCandyUpgrade"), "on_claim_click", 2);

		Player::press(place_of(3));
		Player::move(place_of(0));
		PopupVideoNotReady::IsPending() = true;
		PopupManager::queue_pending_popups(UISource::DebugMenu, 0.1);
		run_for(3);
		CHECK_FALSE(PopupManager::is_any_active());
		Player::release();
		run_until([] { return PopupManager::is_active<PopupVideoNotReady>(); }, 2);
		PopupManager::dismiss_all();
		run_for(1);

		Player::press(place_of(0));
		Player::move(place_of(3));
		const auto reward = std::make_shared<RewardCurrency>(CurrencyType::Treat, 1, RewardSource::Debug);
		ScreenManager::queue_rewards(std::make_shared<RewardBundle>(reward), UISource::DebugMenu);
		run_for(3);
		CHECK_FALSE(ScreenManager::is_active<ScreenRewards>());
		Player::release();
		run_until([] { return ScreenManager::is_active<ScreenRewards>(); }, 2);
	});
}

TEST_CASE("the back key declines the upgrade of a candy box, and its popup does not return")
{
	play([] {
		go_online();
		BoardManager::create_candy_box(CandyBoxType::VideoUpgrade, CandySource::Random);
		run_until([] { return PopupManager::is_active("PopupCandyUpgrade"); }, 6);
		run_for(0.5);
		Player::tap(engine::Key::Escape);
		run_for(6);
		CHECK_FALSE(PopupManager::is_any_active());
		REQUIRE(BoardManager::get_candy().size() == 1);
		CHECK(BoardManager::get_candy()[0]->CandySource() == CandySource::VideoUpgradeDecline);
	});
}

TEST_CASE("a candy that is dropped on its equal at the highest merge level returns, and a text says why")
{
	play([] {
		const auto merge_highest = [] {
			const int highest = PlayerManager::get_merge_level_max();
			BoardGame::fill({highest, highest});
			run_for(1);
			const Ptr<BoardObject> candy = BoardGame::socket(0)->BoardObject();
			Player::drag(place_of(0), place_of(1));
			run_for(0.5);
			CHECK(BoardGame::socket(0)->BoardObject() == candy);
		};
		merge_highest();
		CHECK(shows(engine::Loop::current().root(), "Highest level for now"));
		run_for(2); // one rising text at a time
		PlayerManager::set_Level(PlayerManager::MaxLevel());
		merge_highest();
		CHECK(shows(engine::Loop::current().root(), "There is no bigger candy"));
	});
}

TEST_CASE("a candy dropped on the sell area is paid for and counts for the next egg, and the event names it")
{
	play([] {
		PlayerManager::set_Level(EggManager::PlayerLevelRequirement()); // selling unlocks with the eggs
		BoardGame::fill({1, 2, 3, 4}); // selling is offered when nothing merges
		const auto candy = std::dynamic_pointer_cast<Candy>(BoardGame::socket(0)->BoardObject());
		run_for(1);
		CandyManager::on_candy_sold_event.add<&on_candy_sold_listener>();
		const double coins = CurrencyManager::get_amount(CurrencyType::Soft);
		const double egg_points = CurrencyManager::get_amount(CurrencyType::EggPoint);
		Player::press(place_of(0));
		Player::move(place_of(1), 2);
		REQUIRE(HUD::Bottom()->TransformWidgetCandySell()->active_in_hierarchy()); // at once
		Player::move(Player::place_of(*HUD::Bottom()->TransformWidgetCandySell()), 2);
		Player::release();
		CHECK(BoardGame::socket(0)->IsEmpty());
		CHECK(CurrencyManager::get_amount(CurrencyType::Soft) > coins);
		CHECK(CurrencyManager::get_amount(CurrencyType::EggPoint) > egg_points);
		CHECK(std::exchange(s_sold, nullptr) == candy);
	});
}

TEST_CASE(
    "the queue display shows the number of candies and a full queue, and a free cell takes a candy from it")
{
	play([] {
		const auto shown_texts = [] {
			run_for(1);
			std::string texts;
			const auto queue = HUD::Top()->object().in_children<WidgetQueuedObjects>();
			for (const auto* const label : queue->object().all_in_children<engine::UILabel>(false))
				texts += label->text() + " ";
			return texts;
		};
		BoardGame::fill({1, 2, 1, 2});
		const auto definition = CandyManager::get_definition(2);
		QueueManager::enqueue(definition, 998, CandySource::Enqueue);
		CHECK(shown_texts() == "998 ");
		QueueManager::enqueue(definition, CandySource::Enqueue);
		CHECK(shown_texts() == "999 Full ");
		for (int tap = 0; tap < 2; ++tap) {
			Player::click(HUD::Top()->object().in_children<WidgetQueuedObjects>()->object());
			run_for(0.1);
		}
		CHECK(hud_test::flying_texts() == "The board is full");

		Player::drag(place_of(0), place_of(2));
		run_until([] { return QueueManager::NumCandy() == 998; }, 5);
		const auto box = std::dynamic_pointer_cast<CandyBox>(BoardGame::socket(0)->BoardObject());
		CHECK((box && box->Level() == 2));
		CHECK(shown_texts() == "998 ");
	});
}

TEST_CASE("a candy that changes its cell while the board ignores input can be dragged afterwards")
{
	play([] {
		const auto candy = BoardGame::put(0, 1);
		run_for(1);
		board().disable_input(&board());
		BoardManager::move_object(candy, BoardGame::socket(3));
		run_for(1);
		CHECK(shown_socket(3).WidgetObject()->IsInputDisabled());
		board().enable_input(&board());
		Player::drag(place_of(3), place_of(0));
		CHECK(candy->SocketIndex() == 0);
	});
}

TEST_CASE("after the device's clock was set back during play, animals still earn and candy boxes still come")
{
	play([] {
		PlayerManager::set_Level(CandyManager::PlayerLevelRequirementRandomCandy());
		AnimalManager::create_animal(AnimalType::Tiger, AnimalSource::Debug);
		run_for(1);
		BoardManager::remove(BoardGame::put(0, 1)); // A removal begins a short pause.
		const int32_t empty = BoardManager::get_num_empty_sockets();
		const double coins = CurrencyManager::get_amount(CurrencyType::Soft);
		engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(-3600));
		run_for(30);
		CHECK(CurrencyManager::get_amount(CurrencyType::Soft) > coins);
		CHECK(BoardManager::get_num_empty_sockets() < empty);
	});
}

// Random touches on the board and in the habitat. The test prints its seed; SEED=... repeats a run, and
// MINUTES=... sets the playing time.
#include "engine/core/random.h"
#include "engine/ui/touch/button.h"
#include "engine/ui/touch/drag_item.h"
#include "engine/values/date.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/app/main.h"
#include "game/board/ui/widget_candy.h"
#include "game/board/ui/widget_candy_box.h"
#include "game/board/ui/widget_candy_sell.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/ui/popup_lucky_event.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/popup_manager.h"
#include "tests/game/board/board_fixture.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/game_run.h"
#include "tests/support/touch.h"

#include <cstdlib>
#include <sstream>

using namespace game;
using engine::Loop;
using engine::Vec2;

namespace {

WidgetBoard& board() { return *HUD::Bottom()->Board(); }
WidgetBoardSocket& shown_socket(int index) { return *board().sockets()[size_t(index)]; }

// Returns the object in each cell according to the rules of the board, not to what is drawn.
std::string describe_rules()
{
	std::string text;
	for (int index = 0; index < BoardManager::NumSockets(); ++index) {
		const auto object = BoardManager::get_socket(index)->BoardObject();
		text += object ? std::string(object->SaveKeyBase()) + std::to_string(object->Level()) + " " : "- ";
	}
	return text;
}

// Makes random moves by touch, and checks the board between them.
class BoardPlayer {
public:
	explicit BoardPlayer(uint32_t seed) : m_random(seed) {}

	// Closes the popup of a candy box without watching its video, and collects a lucky event with the back
	// key.
	static void answer_popup()
	{
		run_for(0.5);
		for (const char* const name : {"PopupCandyUpgrade", "PopupDailyReward"})
			if (PopupBase* const popup = PopupManager::get(name)) tap(popup, "on_claim_click");
		if (PopupManager::get<PopupLuckyEvent>()) Player::tap(engine::Key::Escape);
		run_for(0.5);
	}

	void play(double seconds)
	{
		const double end = Loop::current().time().now + seconds;
		while (Loop::current().time().now < end) {
			habitat_test::remove_eggs(); // Feeding earns eggs, and a tap on one opens the hatch screen.
			do_something();
			if (!ScreenManager::is_active<ScreenHabitat>())
				return_to_habitat(); // A tap has opened another screen from an animal's menu.
			if (m_random.range(0, 4) == 0) check_idle_board();
			if (m_random.range(0, 12) == 0) habitat_test::check_sockets_show_the_save();
		}
		habitat_test::check_sockets_show_the_save();
		check_idle_board();
	}

private:
	void do_something()
	{
		if (PopupManager::is_any_active()) return answer_popup();
		if (m_random.range(0, 5) == 0) return do_something_with_animals();
		const int what = m_random.range(0, 100);
		if (what < 55) return drag(any_place(), any_place());
		if (what < 70) return merge();
		if (what < 80) return Player::click(any_place());
		if (what < 86) return buy();
		if (what < 90) return sell();
		if (what < 92) return leave_for_a_moment();
		if (what < 94) return hide_the_board();
		if (what < 96) return receive_gifts();
		run_for(m_random.range(0.f, 3.f));
	}

	// These moves do not wait until the animals have finished eating, rolling or walking.
	void do_something_with_animals()
	{
		const int what = m_random.range(0, 100);
		if (what < 45) return feed();
		if (what < 75) return drag(any_animal(), any_animal());
		if (what < 82) return tap_an_animal();
		if (what < 91) return change_habitat();
		look_at_the_collection();
	}

	Vec2 any_animal()
	{
		const WidgetHabitatSocket& socket = habitat_test::socket(m_random.range(0, 5));
		return Player::place_of(socket.WorldObjectAnimal() ? socket.WorldObjectAnimal()->object()
		                                                   : socket.object());
	}

	void feed()
	{
		if (const auto candy = BoardManager::find_candy_max(1))
			drag(place_of(candy->SocketIndex()), any_animal());
	}

	void tap_an_animal()
	{
		Player::click(any_animal());
		run_for(m_random.range(0.f, 0.5f));
		Player::click({0, 440});
	}

	// Starts to drag a candy or an animal and does not release it, or does nothing.
	void begin_drag()
	{
		const int what = m_random.range(0, 3);
		if (what == 0) return;
		Player::press(what == 1 ? any_place() : any_animal());
		Player::move(any_animal(), m_random.range(1, 12));
	}

	void change_habitat()
	{
		begin_drag();
		const HabitatType habitat =
		    m_random.range(0, 2) ? HabitatType::GrasslandMeadow : HabitatType::DesertCactus;
		ScreenManager::show<ScreenHabitat>({habitat, UISource::DebugMenu});
		Player::step(m_random.range(1, 16));
		if (m_random.range(0, 3) == 0) look_at_the_collection();
		Player::release();
		habitat_test::wait_for_habitat();
	}

	void look_at_the_collection()
	{
		if (ScreenHabitat::IsScreenIdle() && HUD::Bottom()->IsBoardIdle()) begin_drag();
		ScreenManager::show<ScreenAnimalInventory>({UISource::DebugMenu});
		run_for(m_random.range(0.1f, 1.f));
		Player::release();
		return_to_habitat();
	}

	static void return_to_habitat()
	{
		ScreenManager::show<ScreenHabitat>({UISource::DebugMenu});
		Player::step(2);
		habitat_test::wait_for_habitat();
	}

	Vec2 place_of(int index) const { return Player::place_of(shown_socket(index).object()); }
	Vec2 any_place()
	{
		const Vec2 beside{m_random.range(-60.f, 60.f), m_random.range(-60.f, 60.f)};
		return place_of(m_random.range(0, BoardManager::NumSockets())) + beside;
	}

	// Drags at a random speed, and sometimes by way of another cell.
	void drag(Vec2 from, Vec2 to)
	{
		Player::press(from);
		if (m_random.range(0, 4) == 0) Player::move(any_place(), m_random.range(1, 20));
		Player::move(to, m_random.range(1, 20));
		Player::release();
	}

	void merge()
	{
		const auto [candy, other] = BoardManager::find_merge_pair();
		if (!candy) return;
		const bool must_merge = is_idle() && candy->Level() < PlayerManager::get_merge_level_max();
		const int level = candy->Level(), target = other->SocketIndex();
		drag(place_of(candy->SocketIndex()), place_of(target));
		if (must_merge && !PopupManager::is_any_active())
			CHECK(BoardManager::get_socket(target)->BoardObject()->Level() > level);
	}

	void buy()
	{
		const double price =
		    ProductCandy::get_price(CandyManager::DefinitionQuickBuy(), CurrencyType::Soft).Amount();
		CurrencyManager::add_amount(CurrencyType::Soft, price, CurrencySource::Debug);
		Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
	}

	void sell()
	{
		const int index = m_random.range(0, BoardManager::NumSockets());
		const auto candy = std::dynamic_pointer_cast<Candy>(BoardManager::get_socket(index)->BoardObject());
		const bool was_idle = is_idle();
		Player::press(place_of(index));
		Player::move(any_place(), 15);
		Player::move(Player::place_of(*HUD::Bottom()->TransformWidgetCandySell()), 5);
		const bool must_sell = was_idle && candy && EggManager::IsUnlocked() &&
		                       HUD::Bottom()->TransformWidgetCandySell()->active_in_hierarchy();
		Player::release();
		if (must_sell && !PopupManager::is_any_active())
			CHECK(BoardManager::get_socket(index)->BoardObject() != candy);
	}

	// On a full board, the candies go to the queue, and the currency box sends the lowest candy there.
	void receive_gifts()
	{
		const int amount = m_random.range(1, 8);
		if (m_random.range(0, 2))
			BoardManager::create_candy(CandyManager::get_definition_random(CandyType::Default), amount,
			                           CandySource::Reward);
		else
			BoardManager::create_currency_box({CurrencyType::Soft, 100.0 * amount, CurrencySource::Debug});
		run_for(m_random.range(0.f, 1.f));
	}

	void leave_for_a_moment()
	{
		Loop::current().pause(true);
		run_for(0.5);
		Loop::current().pause(false);
		run_for(0.5);
	}

	void hide_the_board()
	{
		if (m_random.range(0, 2)) Player::press(any_place()), Player::move(any_place());
		HUD::Bottom()->toggle_board(false);
		run_for(0.3);
		Player::release();
		HUD::Bottom()->toggle_board(true);
		run_for(0.5);
	}

	static bool is_idle()
	{
		if (board().IsBusy() || !board().IsIdle() || board().IsPaused() || WidgetCandy::Current())
			return false;
		for (int index = 0; index < BoardManager::NumSockets(); ++index)
			if (const auto state = shown_socket(index).State();
			    state != WidgetBoardObjectState::Resting && state != WidgetBoardObjectState::Invalid)
				return false;
		return true;
	}

	void check_idle_board()
	{
		run_until([] { return is_idle(); }, 10);
		const std::string rules = describe_rules();
		CAPTURE(rules);
		int shown = 0;
		for (int index = 0; index < BoardManager::NumSockets(); ++index) {
			CAPTURE(index);
			const auto object = BoardManager::get_socket(index)->BoardObject();
			WidgetBoardObject* const widget = shown_socket(index).WidgetObject();
			REQUIRE(bool(widget) == bool(object));
			CHECK_FALSE(shown_socket(index).HasGhost());
			if (!widget) continue;
			++shown;
			CHECK(widget->BoardObject() == object);
			CHECK(widget->is_enabled());
			CHECK(widget->object().scale().x == doctest::Approx(1));
			CHECK((Player::place_of(widget->object()) - place_of(index)).length() < 0.1f);
			const auto item = widget->object().get<engine::UIDragDropItem>();
			CHECK((item && item->is_interactable()) == object->CanMove());
		}
		int alive = 0;
		for (const auto* const widget : board().object().all_in_children<WidgetBoardObject>(false))
			alive += widget->State() != WidgetBoardObjectState::Invalid;
		REQUIRE(alive == shown);
	}

	engine::Random m_random;
};

// Checks that everything that the previous launch left on the board is still in its cell. Cells that were
// empty may have got a box since then.
void check_same_board(const std::string& before)
{
	std::istringstream then(before), now(describe_rules());
	CAPTURE(before);
	CAPTURE(now.str());
	for (std::string was, is; then >> was && now >> is;) CHECK((was == is || was == "-"));
}

} // namespace

TEST_CASE("under random touches, every cell of the board shows the object that is in it")
{
	const char *const wanted_seed = std::getenv("SEED"), *const minutes = std::getenv("MINUTES");
	const uint32_t seed = wanted_seed ? uint32_t(std::atoi(wanted_seed)) : 1;
	const double seconds = minutes ? std::atof(minutes) * 60 : 240;
	MESSAGE("seed " << seed);
	GameFolder folder;
	constexpr int LEVELS[] = {8, 14, 30, 40}; // which the player reaches at the end of each session
	for (const int level : LEVELS) {
		folder.play([&] {
			// A seed repeats its run only at the same time of day.
			engine::Date::set_utc_now(engine::Date::parse("2026-03-04T12:00:00Z"));
			engine::Random::global().set_seed(seed + uint32_t(level));
			habitat_test::stock(HabitatType::GrasslandMeadow, 3);
			habitat_test::stock(HabitatType::DesertCactus, 4);
			PlayerManager::set_Level(CandyManager::PlayerLevelRequirementRandomCandy());
			EggManager::set_ActiveObjective(nullptr); // an earned egg would lead to the hatch screen
			run_to_habitat();
			// Screens are made on their first show, which takes some frames. A move in these frames would
			// touch the board although another screen is about to cover it.
			ScreenManager::instantiate<ScreenAnimalInventory>();
			ScreenManager::instantiate<ScreenAnimalInfo>();
			if (const auto before = engine::read_file(engine::data_folder() + "/before"))
				check_same_board(*before);
			BoardPlayer(seed + uint32_t(level)).play(seconds / std::size(LEVELS));

			// New candies still appear after the random moves.
			while (!BoardManager::has_empty_socket()) BoardManager::remove(BoardManager::find_candy_min());
			const int empty = BoardManager::get_num_empty_sockets();
			for (int i = 0; i < 9 && BoardManager::get_num_empty_sockets() == empty; ++i) {
				CandyManager::set_IsSpawnReady(true); // Opening a box clears it.
				BoardPlayer::answer_popup();
			}
			CHECK(BoardManager::get_num_empty_sockets() < empty);

			const int previous = PlayerManager::Level();
			PlayerManager::set_Level(level);
			PlayerManager::on_player_level_changed_event(previous, level);
			PlayerManager::refresh();
			CHECK(engine::replace_file(engine::data_folder() + "/before", describe_rules()));
		});
	}
}

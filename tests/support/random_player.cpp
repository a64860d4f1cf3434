#include "tests/support/random_player.h"

#include "engine/core/loop.h"
#include "engine/render/view.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/text_input.h"
#include "engine/values/date.h"
#include "engine/values/format.h"
#include "framework/runtime/device/framework_settings.h"
#include "game/animals/animal.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_board_object.h"
#include "game/board/ui/widget_board_socket.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/toasts/toaster.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/tutorials/tutorial_base.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "game/util/enum_list.h"
#include "platform/house_ads/ad_faults.h"
#include "platform/overlay.h"
#include "platform/servers/time_server.h"
#include "tests/support/failed_checks.h"
#include "tests/support/habitat_sockets.h"
#include "tests/support/player.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <doctest/doctest.h>
#include <numeric>
#include <regex>
#include <set>

using namespace game;
using engine::Date;
using engine::Loop;
using engine::Vec2;
using platform::Overlay;

static constexpr float SECONDS_A_FRAME = 0.05f; // while no finger is down
static constexpr double SECONDS_TO_REST = 30;
static constexpr size_t NUM_MOVES_REMEMBERED = 25;

static double now() { return Loop::current().time().unscaled_now; }
static bool has_quit() { return Loop::current().is_quitting(); }

// Returns the screens, popups, tutorial step and overlay that are open, the lowest first.
static std::vector<const engine::Component*> open_pieces()
{
	std::vector<const engine::Component*> pieces;
	for (const auto& screen : ScreenManager::stack()) pieces.push_back(screen.get());
	for (const auto& popup : PopupManager::stack()) pieces.push_back(popup.get());
	pieces.push_back(TutorialManager::get_active());
	pieces.push_back(Overlay::newest());
	std::erase(pieces, nullptr);
	return pieces;
}

static std::string open_names()
{
	std::string names;
	for (const engine::Component* const piece : open_pieces())
		names += " " + std::string(piece->class_name());
	return names;
}

RandomPlayer::RandomPlayer(uint32_t seed, Counts counts)
    : m_random(seed), m_counts(std::move(counts)), m_is_tracing(std::getenv("TRACE"))
{
	Loop::current().on_events_event.add<&RandomPlayer::on_frame_start>(this);
	std::set<Currency::ChangeEvent*> events{nullptr}; // Several currencies share an event.
	for (const CurrencyType type : EnumList::all<CurrencyType>())
		if (Currency::ChangeEvent* const event = Currency::changed_event(type); events.insert(event).second)
			event->add<&RandomPlayer::on_currency_changed>(this);
}

void RandomPlayer::play(double seconds)
{
	for (double played = 0; played < seconds && !has_quit() && failed_checks() == 0;) {
		const double start = Loop::current().time().now;
		move();
		check_tutorial_moves_on();
		if (one_in(12)) come_to_rest();
		if (one_in(8)) check_texts();
		if (one_in(25)) check_counters();
		if (one_in(15)) check_home();
		if (one_in(60)) check_way_out();
		played += Loop::current().time().now - start;
	}
}

std::string RandomPlayer::describe() const
{
	std::string text = "open:" + open_names();
	for (const std::string& move : m_latest_moves) text += "\n" + move;
	return text;
}

void RandomPlayer::note(const std::string& move)
{
	m_latest_moves.push_back(
	    engine::format("frame {0}:{1}: {2}", int32_t(Loop::current().time().frame), open_names(), move));
	if (m_is_tracing) std::printf("%s\n", m_latest_moves.back().c_str());
	if (m_latest_moves.size() > NUM_MOVES_REMEMBERED) m_latest_moves.pop_front();
}

// ---- Time

void RandomPlayer::pass(double seconds)
{
	for (const double end = now() + seconds; now() < end && !has_quit();) Player::step(1, SECONDS_A_FRAME);
}

void RandomPlayer::on_frame_start()
{
	Date::set_utc_now(Date::utc_now().add_seconds(Loop::current().time().unscaled_delta));
	for (const engine::Component* const piece : open_pieces()) ++m_counts[std::string(piece->class_name())];
}

// ---- Moves

void RandomPlayer::move()
{
	static constexpr struct {
		void (RandomPlayer::*make)();
		int32_t percent;
	} MOVES[] = {{&RandomPlayer::tap, 44},         {&RandomPlayer::tap_twice, 8},
	             {&RandomPlayer::tap_anywhere, 3}, {&RandomPlayer::hold, 2},
	             {&RandomPlayer::drag, 5},         {&RandomPlayer::scroll, 6},
	             {&RandomPlayer::type, 1},         {&RandomPlayer::toggle_network, 1},
	             {&RandomPlayer::press_back, 4},   {&RandomPlayer::play_the_board, 14},
	             {&RandomPlayer::wait, 3},         {&RandomPlayer::minimise, 2},
	             {&RandomPlayer::skip_ahead, 7}};
	m_payments.clear();
	m_num_coupons_used = ProductCoupon::NumCouponsUsed();
	int32_t roll = m_random.range(0, 100);
	for (const auto& each : MOVES)
		if ((roll -= each.percent) < 0) return (this->*each.make)();
}

Vec2 RandomPlayer::any_place()
{
	const engine::Rect view = engine::View::BOUNDS;
	return {m_random.range(view.x, -view.x), m_random.range(view.y, -view.y)};
}

static void check_popup_covers(const std::vector<TouchTarget>& targets)
{
	const PopupBase* const popup = PopupManager::get_active();
	if (!popup || !popup->IsIdle()) return;
	for (const TouchTarget& target : targets)
		if (target.object->in_parents<ScreenBase>() || target.object->in_parents<HUDBottom>())
			FAIL(target.name << " can be touched beneath the popup");
}

// Chooses a random target, rather one that was touched seldom. Targets of one name, such as the cells of the
// board, are together as likely as a single other one.
TouchTarget RandomPlayer::choose_target()
{
	const std::vector<TouchTarget> targets = find_touch_targets(m_random);
	check_popup_covers(targets);
	TouchTarget chosen{nullptr, any_place(), "nothing"};
	double total = 0;
	for (const TouchTarget& target : targets) {
		if (target.name.ends_with("on_quit_game_click") && !one_in(20)) continue; // Quitting ends the launch.
		const auto namesakes = std::ranges::count(targets, target.name, &TouchTarget::name);
		const double weight = 1 / (double(namesakes) * (1 + m_counts[target.name]));
		total += weight;
		if (m_random.next_double() * total < weight) chosen = target;
	}
	++m_counts[chosen.name];
	return chosen;
}

// Waits between two moves. Often the wait is so short that the next move meets a transition.
void RandomPlayer::hesitate()
{
	if (one_in(40)) m_is_hasty = !m_is_hasty;
	if (m_is_hasty || one_in(4)) return Player::step(m_random.range(0, 8));
	pass(m_random.range(0.3f, 1.2f));
}

void RandomPlayer::tap()
{
	const TouchTarget target = choose_target();
	note("tap " + target.name);
	Player::click(target.place);
	hesitate();
	check_payments();
	if (target.object && target.object->get<engine::UIInput>()) type();
}

// The second tap may buy again, but must not collect the same reward again.
void RandomPlayer::tap_twice()
{
	const TouchTarget target = choose_target();
	note("tap twice " + target.name);
	Player::click(target.place);
	Player::step(m_random.range(0, 8));
	Player::click(target.place);
	hesitate();
	const bool has_bought =
	    std::ranges::any_of(m_payments, [](const Payment& each) { return each.change < 0; });
	if (target.is_button && !has_bought) check_payments();
}

void RandomPlayer::tap_anywhere()
{
	note("tap anywhere");
	Player::click(any_place());
	hesitate();
}

// The player may press the back key or minimise the game before letting go.
void RandomPlayer::hold()
{
	const TouchTarget target = choose_target();
	note("hold " + target.name);
	Player::press(target.place);
	pass(m_random.range(0.3f, 2.f));
	if (one_in(4)) press_back();
	if (one_in(10)) minimise();
	Player::release();
}

void RandomPlayer::drag()
{
	const TouchTarget from = choose_target();
	note("drag " + from.name);
	Player::press(from.place);
	Player::move(any_place(), m_random.range(2, 12));
	if (one_in(8)) press_back();
	Player::move(choose_target().place, m_random.range(1, 8)); // Some targets appear only during a drag.
	Player::release();
	hesitate();
}

void RandomPlayer::scroll()
{
	note("scroll");
	const Vec2 place = any_place() * 0.6f;
	if (one_in(2)) {
		engine::Input::current().move(place);
		engine::Input::current().scroll(float(m_random.range(-12, 9)));
	} else {
		const float distance = m_random.range(-400.f, 600.f);
		Player::drag(place, place + (one_in(4) ? Vec2{distance, 0} : Vec2{0, distance}),
		             m_random.range(2, 10));
	}
	hesitate();
}

void RandomPlayer::type()
{
	static constexpr const char* TEXTS[] = {"Ada",
	                                        " ",
	                                        "{9}{",
	                                        "[ff0000]red",
	                                        "Ünï 🐯 名前",
	                                        "a,b|c::d\"\\%s",
	                                        "A name that is far too long for any field"};
	const std::string text = TEXTS[m_random.range(0, int32_t(std::size(TEXTS)))];
	note("type " + text);
	for (int32_t i = m_random.range(0, 15); i > 0; --i) Player::tap(engine::Key::Backspace);
	Player::type(text);
	Player::tap(one_in(4) ? engine::Key::Menu : engine::Key::Return);
}

void RandomPlayer::press_back()
{
	note("back");
	Player::tap(engine::Key::Escape);
	hesitate();
}

// Merges, feeds, or moves a candy or an animal, which random drags would seldom do.
void RandomPlayer::play_the_board()
{
	const auto habitat = ScreenManager::get<ScreenHabitat>();
	if (!habitat || !HUD::Bottom()->Board()) return tap();
	const auto& sockets = HUD::Bottom()->Board()->sockets();
	const auto drag_candy = [&](const Ptr<Candy>& candy, const engine::SceneObject& to) {
		Player::drag(Player::place_of(sockets[size_t(candy->SocketIndex())]->object()), Player::place_of(to));
		hesitate();
	};
	if (const auto [candy, other] = BoardManager::find_merge_pair(); candy && one_in(2)) {
		note("merge");
		return drag_candy(candy, sockets[size_t(other->SocketIndex())]->object());
	}
	const auto animals = HabitatManager::get_animals(HabitatManager::ActiveHabitatType());
	const Ptr<Candy> candy = BoardManager::find_candy_max(1);
	if (candy && one_in(3)) { // An object that lies in the other cell changes places with the candy.
		note("move a candy");
		drag_candy(candy, sockets[size_t(m_random.range(0, BoardManager::NumSockets()))]->object());
		return check_home();
	}
	if (animals.empty()) return tap();
	const int32_t index = animals[size_t(m_random.range(0, int32_t(animals.size())))]->SocketIndex();
	const WidgetHabitatSocket* const socket = habitat->get_widget_socket(index);
	if (!socket || !socket->WorldObjectAnimal()) return tap();
	const engine::SceneObject& model = socket->WorldObjectAnimal()->object();
	if (candy && !one_in(4)) {
		note("feed");
		return drag_candy(candy, model);
	}
	const int32_t target = m_random.range(0, HabitatManager::NUM_SOCKETS_MAX);
	note(engine::format("move the animal in socket {0} to socket {1}", index, target));
	Player::drag(Player::place_of(model), Player::place_of(habitat->get_widget_socket(target)->object()));
	hesitate();
}

// A long wait brings the hints and tutorial steps for idle players.
void RandomPlayer::wait()
{
	const float seconds = one_in(6) ? 40.f : m_random.range(1.f, 6.f);
	note(engine::format("wait {0} s", seconds));
	pass(seconds);
}

void RandomPlayer::minimise()
{
	constexpr double SECONDS_AWAY[] = {1, 20, 300, 1800, 3 * 3600, 9 * 3600, 26 * 3600, 4 * 86400};
	const double seconds = SECONDS_AWAY[m_random.range(0, int32_t(std::size(SECONDS_AWAY)))];
	note(engine::format("stay away for {0} s", seconds));
	if (has_quit()) return;
	Loop::current().pause(true);
	Player::step();
	Date::set_utc_now(Date::utc_now().add_seconds(seconds));
	Loop::current().skip(seconds);
	Loop::current().pause(false);
	hesitate();
}

// Restores the network, cuts it, or makes one step of the adverts fail or hang. The game notices a cut at its
// next request to a time server.
void RandomPlayer::toggle_network()
{
	platform::s_ad_outcomes.clear();
	if (one_in(3)) {
		const int32_t step = m_random.range(0, int32_t(platform::AdStep::Spend) + 1);
		const bool hangs = one_in(2);
		platform::s_ad_outcomes[platform::AdStep(step)] =
		    hangs ? platform::AdOutcome::Hangs : platform::AdOutcome::Fails;
		return note(
		    engine::format("step {0} of the adverts {1}", step, std::string(hangs ? "hangs" : "fails")));
	}
	auto& servers = hadrix::FrameworkSettings::Instance().m_time_servers;
	servers.clear();
	if (!one_in(4)) servers = {platform::TIME_SERVER_STAND_IN};
	note(servers.empty() ? "go offline" : "go online");
}

static bool is_at_home()
{
	return ScreenManager::is_home_idle() && PopupManager::stack().empty() &&
	       !TutorialManager::is_any_active() && !Overlay::newest();
}

// Adds or removes currencies, to save the hours of play until the next level, egg or habitat or until the
// player has no money.
void RandomPlayer::skip_ahead()
{
	if (!is_at_home() || !ScreenManager::is_active<ScreenHabitat>()) return press_back();
	if (!Toaster::IsUnlocked()) return; // The intro counts on exact amounts.
	constexpr CurrencySource SOURCE = CurrencySource::Debug;
	const int32_t what = m_random.range(0, 7);
	note(engine::format("skip ahead {0}", what));
	if (what < 2 && PlayerManager::get_xp_needed() > 0)
		CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_needed(), SOURCE);
	else if (what == 2)
		CurrencyManager::add_amount(one_in(2) ? CurrencyType::Treat : CurrencyType::Premium, 100, SOURCE);
	else if (what == 3 && one_in(2))
		CurrencyManager::remove_all_currency_premium(SOURCE);
	else if (what == 3)
		CurrencyManager::remove_all(CurrencyType::Soft, SOURCE);
	else if (HabitatManager::ActiveObjective())
		HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), SOURCE);
	else if (EggManager::IsUnlocked())
		EggManager::add_egg_points(CurrencyManager::get_amount(CurrencyType::EggPoint) + 1000, SOURCE);
}

// ---- Checks

// Returns what keeps the player from acting, or null. A tutorial step locks what lies beneath it on purpose.
static const char* find_obstacle()
{
	if (has_quit() || Overlay::newest()) return nullptr;
	if (Main::IsPaused()) return "the game is paused";
	if (UIManager::IsLoading() || ScreenManager::IsInstantiating()) return "a screen is loading";
	if (TutorialManager::is_any_active()) return nullptr;
	if (UIManager::IsInputLocked()) return "all input is locked";
	if (ScreenManager::is_any_transitioning() || PopupManager::is_any_transitioning()) return "a transition";
	if (!PopupManager::stack().empty()) {
		PopupBase* const popup = PopupManager::get_active();
		if (popup) return popup->IsInputDisabled() ? "the popup is locked" : nullptr;
		if (ScreenManager::is_home_active()) return "the top popup is hidden";
	}
	ScreenBase* const screen = ScreenManager::get_active();
	if (!screen) return "no screen is shown";
	if (screen->IsInputDisabled()) return "the screen is locked";
	if (!ScreenManager::is_home_active()) return nullptr;
	if (ScreenManager::is_active<ScreenHabitat>() && !ScreenHabitat::IsScreenIdle())
		return "the habitat waits for a drag to end";
	if (!HUD::is_visible()) return "the HUD is hidden";
	return HUD::Bottom()->IsInputDisabled() || HUD::Top()->IsInputDisabled() ? "the HUD is locked" : nullptr;
}

void RandomPlayer::come_to_rest()
{
	for (const double end = now() + SECONDS_TO_REST; find_obstacle(); pass(SECONDS_A_FRAME))
		if (now() > end)
			FAIL("the player cannot act for " << SECONDS_TO_REST
			                                  << " seconds: " << std::string(find_obstacle()));
}

static std::string texts_of(const engine::Component& piece)
{
	std::string texts;
	for (const engine::UILabel* const label : piece.object().all_in_children<engine::UILabel>())
		texts += label->text() + "|";
	return texts;
}

// Returns true if the counter shows its balance or may differ from it for now. While another screen or popup
// is open, a counter may be paused until the icons of a reward have reached it.
static bool has_settled(WidgetCurrency& counter)
{
	if (!counter.object().active_in_hierarchy()) return true;
	if (counter.IsPaused()) return !is_at_home();
	if (counter.IsUpdating()) return false;
	// The level-up screen leaves the experience ring as it was until it closes.
	if (counter.CurrencyType() == CurrencyType::XP && !is_at_home()) return true;
	const std::string shown = texts_of(counter);
	counter.update_display(/*is_immediate=*/true);
	const std::string balance = texts_of(counter);
	CHECK_MESSAGE(shown == balance, std::string(engine::name_of(counter.CurrencyType())));
	return true;
}

void RandomPlayer::check_counters()
{
	come_to_rest();
	note("look at the counters");
	pass(0.2); // A piece that has just opened refreshes in its second frame.
	std::vector<engine::Ref<WidgetCurrency>> counters;
	for (WidgetCurrency* const counter :
	     Loop::current().root().all_in_children<WidgetCurrency>(/*with_inactive=*/false))
		counters.emplace_back(counter);
	for (const double end = now() + SECONDS_TO_REST; !has_quit() && !Overlay::newest();
	     pass(SECONDS_A_FRAME)) {
		std::erase_if(counters, [](const auto& counter) {
			// Income keeps the coins counting.
			if (counter && counter->IsCurrencySoft() && counter->IsUpdating() && !counter->IsPaused())
				return true;
			return !counter || has_settled(*counter);
		});
		if (counters.empty()) return;
		if (now() > end)
			FAIL("a counter never shows its balance: "
			     << counters.front()->describe() << " of "
			     << std::string(engine::name_of(counters.front()->CurrencyType())));
	}
}

// Most tutorial steps ignore the back key, so the check ends when one begins.
void RandomPlayer::check_way_out()
{
	constexpr int MAX_PRESSES = 80; // Rewards can be many, and some take several presses.
	for (int press = 0; !PopupManager::is_active<PopupQuitGame>(); ++press) {
		come_to_rest();
		if (has_quit() || TutorialManager::is_any_active()) return;
		if (press == MAX_PRESSES) FAIL("the back key does not lead to the quit popup");
		press_back();
		pass(0.3);
	}
	press_back();
}

// Looks for a raw key, a missing name, an unfilled placeholder or a broken number among the visible texts. An
// animal's name may hold {9}, which type() enters and no text of the game uses.
void RandomPlayer::check_texts()
{
	static const std::regex BROKEN(
	    R"([A-Z]{3,}_[A-Z]|NULL|^Invalid$|\b(nan|NaN|inf|Infinity)\b|\{[0-8]\}|\$-)");
	for (const engine::UILabel* const label :
	     Loop::current().root().all_in_children<engine::UILabel>(/*with_inactive=*/false))
		if (label->object().active_in_hierarchy() && label->total_alpha() > 0 &&
		    !label->object().in_parents<engine::UIInput>()) // an input shows whatever was typed
			CHECK_MESSAGE(!std::regex_search(label->text(), BROKEN), label->describe(), ": ", label->text());
}

// Returns true if the cell of the board shows its object, or if there is no board.
static bool shows_its_object(int32_t index)
{
	const WidgetBoard* const board = HUD::Bottom()->Board();
	if (!board) return true;
	const WidgetBoardObject* const widget = board->sockets()[size_t(index)]->WidgetObject();
	const auto object = BoardManager::get_socket(index)->BoardObject();
	return widget ? widget->BoardObject() == object && widget->State() == WidgetBoardObjectState::Resting
	              : !object;
}

// Returns true if the socket shows its animal and its feed goal, or if the habitat is not open.
static bool shows_its_animal(int32_t index)
{
	const auto* const habitat = ScreenManager::get<ScreenHabitat>();
	const WidgetHabitatSocket* const socket = habitat ? habitat->get_widget_socket(index) : nullptr;
	return !socket || shows_animal(*socket, HabitatManager::get_animal(index));
}

static std::vector<int32_t> make_indices(int32_t count)
{
	std::vector<int32_t> indices(static_cast<size_t>(count));
	std::iota(indices.begin(), indices.end(), 0);
	return indices;
}

// Checks that, while nothing is open, the screen is soon not dimmed, each cell of the board shows its object,
// and each socket of the habitat shows its animal and its feed goal.
void RandomPlayer::check_home()
{
	std::vector<int32_t> cells = make_indices(BoardManager::NumSockets());
	std::vector<int32_t> sockets = make_indices(HabitatManager::NUM_SOCKETS_MAX);
	for (const double end = now() + SECONDS_TO_REST; is_at_home() && !has_quit(); pass(SECONDS_A_FRAME)) {
		std::erase_if(cells, &shows_its_object);
		std::erase_if(sockets, &shows_its_animal);
		const bool is_dimmed = UIManager::get_faded_request_count() > 0;
		if (cells.empty() && sockets.empty() && !is_dimmed) return;
		if (now() < end) continue;
		if (is_dimmed) FAIL("the screen stays dimmed although nothing is open");
		if (!cells.empty()) FAIL("cell " << cells.front() << " of the board does not show its object");
		FAIL("socket " << sockets.front() << " does not show its animal and its feed goal");
	}
}

void RandomPlayer::check_tutorial_moves_on()
{
	constexpr int32_t MAX_MOVES = 300;
	const TutorialBase* const step = TutorialManager::s_current_tutorial.get();
	const std::string name(step ? step->class_name() : "");
	m_moves_in_tutorial_step = step && name == m_tutorial_step ? m_moves_in_tutorial_step + 1 : 0;
	m_tutorial_step = name;
	if (m_moves_in_tutorial_step > MAX_MOVES)
		FAIL("the tutorial step " << name << " did not end within " << MAX_MOVES << " moves");
}

void RandomPlayer::on_currency_changed(Currency& currency, double change, CurrencySource source)
{
	// The game may pay these several times during one move.
	constexpr CurrencySource REPEATING[] = {CurrencySource::Profit, CurrencySource::ReturnToPlayer};
	if (change != 0 && std::ranges::count(REPEATING, source) == 0)
		m_payments.push_back({currency.CurrencyType(), source, change});
}

void RandomPlayer::check_payments()
{
	if (ProductCoupon::NumCouponsUsed() != m_num_coupons_used) return; // A coupon pays a purchase twice.
	for (const Payment& payment : m_payments)
		if (std::ranges::count(m_payments, payment) > 1)
			FAIL("paid twice: " << payment.change << " " << std::string(engine::name_of(payment.type))
			                    << " for " << std::string(engine::name_of(payment.source)));
}

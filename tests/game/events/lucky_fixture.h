// Helpers that create lucky events in the running game, and play them by touch.
#pragma once

#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/ui/popup_lucky_event.h"
#include "game/events/lucky/ui/widget_lucky_event_box.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/touch.h"

namespace lucky_test {

using namespace hud_test;
using hadrix::ABVariables;
using Lucky = LuckyEventManager;
using Type = LuckyEventType;

// Runs the script at level 3, which unlocks lucky events but no feature that could open a popup. The larger
// board has room for the candies of a test.
inline void play_unlocked(const std::function<void()>& script)
{
	play_at_habitat([&] {
		PlayerManager::set_Level(3);
		BoardManager::add_sockets(10);
		run_for(1);
		script();
	});
}

inline double balance(CurrencyType type) { return CurrencyManager::get_amount(type); }
inline PopupLuckyEvent* popup() { return PopupManager::get<PopupLuckyEvent>(); }

inline Ptr<LuckyEvent> make_event(Type type, bool is_deluxe = false)
{
	return Lucky::create_lucky_event(Lucky::get_definition(type, is_deluxe), LuckyEventSource::UnitTest);
}

// Claims an event at level 7, because boosts are sold from that level on, and never for a player's first
// event.
inline void allow_boosts()
{
	PlayerManager::set_Level(7);
	Lucky::claim(make_event(Type::CurrencySoft));
	run_for(0.1);
	Lucky::claim(make_event(Type::CurrencySoft)); // starts the cooldown before the next event
	CurrencyManager::add_amount(CurrencyType::Premium, 50, CurrencySource::Debug);
}

// Waits for a box to land, taps it, and returns the event that the popup shows.
inline Ptr<LuckyEvent> tap_box()
{
	const auto box = [] { return HUD::Bottom()->get_widget_lucky_event_box(); };
	run_until([&] { return box() && box()->State() == WidgetBoardObjectState::Resting; });
	Player::click(box()->object());
	run_for(0.5);
	REQUIRE(popup());
	return PopupLuckyEvent::LuckyEvent();
}

inline Ptr<LuckyEvent> open_event(Type type, bool is_deluxe = false)
{
	if (const auto box = BoardManager::get_lucky_event_box()) BoardManager::remove(box);
	BoardManager::create_lucky_event_box(Lucky::get_definition(type, is_deluxe), LuckyEventSource::UnitTest);
	return tap_box();
}

inline void collect()
{
	tap(popup(), "on_claim_click", 0.2);
	run_until([] { return !popup(); }, 5);
	run_for(0.1);
}

} // namespace lucky_test

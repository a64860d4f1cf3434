/*
 * Takes objects off the board by opening or removing them, and decides when selling is available.
 * Each open() finds the box's socket, gets the contents from the manager, replaces or clears the
 * box and then raises its event. The remove() overloads share remove_object() and differ in the
 * destroy step and the event; the sold and hatch listeners go through them too.
 */
#include "game/animals/animal.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/economy/wallet/currency_box.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/events/lucky/lucky_event_manager.h"

#include <algorithm>

namespace game {

// ---- Opening. Each copies its pointer first, because a listener may reset the caller's.

Ptr<Candy> BoardManager::open(const Ptr<CandyBox>& opened, OpenType type)
{
	const Ptr<CandyBox> box = opened;
	BoardSocket* const socket = get_socket(box);
	// Created while the box still exists, so if this fails the box stays in its socket.
	const Ptr<Candy> candy = socket ? CandyManager::create_candy(box) : nullptr;
	if (!candy) return {};
	CandyManager::destroy(box);
	// Overwrites the box in the socket; the local `box` keeps it alive for the event.
	socket->assign(candy);
	on_candy_box_opened_event(*socket, box, candy, type);
	return candy;
}

Ptr<Egg> BoardManager::open(const Ptr<EggBox>& opened, OpenType type)
{
	const Ptr<EggBox> box = opened;
	BoardSocket* const socket = get_socket(box);
	const Ptr<Egg> egg = socket ? EggManager::create_egg(box) : nullptr;
	if (!egg) return {};
	EggManager::destroy(box);
	socket->assign(egg);
	on_egg_box_opened_event(*socket, box, egg, type);
	return egg;
}

std::optional<CurrencyDelta> BoardManager::open(const Ptr<CurrencyBox>& opened, OpenType type)
{
	const Ptr<CurrencyBox> box = opened;
	BoardSocket* const socket = get_socket(box);
	// consume() stands in for the create and destroy pair above. On nullopt the socket keeps its
	// box.
	const std::optional<CurrencyDelta> delta = socket ? CurrencyManager::consume(box) : std::nullopt;
	if (!delta) return {};
	socket->clear();
	on_currency_box_opened_event(*socket, box, *delta, type);
	return delta;
}

Ptr<LuckyEvent> BoardManager::open(const Ptr<LuckyEventBox>& opened, OpenType type)
{
	const Ptr<LuckyEventBox> box = opened;
	BoardSocket* const socket = get_socket(box);
	const Ptr<LuckyEvent> lucky_event = socket ? LuckyEventManager::consume(box) : nullptr;
	if (!lucky_event) return {};
	// Cleared before the event, so listeners see the socket as empty.
	socket->clear();
	on_lucky_event_box_opened_event(*socket, box, lucky_event, type);
	return lucky_event;
}

// ---- Taking away

template<class T, class Destroy, class Removed>
bool BoardManager::remove_object(const Ptr<T>& object, Destroy destroy, const Removed& event)
{
	// Without a socket nothing is destroyed and no event is raised. Otherwise the order is
	// destroy, clear, event, so listeners get the object but see an empty socket.
	BoardSocket* const socket = get_socket(object);
	if (!socket) return false;
	const Ptr<T> removed = object; // a listener may reset the caller's pointer
	destroy(removed);
	socket->clear();
	event(*socket, removed);
	return true;
}

bool BoardManager::remove(const Ptr<Candy>& candy)
{
	return remove_object(
	    candy, [](const Ptr<Candy>& c) { CandyManager::destroy(c); }, on_candy_removed_event);
}

bool BoardManager::remove(const Ptr<CandyBox>& box)
{
	return remove_object(
	    box, [](const Ptr<CandyBox>& b) { CandyManager::destroy(b); }, on_candy_box_removed_event);
}

bool BoardManager::remove(const Ptr<CurrencyBox>& box)
{
	return remove_object(box, &CurrencyManager::destroy, on_currency_box_removed_event);
}

bool BoardManager::remove(const Ptr<Egg>& egg, HabitatType habitat)
{
	// A habitat other than Invalid skips the destroy, so the egg leaves its socket without being
	// destroyed here. The removed event is raised either way.
	const auto destroy = [=](const Ptr<Egg>& e) {
		if (habitat == HabitatType::Invalid) EggManager::destroy(e);
	};
	return remove_object(egg, destroy, on_egg_removed_event);
}

bool BoardManager::remove(const Ptr<EggBox>& box)
{
	return remove_object(box, [](const Ptr<EggBox>& b) { EggManager::destroy(b); }, on_egg_box_removed_event);
}

bool BoardManager::remove(const Ptr<LuckyEventBox>& box)
{
	return remove_object(box, &LuckyEventManager::destroy, on_lucky_event_box_removed_event);
}

void BoardManager::on_candy_sold_listener(const Ptr<Candy>& candy, const CurrencyDelta&) { remove(candy); }

// Passing Invalid has the hatched egg destroyed as well as taken off the board.
void BoardManager::on_egg_hatch_listener(const Ptr<Egg>& egg, const Ptr<Animal>&, bool)
{
	remove(egg, HabitatType::Invalid);
}

// ---- Selling

bool BoardManager::is_selling_available()
{
	// Selling needs a full board with a candy or candy box on it and no two candies that
	// find_merge_pair() would match.
	if (has_empty_socket() || (!find<Candy>() && !find<CandyBox>()) || find_merge_pair().first) return false;
	const auto animals = HabitatManager::get_animals(HabitatManager::ActiveHabitatType());
	// One animal whose FeedGoal() finds a candy is enough to block selling. With no animals
	// none_of is true.
	return std::ranges::none_of(animals, [](const auto& a) { return bool(find_candy_max(a->FeedGoal())); });
}

} // namespace game

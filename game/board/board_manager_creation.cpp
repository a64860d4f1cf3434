/*
 * Creates candies, eggs, their boxes, currency boxes and lucky event boxes on the board. The short
 * overloads for candies and eggs fill in a type, definition or socket and end at the one taking a
 * socket, where a manager builds the object and place() puts it down and raises the created event.
 * Without a socket, these go to QueueManager as a definition and source, while currency and lucky
 * event boxes are given up. Candies use a socket that is already empty; the others call
 * free_up_socket() first when no socket is passed in.
 */
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/wallet/currency_box.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/animal_category.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/events/lucky/lucky_event_manager.h"

namespace game {

// Returns the object whether or not it was placed. assign() refuses only null, so a manager that
// returned null gives a null result and no event. Listeners run after the assignment and find the
// object in its socket.
template<class T, class Created>
Ptr<T> BoardManager::place(BoardSocket& socket, Ptr<T> object, const Created& event)
{
	if (socket.assign(object)) event(socket, object);
	return object;
}

// ---- Candies

Ptr<Candy> BoardManager::create_candy(CandySource source) { return create_candy(CandyType::Default, source); }

Ptr<Candy> BoardManager::create_candy(CandyType type, CandySource source)
{
	// The definition is drawn before a socket is sought, so on a full board the queue receives the
	// definition already drawn, not the type.
	return create_candy(CandyManager::get_definition_random(type), source);
}

Ptr<Candy> BoardManager::create_candy(const Ptr<CandyDefinition>& definition, CandySource source)
{
	return create_candy(get_empty_socket(), definition, source);
}

Ptr<Candy> BoardManager::create_candy(BoardSocket* socket, CandyType type, CandySource source)
{
	return create_candy(socket, CandyManager::get_definition_random(type), source);
}

// A null socket queues the candy at once, even if the board has an empty one. The empty result
// then means queued; with a real socket it means the manager returned null.
Ptr<Candy> BoardManager::create_candy(BoardSocket* socket, const Ptr<CandyDefinition>& definition,
                                      CandySource source)
{
	if (socket) return place(*socket, CandyManager::create_candy(definition, source), on_candy_created_event);
	QueueManager::enqueue(definition, source);
	return {};
}

// Looks for a socket afresh for each candy, so the result can be shorter than `amount`: asking for
// 5 with 3 empty sockets returns 3 candies and queues the other 2. Zero or a negative amount
// returns an empty vector.
std::vector<Ptr<Candy>> BoardManager::create_candy(const Ptr<CandyDefinition>& definition, int32_t amount,
                                                   CandySource source)
{
	std::vector<Ptr<Candy>> placed;
	for (int32_t i = 0; i < amount; ++i)
		if (auto candy = create_candy(definition, source)) placed.push_back(std::move(candy));
	return placed;
}

std::vector<Ptr<Candy>> BoardManager::create_candy(const std::map<int32_t, int32_t>& amounts_by_level,
                                                   CandySource source)
{
	std::vector<Ptr<Candy>> placed;
	// std::map iterates in ascending level order, so low levels get the sockets first. With {1: 2,
	// 3: 1} and two empty sockets, both level 1 candies are placed and the level 3 one is queued.
	for (const auto& [level, amount] : amounts_by_level)
		for (auto& candy : create_candy(CandyManager::get_definition(level), amount, source))
			placed.push_back(std::move(candy));
	return placed;
}

// ---- Boxes of candies

Ptr<CandyBox> BoardManager::create_candy_box(CandySource source)
{
	return create_candy_box(CandyBoxType::Default, source);
}

Ptr<CandyBox> BoardManager::create_candy_box(CandyBoxType type, CandySource source)
{
	return create_candy_box(Ptr<CandyDefinition>(), type, source);
}

Ptr<CandyBox> BoardManager::create_candy_box(const Ptr<CandyDefinition>& definition, CandySource source)
{
	return create_candy_box(definition, CandyBoxType::Default, source);
}

Ptr<CandyBox> BoardManager::create_candy_box(const Ptr<CandyDefinition>& definition, CandyBoxType type,
                                             CandySource source)
{
	return create_candy_box(get_empty_socket(), definition, type, source);
}

Ptr<CandyBox> BoardManager::create_candy_box(BoardSocket* socket, const Ptr<CandyDefinition>& definition,
                                             CandySource source)
{
	return create_candy_box(socket, definition, CandyBoxType::Default, source);
}

Ptr<CandyBox> BoardManager::create_candy_box(BoardSocket* socket, const Ptr<CandyDefinition>& definition,
                                             CandyBoxType type, CandySource source)
{
	if (socket)
		return place(*socket, CandyManager::create_candy_box(definition, type, source),
		             on_candy_box_created_event);
	QueueManager::enqueue(definition, source);
	return {};
}

std::vector<Ptr<CandyBox>> BoardManager::create_candy_boxes(const Ptr<CandyDefinition>& definition,
                                                            int32_t amount, CandySource source)
{
	std::vector<Ptr<CandyBox>> placed;
	for (int32_t i = 0; i < amount; ++i)
		if (auto box = create_candy_box(definition, source)) placed.push_back(std::move(box));
	return placed;
}

std::vector<Ptr<CandyBox>>
BoardManager::create_candy_boxes(const std::map<int32_t, int32_t>& amounts_by_level, CandySource source)
{
	std::vector<Ptr<CandyBox>> placed;
	for (const auto& [level, amount] : amounts_by_level)
		for (auto& box : create_candy_boxes(CandyManager::get_definition(level), amount, source))
			placed.push_back(std::move(box));
	return placed;
}

// ---- Objects that free a socket for themselves

Ptr<CurrencyBox> BoardManager::create_currency_box(const CurrencyDelta& delta)
{
	// Checked before free_up_socket(), so an invalid delta leaves the board as it was.
	if (!delta.IsValid()) return {};
	free_up_socket();
	BoardSocket* const socket = get_empty_socket();
	// There may still be no socket. Nothing is queued here, so the caller has to deal with the
	// empty result itself.
	if (!socket) return {};
	return place(*socket, CurrencyManager::create_currency_box(delta), on_currency_box_created_event);
}

Ptr<LuckyEventBox> BoardManager::create_lucky_event_box()
{
	// A null pending definition ends at the check in the overload below, before a socket is freed.
	return create_lucky_event_box(LuckyEventManager::Pending(), LuckyEventManager::PendingSource());
}

Ptr<LuckyEventBox> BoardManager::create_lucky_event_box(const Ptr<LuckyEventDefinition>& definition,
                                                        LuckyEventSource source)
{
	if (!definition) return {};
	free_up_socket();
	BoardSocket* const socket = get_empty_socket();
	if (!socket) return {};
	return place(*socket, LuckyEventManager::create_lucky_event_box(definition, source),
	             on_lucky_event_box_created_event);
}

Ptr<Egg> BoardManager::create_egg(EggSource source)
{
	return create_egg(EggManager::get_definition(source), source);
}

Ptr<Egg> BoardManager::create_egg(EggType type, EggSource source)
{
	return create_egg(EggManager::get_definition(type, AnimalCategory::Invalid), source);
}

// Frees a socket, then hands over whatever get_empty_socket() finds. If that is still null, the
// socket overload queues the egg, so a full board delays it instead of dropping it.
Ptr<Egg> BoardManager::create_egg(const Ptr<EggDefinition>& definition, EggSource source)
{
	if (!definition) return {};
	free_up_socket();
	return create_egg(get_empty_socket(), definition, source);
}

// Neither checks the definition nor frees a socket. The overload above does both, so direct
// callers must see to them.
Ptr<Egg> BoardManager::create_egg(BoardSocket* socket, const Ptr<EggDefinition>& definition, EggSource source)
{
	if (socket) return place(*socket, EggManager::create_egg(definition, source), on_egg_created_event);
	QueueManager::enqueue(definition, source);
	return {};
}

void BoardManager::create_egg(EggType type, int32_t amount, EggSource source)
{
	create_egg(EggManager::get_definition(type, AnimalCategory::Invalid), amount, source);
}

void BoardManager::create_egg(const Ptr<EggDefinition>& definition, int32_t amount, EggSource source)
{
	// Each pass frees and looks for a socket again, so three eggs mean three calls of
	// free_up_socket(). The returned pointers are dropped.
	for (int32_t i = 0; i < amount; ++i) create_egg(definition, source);
}

Ptr<EggBox> BoardManager::create_egg_box(EggSource source)
{
	return create_egg_box(EggManager::get_definition(source), source);
}

Ptr<EggBox> BoardManager::create_egg_box(EggType type, EggSource source)
{
	return create_egg_box(EggManager::get_definition(type, AnimalCategory::Invalid), source);
}

Ptr<EggBox> BoardManager::create_egg_box(const Ptr<EggDefinition>& definition, EggSource source)
{
	if (!definition) return {};
	free_up_socket();
	return create_egg_box(get_empty_socket(), definition, source);
}

Ptr<EggBox> BoardManager::create_egg_box(BoardSocket* socket, const Ptr<EggDefinition>& definition,
                                         EggSource source)
{
	if (socket)
		return place(*socket, EggManager::create_egg_box(definition, source), on_egg_box_created_event);
	QueueManager::enqueue(definition, source);
	return {};
}

void BoardManager::create_egg_box(EggType type, int32_t amount, EggSource source)
{
	create_egg_box(EggManager::get_definition(type, AnimalCategory::Invalid), amount, source);
}

void BoardManager::create_egg_box(const Ptr<EggDefinition>& definition, int32_t amount, EggSource source)
{
	for (int32_t i = 0; i < amount; ++i) create_egg_box(definition, source);
}

} // namespace game

/*
 * Runs the board's sockets: builds them at setup, puts the saved objects back, answers searches,
 * makes room and grants boxes for time spent away. The sockets in s_sockets are the shared state
 * that searches walk in index order, while s_num_sockets saves how many to build at the next
 * start. Objects belong to the managers of their kinds, so replacing or queueing one means both
 * destroying it there and updating its socket here. Changes in candy levels and pauses of the game
 * arrive through the listeners registered at setup.
 */
#include "game/board/board_manager.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/app/main.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_change_data.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_box.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/habitat_type.h"
#include "game/enums/open_type.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/events/lucky/lucky_event_manager.h"

#include <algorithm>

namespace game {

using hadrix::ABVariables;

void BoardManager::setup()
{
	add_listeners();
	// Raises a saved count that is below the configured initial one, but does not lower a larger
	// count. The setter still clamps the result to 4 to 18.
	if (NumSockets() < SocketCountInitial()) set_NumSockets(SocketCountInitial());
	s_sockets.clear();
	for (int32_t index = 0; index < NumSockets(); ++index)
		s_sockets.push_back(std::make_shared<BoardSocket>(index));
	// Needs the sockets to exist already, since each object is matched to one by its index.
	restore_objects();
}

void BoardManager::add_listeners()
{
	listen<&on_candy_definitions_changed_listener>(CandyManager::on_candy_definitions_changed_event);
	listen<&on_candy_sold_listener>(CandyManager::on_candy_sold_event);
	listen<&on_egg_hatch_listener>(Egg::on_egg_hatched_event);
	listen<&on_main_pause_listener>(Main::on_main_pause_event);
	listen<&on_main_unpause_listener>(Main::on_main_unpause_event);
}

// ---- Restoring the saved board

// Returns all loaded objects that name a socket, existing or not, in the order of their claims to it.
static std::vector<Ptr<BoardObject>> find_saved_objects()
{
	// The order of the collect() calls below sets priority: if a candy and an egg name the same
	// socket, the candy comes first in the list and gets it.
	std::vector<Ptr<BoardObject>> objects;
	const auto collect = [&](auto get_at_socket) {
		// Runs to the highest possible index, not to the current number of sockets, so objects
		// from sockets that no longer exist are found too.
		for (int32_t index = 0; index <= BoardObject::MAX_SOCKET_INDEX; ++index) {
			// A manager returns only the first object of a socket: hide each one to reach the next.
			const size_t first = objects.size();
			while (const Ptr<BoardObject> object = get_at_socket(index)) {
				// Without this the manager would return the same object again and the loop would
				// not end.
				object->set_SocketIndex(-1);
				objects.push_back(object);
			}
			// Gives the indices back only after the search of this socket is finished. If two
			// candies name socket 3, both are hidden in turn and then both get 3 again;
			// restore_objects() decides between them.
			for (size_t i = first; i < objects.size(); ++i) objects[i]->set_SocketIndex(index);
		}
	};
	collect(&CandyManager::get_candy_at_socket);
	collect(&CandyManager::get_candy_box_at_socket);
	collect(&EggManager::get_egg_at_socket);
	collect(&EggManager::get_egg_box_at_socket);
	collect(&CurrencyManager::get_currency_box_at_socket);
	collect(&LuckyEventManager::get_lucky_event_box_at_socket);
	return objects;
}

// Replaces a candy outside the range of the player's level by the nearest one inside it.
static Ptr<BoardObject> fit_to_player_level(const Ptr<BoardObject>& object)
{
	const Ptr<Candy> candy = std::dynamic_pointer_cast<Candy>(object);
	if (!candy) return object;
	// With a range of 4 to 9, a level 2 candy becomes level 4 and a level 12 candy becomes level
	// 9. The upper limit is tested first, so it wins if the limits ever cross.
	int32_t level = candy->Level();
	if (level > PlayerManager::get_merge_level_max())
		level = PlayerManager::get_merge_level_max();
	else if (level < PlayerManager::get_candy_level_min())
		level = PlayerManager::get_candy_level_min();
	if (level == candy->Level()) return candy;
	// The level of a candy is not changed in place: the old candy leaves its manager and a new one
	// takes over, so callers must go on with the returned object.
	CandyManager::destroy(candy);
	return CandyManager::create_candy(level, CandySource::Replacement);
}

// Queues a candy or an egg, boxed or not, and pays out a currency box. Anything else, and what the queue
// refuses, stays in the save and is offered a socket again at the next start.
static void put_away(const Ptr<BoardObject>& object)
{
	if (const auto candy = std::dynamic_pointer_cast<Candy>(object)) {
		// The candy is destroyed only once the queue has accepted its definition; the other way
		// round, a refusal would lose it. The branches for boxes and eggs follow the same order.
		if (QueueManager::enqueue(candy->Definition(), CandySource::Enqueue)) CandyManager::destroy(candy);
	} else if (const auto box = std::dynamic_pointer_cast<CandyBox>(object)) {
		const auto lowest = CandyManager::get_definition(PlayerManager::get_candy_level_min());
		// The queue takes definitions, so a box is queued as its candy. A box without a known
		// candy counts as one of the player's lowest level.
		if (QueueManager::enqueue(box->Definition() ? box->Definition() : lowest, CandySource::Enqueue))
			CandyManager::destroy(box);
	} else if (const auto egg = std::dynamic_pointer_cast<Egg>(object)) {
		if (QueueManager::enqueue(egg->Definition(), EggSource::Enqueue)) EggManager::destroy(egg);
	} else if (const auto egg_box = std::dynamic_pointer_cast<EggBox>(object)) {
		if (QueueManager::enqueue(egg_box->Definition(), EggSource::Enqueue)) EggManager::destroy(egg_box);
	} else if (const auto currency_box = std::dynamic_pointer_cast<CurrencyBox>(object)) {
		CurrencyManager::consume(currency_box);
	}
}

// An object whose socket is missing or taken goes to the first free one, or is put away when there is none.
void BoardManager::restore_objects()
{
	// Strays wait for a second pass so that they cannot take a socket claimed by an object later
	// in the list. If two candies name socket 0 and an egg names socket 1, the egg gets 1 before
	// the second candy looks for a place.
	std::vector<Ptr<BoardObject>> strays;
	for (const Ptr<BoardObject>& object : find_saved_objects()) {
		BoardSocket* const socket = get_socket(object->SocketIndex());
		if (socket && socket->IsEmpty())
			socket->assign(fit_to_player_level(object));
		else
			strays.push_back(object);
	}
	for (const Ptr<BoardObject>& object : strays) {
		// Searched anew for each stray, because the previous one may have filled the socket found
		// before.
		const auto socket = std::ranges::find_if(s_sockets, &BoardSocket::IsEmpty);
		if (socket != s_sockets.end())
			(*socket)->assign(fit_to_player_level(object));
		else
			put_away(object);
	}
}

// ---- Sockets

void BoardManager::set_NumSockets(int32_t count)
{
	s_num_sockets = std::clamp(count, NUM_SOCKETS_MIN, NUM_SOCKETS_MAX);
}

int32_t BoardManager::SocketCountInitial() { return ABVariables::CANDY_MERGE_SOCKET_COUNT_INITIAL; }

void BoardManager::add_sockets(int32_t amount)
{
	const int32_t count = int32_t(s_sockets.size());
	// With 16 sockets and a request for 5, the amount becomes 2. On a full board it becomes 0, and
	// nothing is saved or announced.
	amount = std::min(amount, NUM_SOCKETS_MAX - count);
	if (amount < 1) return;
	for (int32_t i = 0; i < amount; ++i) s_sockets.push_back(std::make_shared<BoardSocket>(count + i));
	// Saved before the event, so listeners see the new count and the new sockets together.
	set_NumSockets(count + amount);
	on_board_socket_count_changed_event();
}

BoardSocket* BoardManager::get_socket(int32_t index)
{
	return index >= 0 && size_t(index) < s_sockets.size() ? s_sockets[size_t(index)].get() : nullptr;
}

BoardSocket* BoardManager::get_socket(const Ptr<BoardObject>& object)
{
	if (!object) return nullptr;
	// Compares pointers: another object with the same level or definition does not match.
	for (const auto& socket : s_sockets)
		if (socket->BoardObject() == object) return socket.get();
	return nullptr;
}

BoardSocket* BoardManager::get_empty_socket()
{
	// The plain pointer stays usable because s_sockets keeps owning the socket until setup()
	// builds the list again.
	return WeightedObjectHelper::get_random_weighted_entry(s_sockets).get();
}

int32_t BoardManager::get_num_empty_sockets()
{
	return int32_t(std::ranges::count_if(s_sockets, [](const auto& socket) { return socket->IsEmpty(); }));
}

// Does not check the index; find_if() stays within the list before calling it.
const Ptr<BoardObject>& BoardManager::object_at(size_t index) { return s_sockets[index]->BoardObject(); }

// Only a candy is pushed out; if there is none, a candy box is opened first. Other objects stay.
void BoardManager::free_up_socket()
{
	if (has_empty_socket()) return;
	Ptr<Candy> candy = find_candy_min();
	// Opening the box leaves its candy in the same socket, so the steps below can treat it like
	// one found directly.
	if (!candy) candy = open(get_candy_box(), OpenType::Auto);
	if (!candy || !candy->Definition()) return;
	// The lookup goes by the object in the socket, so it has to come before the candy is taken
	// away. The local pointer keeps the candy alive, which lets its definition be read after
	// destroy().
	BoardSocket& socket = *get_socket(candy);
	CandyManager::destroy(candy);
	QueueManager::enqueue(candy->Definition(), CandySource::Enqueue);
	// Cleared before the event, so listeners find the socket empty.
	socket.clear();
	on_board_socket_free_up_event(socket);
}

// ---- Queries

std::vector<Ptr<Candy>> BoardManager::get_candy()
{
	std::vector<Ptr<Candy>> candies;
	for (const auto& socket : s_sockets)
		if (auto candy = std::dynamic_pointer_cast<Candy>(socket->BoardObject())) candies.push_back(candy);
	return candies;
}

Ptr<Candy> BoardManager::get_candy(const Ptr<CandyDefinition>& definition)
{
	return find_if<Candy>([&](const Candy& candy) { return candy.Definition() == definition; });
}

Ptr<Candy> BoardManager::get_candy(CandySource source)
{
	return find_if<Candy>([=](const Candy& candy) { return candy.CandySource() == source; });
}

Ptr<Candy> BoardManager::get_candy(int32_t level)
{
	return find_if<Candy>([=](const Candy& candy) { return candy.Level() == level; });
}

Ptr<CandyBox> BoardManager::get_candy_box() { return find<CandyBox>(); }

Ptr<CandyBox> BoardManager::get_candy_box(CandySource source)
{
	return find_if<CandyBox>([=](const CandyBox& box) { return box.CandySource() == source; });
}

Ptr<CurrencyBox> BoardManager::get_currency_box(CurrencySource source)
{
	return find_if<CurrencyBox>([=](const CurrencyBox& box) { return box.CurrencySource() == source; });
}

Ptr<Egg> BoardManager::get_egg() { return find<Egg>(); }

Ptr<Egg> BoardManager::get_egg(EggSource source)
{
	return find_if<Egg>([=](const Egg& egg) { return egg.EggSource() == source; });
}

Ptr<Egg> BoardManager::get_egg(EggType type)
{
	return find_if<Egg>([=](const Egg& egg) { return egg.EggType() == type; });
}

Ptr<Egg> BoardManager::get_egg_to_hatch()
{
	// The cast gives null for a socket without an egg, and can_hatch() is asked about that null as
	// well. A yes would end the search with null.
	for (const auto& socket : s_sockets)
		if (auto egg = std::dynamic_pointer_cast<Egg>(socket->BoardObject()); EggManager::can_hatch(egg))
			return egg;
	return nullptr;
}

Ptr<EggBox> BoardManager::get_egg_box() { return find<EggBox>(); }

Ptr<EggBox> BoardManager::get_egg_box(EggSource source)
{
	return find_if<EggBox>([=](const EggBox& box) { return box.EggSource() == source; });
}

Ptr<EggBox> BoardManager::get_egg_box(EggType type)
{
	return find_if<EggBox>([=](const EggBox& box) { return box.EggType() == type; });
}

Ptr<LuckyEventBox> BoardManager::get_lucky_event_box() { return find<LuckyEventBox>(); }

Ptr<Candy> BoardManager::find_candy_max(int32_t level_requirement)
{
	Ptr<Candy> highest;
	// The comparison is strict, so among equal levels the candy in the lowest socket wins;
	// find_candy_min() does the same. For levels 5, 7, 7 the first 7 is returned.
	for (const Ptr<Candy>& candy : get_candy())
		if (candy->Level() >= level_requirement && (!highest || candy->Level() > highest->Level()))
			highest = candy;
	return highest;
}

Ptr<Candy> BoardManager::find_candy_min()
{
	Ptr<Candy> lowest;
	for (const Ptr<Candy>& candy : get_candy())
		if (!lowest || candy->Level() < lowest->Level()) lowest = candy;
	return lowest;
}

// ---- When the minimum candy level rises, lower candies are upgraded to it

void BoardManager::on_candy_definitions_changed_listener(const CandyChangeData& data)
{
	if (!Main::IsGameInitialized() || data.LevelMinNew == data.LevelMinPrevious) return;
	const Ptr<CandyDefinition> definition = CandyManager::get_definition(data.LevelMinNew);
	if (!definition) return;
	// get_candy() returns a separate list, so removing candies and filling their sockets does not
	// disturb the loop.
	for (const Ptr<Candy>& candy : get_candy()) {
		if (candy->Level() >= data.LevelMinNew) continue;
		// Remembered before remove(), after which the candy can no longer lead to its socket. The
		// replacement goes into the same place.
		BoardSocket* const socket = get_socket(candy);
		remove(candy);
		open(create_candy_box(socket, definition, CandySource::Replacement), OpenType::Auto);
	}
}

// ---- Offline time

double BoardManager::TimePaused()
{
	// Without a stored pause the difference to the current time is 0, so a first start earns no
	// boxes.
	return s_time_paused.is_stored() ? s_time_paused.get() : Main::CurrentTime();
}

void BoardManager::set_TimePaused(double time)
{
	// The stored time moves forward only. If it is 100 and the clock has been set back to 50, the
	// call is ignored, and time away counts again only once the clock has passed 100.
	if (time >= Main::CurrentTime() && time >= TimePaused()) s_time_paused = time;
}

void BoardManager::on_main_pause_listener() { set_TimePaused(Main::CurrentTime()); }

// The pause time is advanced immediately, so the offline boxes are not granted again after a crash.
void BoardManager::on_main_unpause_listener()
{
	const double interval = ABVariables::CANDY_SPAWN_OFFLINE_INTERVAL;
	// The test of the interval also prevents a division by zero below.
	const bool is_granted = CandyManager::IsRandomCandyUnlocked() && interval > 0;
	const double count = is_granted ? (Main::CurrentTime() - TimePaused()) / interval : 0;
	// After 1000 seconds away with an interval of 300, count is 3.33 and the loop creates 3 boxes.
	// A negative count creates none. The loop stops when the board is full, so the remaining boxes
	// are dropped and do not go to the queue.
	for (int32_t i = 1; i <= count && has_empty_socket(); ++i)
		create_candy_box(IncentivizeManager::get_candy_box_type(), CandySource::Offline);
	// Runs even if nothing was granted, so time spent away before random candies are unlocked is
	// not paid out later. The unused part of an interval, 100 seconds in the example, is lost too.
	set_TimePaused(Main::CurrentTime());
}

} // namespace game

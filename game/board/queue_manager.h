// Queues candies and eggs that are waiting for a free board socket.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/util/ptr.h"

#include <deque>
#include <memory>

namespace game {

class CandyDefinition;
class EggDefinition;
class QueuedCandy;
class QueuedEgg;
enum class CandySource : int32_t;
enum class EggSource : int32_t;

// Keeps two saved queues, for candies and for eggs. Entries return to the board one at a time as boxes, eggs
// first. An object pushed off the board (source Enqueue) goes to the front, any other to the back.
class QueueManager : public ManagerSingleton<QueueManager> {
	COMPONENT(QueueManager, ManagerSingleton<QueueManager>)

	static constexpr int32_t QUEUE_LIMIT = 999; // total for both queues
	static void setup();

	static int32_t NumCandy();
	static int32_t NumEgg();
	static int32_t NumQueued() { return NumCandy() + NumEgg(); }
	static bool IsMaxed() { return NumQueued() >= QUEUE_LIMIT; }

	// Return true if the object was queued. An amount is queued completely or not at all.
	static bool enqueue(const Ptr<CandyDefinition>& definition, CandySource source);
	static bool enqueue(const Ptr<CandyDefinition>& definition, int32_t amount, CandySource source);
	static bool enqueue(const Ptr<EggDefinition>& definition, EggSource source);
	static bool enqueue(const Ptr<EggDefinition>& definition, int32_t amount, EggSource source);

	// Return true if a box was placed on the board. A candy that finds no socket moves to the back.
	static bool dequeue();
	static bool dequeue_candy();
	static bool dequeue_egg();

	static Ptr<QueuedCandy> peek_queue_candy(); // null if the queue is empty
	static Ptr<QueuedEgg> peek_queue_egg();
	static const std::deque<Ptr<QueuedCandy>>& get_queue_candy();
	static const std::deque<Ptr<QueuedEgg>>& get_queue_egg();

	static inline engine::Event<const Ptr<QueuedCandy>&, bool /*is queued*/> on_queue_candy_changed_event;
	static inline engine::Event<const Ptr<QueuedEgg>&, bool> on_queue_egg_changed_event;
};

} // namespace game

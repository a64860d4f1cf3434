// What waits for a place on the board.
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

// Two saved queues. They come back one at a time, eggs first, as boxes. What was pushed off the board goes to
// the head (source Enqueue), everything else to the tail.
class QueueManager : public ManagerSingleton<QueueManager> {
	COMPONENT(QueueManager, ManagerSingleton<QueueManager>)

	static constexpr int32_t QUEUE_LIMIT = 999; // of both together
	static void setup();

	static int32_t NumCandy();
	static int32_t NumEgg();
	static int32_t NumQueued() { return NumCandy() + NumEgg(); }
	static bool IsMaxed() { return NumQueued() >= QUEUE_LIMIT; }

	// Whether it was queued; of an amount, all or none.
	static bool enqueue(const Ptr<CandyDefinition>& definition, CandySource source);
	static bool enqueue(const Ptr<CandyDefinition>& definition, int32_t amount, CandySource source);
	static bool enqueue(const Ptr<EggDefinition>& definition, EggSource source);
	static bool enqueue(const Ptr<EggDefinition>& definition, int32_t amount, EggSource source);

	// Whether a box came onto the board. A candy that finds no socket goes to the tail.
	static bool dequeue();
	static bool dequeue_candy();
	static bool dequeue_egg();

	static Ptr<QueuedCandy> peek_queue_candy(); // the next, or none
	static Ptr<QueuedEgg> peek_queue_egg();
	static const std::deque<Ptr<QueuedCandy>>& get_queue_candy();
	static const std::deque<Ptr<QueuedEgg>>& get_queue_egg();

	static inline engine::Event<const Ptr<QueuedCandy>&, bool /*is queued*/> on_queue_candy_changed_event;
	static inline engine::Event<const Ptr<QueuedEgg>&, bool> on_queue_egg_changed_event;
};

} // namespace game

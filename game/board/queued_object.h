// Base class of the entries in QueueManager's queues.
#pragma once

#include "game/save/save_object_base.h"
#include "game/text/hex_texts.h"

namespace game {

// An entry's save keys depend on its position in the queue. To reorder, call cache_values() on every entry
// and only then set_priority() on each, because an entry may overwrite the keys of another.
class QueuedObject : public SaveObjectBase {
public:
	virtual void cache_values() = 0;
	virtual void set_priority(int32_t position) = 0; // does nothing unless cache_values() was called

	using SaveObjectBase::cache_save_keys;
	void cache_save_keys(int32_t position) { cache_save_keys(StringHelper::to_hex(position)); }

	// Exchanges the save keys of two entries without touching the stored values.
	void swap_position(QueuedObject& other) { swap_save_keys(other); }
};

} // namespace game

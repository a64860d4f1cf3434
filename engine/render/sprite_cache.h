// Finished sprite pictures in memory, and the threads that make them.
#pragma once

#include "engine/render/atlas.h"

#include <compare>
#include <map>
#include <memory>

namespace engine {

// Composing a large, layered sprite takes tens of milliseconds, so a window composes it in the background and
// draws another size of the same sprite meanwhile. The cache keeps what was made up to a budget of bytes,
// dropping the least recently used first. All functions belong to the main thread.
class SpriteCache {
public:
	static constexpr size_t DEFAULT_BUDGET = 24 << 20; // bytes

	explicit SpriteCache(size_t budget = DEFAULT_BUDGET);
	~SpriteCache();

	// Sizes are the pixels of the sprite's square cell. A returned picture is valid until collect().
	const Pixels* find(const Image& image, int size); // Null if it has not been made.
	// Returns the cached size that stands in best for the given one, or 0 if the sprite has none.
	int nearest_size(const Image& image, int size) const;

	enum class Priority { Visible, Ahead };
	// Queues the picture, unless it is cached or already queued. Visible ones are made first.
	void request(const Image& image, int size, Priority priority);
	// Moves finished pictures into the cache, and returns true if there were any.
	bool collect();

	bool is_busy() const; // True until every requested picture has been collected.
	size_t bytes() const { return m_bytes; }

private:
	struct Key {
		int image_number;
		int size;
		auto operator<=>(const Key&) const = default;
	};
	struct Entry {
		Pixels picture;
		uint64_t last_use;
	};
	struct Workers;

	void trim();

	std::unique_ptr<Workers> m_workers;
	std::map<Key, Entry> m_entries;
	std::map<Key, Priority> m_under_way;
	size_t m_budget;
	size_t m_bytes = 0;
	uint64_t m_use_counter = 0;
};

} // namespace engine

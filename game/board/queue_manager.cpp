#include "game/board/queue_manager.h"

#include "game/animals/eggs/egg_box.h"
#include "game/board/board_manager.h"
#include "game/board/candy_box.h"
#include "game/board/queued_candy.h"
#include "game/board/queued_egg.h"
#include "game/save/save_writer.h"
#include "game/save/saved.h"

#include <ranges>

namespace game {

namespace {

// The entries of one kind and their saved number. They stand at the positions 0, 1, 2 ... in the save.
template<class Entry> struct SavedQueue {
	using Item = std::shared_ptr<Entry>;
	Saved<int32_t> count;
	std::deque<Item> entries;

	explicit SavedQueue(std::string key) : count(std::move(key), 0, {0, QueueManager::QUEUE_LIMIT}) {}

	// Counts the entries themselves, because a damaged saved number would lose some.
	void load()
	{
		entries.clear();
		const int32_t used = SaveSystem::count_slots(Entry().SaveKeyBase(), QueueManager::QUEUE_LIMIT);
		for (int32_t position = 0; position < used; ++position)
			if (Item entry = Entry::create(position); entry->Definition())
				entries.push_back(std::move(entry));
		if (int32_t(entries.size()) < used) {
			SaveWriter::current().keep_old("dropped-content");
			renumber();
		}
		count = int32_t(entries.size());
	}

	template<class Definition, class Source> Item add(const Definition& definition, Source source)
	{
		Item entry = Entry::create(definition, int32_t(entries.size()), source);
		if (source == Source::Enqueue) {
			pass_through(*entry, entries | std::views::reverse);
			entries.push_front(entry);
		} else {
			entries.push_back(entry);
		}
		count = int32_t(entries.size());
		return entry;
	}

	Item take() // null if the queue is empty
	{
		if (entries.empty()) return {};
		Item entry = std::move(entries.front());
		entries.pop_front();
		count = int32_t(entries.size());
		pass_through(*entry, entries);
		entry->destroy();
		return entry;
	}

	// Moves an entry from one end of the queue to the other, and each of the others by one position. Reuses
	// the save keys and writes only the values that change, because a queue may hold a thousand entries.
	static void pass_through(Entry& moved, auto&& others)
	{
		const Entry* previous = &moved;
		for (const Item& entry : others) {
			entry->swap_position(moved);
			entry->save_over(*previous);
			previous = entry.get();
		}
		moved.save_over(*previous);
	}

	void renumber()
	{
		for (const Item& entry : entries) entry->cache_values();
		SaveSystem::delete_matching_keys(Entry().SaveKeyBase());
		int32_t position = 0;
		for (const Item& entry : entries) entry->set_priority(position++);
	}
};

SavedQueue<QueuedCandy> s_queued_candies{"QueueManager::NumCandy"};
SavedQueue<QueuedEgg> s_eggs{"QueueManager::NumEgg"};

template<class Entry, class Definition, class Source, class Changed>
bool add(SavedQueue<Entry>& queue, const Definition& definition, Source source, const Changed& event)
{
	if (!definition || QueueManager::IsMaxed()) return false;
	const auto entry = queue.add(definition, source);
	event(entry, true);
	return true;
}

template<class Definition, class Source>
bool add_all(const Definition& definition, int32_t amount, Source source)
{
	if (!definition || int64_t(amount) + QueueManager::NumQueued() >= QueueManager::QUEUE_LIMIT) return false;
	bool is_queued = true;
	for (int32_t i = 0; i < amount; ++i) is_queued &= QueueManager::enqueue(definition, source);
	return is_queued;
}

} // namespace

void QueueManager::setup()
{
	s_queued_candies.load();
	s_eggs.load();
}

int32_t QueueManager::NumCandy() { return s_queued_candies.count; }
int32_t QueueManager::NumEgg() { return s_eggs.count; }

bool QueueManager::enqueue(const Ptr<CandyDefinition>& definition, CandySource source)
{
	return add(s_queued_candies, definition, source, on_queue_candy_changed_event);
}

bool QueueManager::enqueue(const Ptr<EggDefinition>& definition, EggSource source)
{
	return add(s_eggs, definition, source, on_queue_egg_changed_event);
}

bool QueueManager::enqueue(const Ptr<CandyDefinition>& definition, int32_t amount, CandySource source)
{
	return add_all(definition, amount, source);
}

bool QueueManager::enqueue(const Ptr<EggDefinition>& definition, int32_t amount, EggSource source)
{
	return add_all(definition, amount, source);
}

bool QueueManager::dequeue() { return NumEgg() > 0 ? dequeue_egg() : dequeue_candy(); }

bool QueueManager::dequeue_candy()
{
	const auto entry = s_queued_candies.take();
	if (!entry) return false;
	const bool is_placed = bool(BoardManager::create_candy_box(entry->Definition(), CandySource::Dequeue));
	on_queue_candy_changed_event(entry, false);
	return is_placed;
}

bool QueueManager::dequeue_egg()
{
	const auto entry = s_eggs.take();
	if (!entry) return false;
	const bool is_placed = bool(BoardManager::create_egg_box(entry->Definition(), EggSource::Dequeue));
	on_queue_egg_changed_event(entry, false);
	return is_placed;
}

std::shared_ptr<QueuedCandy> QueueManager::peek_queue_candy()
{
	return s_queued_candies.entries.empty() ? nullptr : s_queued_candies.entries.front();
}

std::shared_ptr<QueuedEgg> QueueManager::peek_queue_egg()
{
	return s_eggs.entries.empty() ? nullptr : s_eggs.entries.front();
}

const std::deque<std::shared_ptr<QueuedCandy>>& QueueManager::get_queue_candy()
{
	return s_queued_candies.entries;
}
const std::deque<std::shared_ptr<QueuedEgg>>& QueueManager::get_queue_egg() { return s_eggs.entries; }

} // namespace game

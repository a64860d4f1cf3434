// A saved collection of objects that are created and destroyed in play, such as candies, eggs and animals.
#pragma once

#include "game/save/save_writer.h"
#include "game/save/saved.h"
#include "game/text/hex_texts.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

namespace game {

// Each object has a slot, whose index is its id in the save. A new object takes the first free slot; the slot
// count is saved and only grows. destroy() is deferred: the owner must call destroy_pending() in the next
// frame and before the game is saved.
template<class T> class SaveSlots {
public:
	using Item = std::shared_ptr<T>;

	explicit SaveSlots(std::string save_key_count) : m_count(std::move(save_key_count)) {}

	// Loads every slot with `make`. Objects that fail `is_kept` are destroyed and their slots freed, but the
	// old save is kept: they may be a newer game's, or damaged, or their kind is missing in the content.
	template<class Make, class Keep> void load(Make make, Keep is_kept)
	{
		m_pending.clear();
		m_items.assign(size_t(repair_count()), nullptr);
		for (size_t slot = 0; slot < m_items.size(); ++slot) {
			const std::string hex = StringHelper::to_hex(int32_t(slot));
			const bool was_used = is_used(hex); // make() gives the object a GUID
			Item item = make(hex);
			if (is_kept(*item)) {
				m_items[slot] = std::move(item);
			} else {
				item->destroy();
				if (was_used) SaveWriter::current().keep_old("dropped-content");
			}
		}
	}

	template<class Make> Item create(Make make)
	{
		const size_t slot = size_t(std::ranges::find(m_items, nullptr) - m_items.begin());
		if (slot == m_items.size()) {
			m_items.emplace_back();
			m_count = int32_t(m_items.size());
		}
		return m_items[slot] = make(StringHelper::to_hex(int32_t(slot)));
	}

	const std::vector<Item>& items() const { return m_items; } // indexed by slot; null in a free slot
	int32_t count() const { return m_count; }                  // includes free slots
	template<class Test> Item find(Test test) const            // returns the first match, or null
	{
		const auto at = std::ranges::find_if(m_items, [&](const Item& item) { return item && test(*item); });
		return at != m_items.end() ? *at : nullptr;
	}

	bool is_alive(const Item& item) const // false once destruction is pending
	{
		return std::ranges::count(m_items, item) && !std::ranges::count(m_pending, item);
	}
	bool destroy(const Item& item) // returns false if the item is unknown or already pending
	{
		if (!item || !is_alive(item)) return false;
		m_pending.push_back(item);
		return true;
	}
	void destroy_pending()
	{
		const std::vector<Item> pending = std::exchange(m_pending, {});
		for (const Item& item : pending) item->destroy();
		for (const Item& item : pending) std::ranges::replace(m_items, item, Item());
	}

private:
	static constexpr int32_t MAX_SLOTS = 65'536;
	static constexpr int32_t MAX_FREE_SLOTS_AT_END = 1'000;

	// True if the save has an object in that slot. Each one has a GUID.
	static bool is_used(const std::string& hex)
	{
		return SaveSystem::has_key(std::string(T().SaveKeyBase()) + hex + "GUID", SaveKeyType::String);
	}

	// Returns the number of slots to load. A saved count that leaves out an object of the save, or lies far
	// beyond the last one, is damaged and is replaced by the number of slots in use.
	int32_t repair_count()
	{
		const int32_t saved = m_count;
		int32_t count = std::clamp(saved, 0, MAX_SLOTS);
		const int32_t used = SaveSystem::count_slots(T().SaveKeyBase(), MAX_SLOTS);
		if (saved < used || saved > used + MAX_FREE_SLOTS_AT_END) count = used;
		if (count != saved) m_count = count;
		return count;
	}

	Saved<int32_t> m_count;
	std::vector<Item> m_items;
	std::vector<Item> m_pending;
};

} // namespace game

// Saved objects that come and go, such as candies, boxes, eggs and animals.
#pragma once

#include "game/save/saved.h"
#include "game/text/hex_texts.h"

#include <algorithm>
#include <concepts>
#include <memory>
#include <utility>
#include <vector>

namespace game {

// Each lies in a slot, whose number is its id in the save. A new one takes the first free slot; the number of
// slots is saved and only grows. Objects are destroyed together, in the next frame and before the game is
// saved: their keeper calls destroy_pending then.
template<class T> class SaveSlots {
public:
	using Item = std::shared_ptr<T>;

	explicit SaveSlots(std::string save_key_count) : m_count(std::move(save_key_count)) {}

	// Everything as it was saved. What is not to be kept is deleted, and its slot free.
	template<class Make, class Keep> void load(Make make, Keep is_kept)
	{
		m_pending.clear();
		m_items.assign(size_t(repair_count()), nullptr);
		for (size_t slot = 0; slot < m_items.size(); ++slot) {
			Item item = make(StringHelper::to_hex(int32_t(slot)));
			if (is_kept(*item))
				m_items[slot] = std::move(item);
			else
				item->destroy();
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

	const std::vector<Item>& items() const { return m_items; } // by slot; none in a free one
	int32_t count() const { return m_count; }                  // of all slots
	template<class Test> Item find(Test test) const            // the first that passes
	{
		const auto at = std::ranges::find_if(m_items, [&](const Item& item) { return item && test(*item); });
		return at != m_items.end() ? *at : nullptr;
	}

	bool is_alive(const Item& item) const // not about to be destroyed
	{
		return std::ranges::count(m_items, item) && !std::ranges::count(m_pending, item);
	}
	bool destroy(const Item& item) // false when it is none of these, or waits already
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

	// Returns the number of slots to load. A saved count that leaves out an object of the save, or lies far
	// beyond the last one, is damaged and is replaced by the number of slots in use.
	int32_t repair_count()
	{
		const int32_t saved = m_count;
		int32_t count = std::clamp(saved, 0, MAX_SLOTS);
		if constexpr (std::default_initializable<T>) {
			const int32_t used = SaveSystem::count_slots(T().SaveKeyBase(), MAX_SLOTS);
			if (saved < used || saved > used + MAX_FREE_SLOTS_AT_END) count = used;
		}
		if (count != saved) m_count = count;
		return count;
	}

	Saved<int32_t> m_count;
	std::vector<Item> m_items, m_pending;
};

} // namespace game

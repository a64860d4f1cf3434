// Chance by weight: an item of weight 5 comes five times as often as one of weight 1.
#pragma once

#include "game/util/pointer_to.h"

#include <cstdint>
#include <span>
#include <vector>

namespace game {

class IWeightedObject {
public:
	virtual ~IWeightedObject() = default;
	virtual int32_t Weight() const = 0;
	virtual void cache_weight() = 0; // recomputes Weight() from the game state
};

class WeightedObject : public IWeightedObject {
public:
	static constexpr int32_t WEIGHT_MAX = 99'999'999;

	explicit WeightedObject(int32_t weight) : m_weight(weight) {}
	int32_t Weight() const override { return m_weight; }
	void set_Weight(int32_t weight) { m_weight = weight; }
	void cache_weight() override {}

private:
	int32_t m_weight;
};

class WeightedInt : public IWeightedObject {
public:
	WeightedInt(int32_t value, int32_t weight) : m_value(value), m_weight(weight) {}
	int32_t Value() const { return m_value; }
	void set_Value(int32_t value) { m_value = value; }
	int32_t Weight() const override { return m_cached_weight; } // 0 until it is cached
	void set_Weight(int32_t weight) { m_cached_weight = weight; }
	void cache_weight() override { m_cached_weight = is_valid() ? m_weight : 0; }
	virtual bool is_valid() const { return true; }

protected:
	int32_t m_value;
	int32_t m_weight;

private:
	int32_t m_cached_weight = 0;
};

// Lists hold the objects or pointers to them; null pointers are allowed.
class WeightedObjectHelper {
public:
	static constexpr int32_t WEIGHT_MAX = WeightedObject::WEIGHT_MAX; // such an item is always taken

	template<class List> static void cache_weights(List& list) { cache_weights(objects_of(list)); }
	template<class List> static int64_t get_total_weight(List& list) // ignores negative weights
	{
		return get_total_weight(objects_of(list));
	}
	// Returns a pointer to a randomly drawn entry, or null if no entry has a weight.
	template<class List> static auto get_random_weighted_entry(List& list)
	{
		const int32_t index = get_random_index(objects_of(list));
		if constexpr (requires { list[0].Weight(); })
			return index < 0 ? nullptr : &list[size_t(index)];
		else
			return index < 0 ? typename List::value_type() : list[size_t(index)];
	}

private:
	using Objects = std::span<IWeightedObject* const>;
	template<class List> static std::vector<IWeightedObject*> objects_of(List& list)
	{
		std::vector<IWeightedObject*> objects;
		for (auto& item : list) objects.push_back(pointer_to<IWeightedObject>(item));
		return objects;
	}
	static void cache_weights(Objects objects);
	static int64_t get_total_weight(Objects objects);
	static int32_t get_random_index(Objects objects);
};

} // namespace game

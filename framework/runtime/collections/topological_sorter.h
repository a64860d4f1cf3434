// Sorts items so that each comes after its dependencies.
#pragma once

#include "engine/core/function.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

namespace hadrix {

// Meant for small graphs. Independent items keep their input order. Throws on a cycle.
template<class T> class TopologicalSorter {
public:
	using Dependencies = std::function<std::vector<T>(const T&)>;

	// After TSort() has thrown for a cycle: the dependency path that led into the cycle.
	static inline std::vector<T> LastCyclicOrder;

	static std::vector<T> TSort(const std::vector<T>& source, const Dependencies& dependencies)
	{
		if (!dependencies) return source;
		LastCyclicOrder.clear();
		std::vector<ItemTag> nodes;
		const auto add = [&](const T& item) {
			if (std::ranges::find(nodes, item, &ItemTag::Item) == nodes.end()) nodes.push_back({item});
		};
		for (const T& item : source) {
			add(item);
			std::ranges::for_each(dependencies(item), add);
		}
		std::vector<T> sorted;
		for (ItemTag& node : nodes) Visit(node, nodes, dependencies, sorted);
		return sorted;
	}

private:
	enum SortTag { NotMarked, TempMarked, Marked };
	struct ItemTag {
		T Item;
		SortTag Tag = NotMarked;
	};

	static void Visit(ItemTag& node, std::vector<ItemTag>& all_nodes, const Dependencies& dependencies,
	                  std::vector<T>& sorted)
	{
		if (node.Tag == TempMarked) throw std::runtime_error("Cyclical Dependency Found when sorting");
		if (node.Tag == Marked) return;
		node.Tag = TempMarked;
		LastCyclicOrder.push_back(node.Item);
		for (const T& item : dependencies(node.Item)) {
			const auto found = std::ranges::find(all_nodes, item, &ItemTag::Item);
			if (found == all_nodes.end())
				throw std::out_of_range("TopologicalSorter: a dependency that is no item");
			Visit(*found, all_nodes, dependencies, sorted);
		}
		LastCyclicOrder.pop_back();
		node.Tag = Marked;
		sorted.push_back(node.Item);
	}
};

} // namespace hadrix

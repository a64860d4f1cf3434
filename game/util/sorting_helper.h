// Sorts records by a chosen key, texts in the order of the player's language.
#pragma once

#include "game/util/pointer_to.h"
#include "game/util/sortable.h"

#include <algorithm>

namespace game {

class SortingHelper {
public:
	// Returns a negative value if `a` sorts first and a positive one if `b` does. Null sorts last.
	static int32_t compare(const ISortable* a, const ISortable* b, SortType type);

	// Stable sort of a list of records or of pointers to records.
	template<class List> static void sort(List& list, SortType type, bool ascending)
	{
		if (type == SortType::Invalid) return;
		std::ranges::stable_sort(list, [&](const auto& x, const auto& y) {
			const int32_t order =
			    compare(pointer_to<const ISortable>(x), pointer_to<const ISortable>(y), type);
			return ascending ? order < 0 : order > 0;
		});
	}
};

} // namespace game

/*
 * Three-way comparison of two records, where the sort type decides whether numbers or texts are
 * compared.
 */
#include "game/util/sorting_helper.h"

#include "engine/system/languages.h"

namespace game {

// Comparing instead of subtracting avoids overflow for values far apart.
static int32_t compare_numbers(int32_t a, int32_t b) { return (a > b) - (a < b); }

int32_t SortingHelper::compare(const ISortable* a, const ISortable* b, SortType type)
{
	if (a == b) return 0;
	// Two nulls already counted as equal above, so at most one is null here.
	if (!a || !b) return a ? -1 : 1;
	switch (type) {
	case SortType::EnumValue: return compare_numbers(a->get_sort_int(type), b->get_sort_int(type));
	case SortType::SortOrder: return compare_numbers(a->SortOrder(), b->SortOrder());
	case SortType::DisplayName:
	case SortType::EnumName:
	case SortType::UniqueID: return engine::compare_names(a->get_sort_string(type), b->get_sort_string(type));
	case SortType::Invalid: break;
	}
	return 0;
}

} // namespace game

// Base of the data objects that the rows of a list display.
#pragma once

#include "game/util/sortable.h"

namespace game {

class WidgetDataBase : public ISortable {
public:
	int32_t SortOrder() const override { return m_sort_order; }
	virtual void set_SortOrder(int32_t sort_order) { m_sort_order = sort_order; }
	int32_t get_sort_int(SortType type) const override
	{
		return type == SortType::SortOrder ? SortOrder() : 0;
	}
	std::string get_sort_string(SortType) const override { return {}; }

private:
	int32_t m_sort_order = 0;
};

} // namespace game

// A table with an optional fixed cell size.
#pragma once

#include "engine/ui/layout/table.h"

namespace engine {

// Templates create a UIGrid for every row, column and grid, so both UITable and UIGrid fields can refer to
// it.
class UIGrid : public UITable {
	COMPONENT(UIGrid, UITable)
	FIELDS(m_cell_width, m_cell_height)

public:
	// 0: as large as the largest child. A negative height lays the rows out upwards.
	float cell_height() const { return m_cell_height; }

protected:
	Vec2 cell_size() const override { return {m_cell_width, m_cell_height}; }

private:
	friend struct UIElements;
	float m_cell_width = 0;
	float m_cell_height = 0;
};

} // namespace engine

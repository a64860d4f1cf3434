// A table whose cells may all have one size.
#pragma once

#include "engine/ui/table.h"

namespace engine {

// Templates make one for each row, column and grid, so that fields of both classes can name it.
class UIGrid : public UITable {
	COMPONENT(UIGrid, UITable)
	FIELDS(m_cell_width, m_cell_height)

public:
	// 0: as large as the largest child. A negative height lays the rows out upwards.
	float cell_width() const { return m_cell_width; }
	float cell_height() const { return m_cell_height; }
	void set_cell_size(float width, float height);

protected:
	Vec2 cell_size() const override { return {m_cell_width, m_cell_height}; }

private:
	friend struct UIElements;
	float m_cell_width = 0, m_cell_height = 0;
};

} // namespace engine

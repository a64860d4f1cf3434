// Lays out children in a row, a column or a table.
#pragma once

#include "engine/ui/layout/layout_container.h"

namespace engine {

// Children keep their own sizes. A column is as wide as its widest child and a row as high as its highest.
// Children without a size of their own share the remaining space.
class UITable : public UILayoutContainer {
	COMPONENT(UITable, UILayoutContainer)
	FIELDS(m_columns, m_gap, m_padding)

public:
	int columns() const { return m_columns; }

	Vec2 content_size() const override;
	void arrange(bool is_exact) override;

protected:
	virtual Vec2 cell_size() const { return {}; } // 0 sizes cells to fit the children

private:
	friend struct UIElements;
	struct Cells;
	int32_t m_columns = 0; // 0: all in one row
	Vec2 m_gap;
	Vec2 m_padding; // x at the left and right, y at the top and bottom
};

} // namespace engine

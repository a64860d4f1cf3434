// Rows, columns, and rows of columns.
#pragma once

#include "engine/ui/layout_container.h"

namespace engine {

// Children stand side by side, each as large as it is; with several columns all of a column are as wide as
// its widest and all of a row as high as its highest. What has no size of its own shares the room that is
// left.
class UITable : public UILayoutContainer {
	COMPONENT(UITable, UILayoutContainer)
	FIELDS(m_columns, m_gap, m_padding)

public:
	void set_columns(int columns); // 0: all in one row
	int columns() const { return m_columns; }
	void set_gap(Vec2 gap);
	void set_padding(Vec2 padding); // at the left and right, above and below

	Vec2 content_size() const override;
	void arrange(bool is_exact) override;

protected:
	virtual Vec2 cell_size() const { return {}; } // 0: as the children need it

private:
	friend struct UIElements;
	struct Cells;
	int32_t m_columns = 0;
	Vec2 m_gap, m_padding;
};

} // namespace engine

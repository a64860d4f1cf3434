#include "engine/ui/layout/table.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/widget.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace engine {

namespace {

using SizeFrom = UIWidget::SizeFrom;

// The columns of a table from left to right, or its rows from top to bottom.
struct Tracks {
	struct Track {
		float length = 0;
		bool takes_rest = false;     // a widget in it has no size of its own and fills the spare room
		bool can_be_shorter = false; // a widget in it may get less than its preferred size
	};
	std::vector<Track> all;
	float gap;

	Tracks(size_t count, float length, float gap_) : all(count, {length}), gap(gap_) {}
	float total() const
	{
		const float lengths = std::accumulate(all.begin(), all.end(), 0.f,
		                                      [](float sum, const Track& t) { return sum + t.length; });
		return all.empty() ? 0 : lengths + gap * float(all.size() - 1);
	}
	void share(float room)
	{
		const float rest = room - total();
		const auto takers = std::ranges::count_if(all, &Track::takes_rest);
		float flexible = 0;
		for (const Track& track : all)
			if (track.can_be_shorter) flexible += track.length;
		for (Track& track : all)
			if (rest > 0 && track.takes_rest)
				track.length += rest / float(takers);
			else if (rest < 0 && track.can_be_shorter)
				track.length *= std::max(1 + rest / flexible, 0.f);
	}
};

} // namespace

struct UITable::Cells {
	std::vector<UIWidget*> items;
	std::vector<Vec2> sizes; // the items' preferred sizes
	size_t columns;
	Tracks across, down;

	Cells(std::vector<UIWidget*> all, int columns_asked, Vec2 cell, Vec2 gap)
	    : items(std::move(all)),
	      columns(columns_asked > 0 ? std::min(size_t(columns_asked), items.size()) : items.size()),
	      across(columns, cell.x, gap.x),
	      down(columns ? (items.size() + columns - 1) / columns : 0, cell.y, gap.y)
	{
		for (size_t i = 0; i < items.size(); ++i) {
			const Vec2 size = sizes.emplace_back(items[i]->wanted_size());
			Tracks::Track &column = across.all[i % columns], &row = down.all[i / columns];
			if (cell.x == 0) column.length = std::max(column.length, size.x);
			if (cell.y == 0) row.length = std::max(row.length, size.y);
			column.takes_rest |= cell.x == 0 && items[i]->width_from() == SizeFrom::Parent;
			row.takes_rest |= cell.y == 0 && items[i]->height_from() == SizeFrom::Parent;
			column.can_be_shorter |= items[i]->can_be_narrower();
		}
	}
};

Vec2 UITable::content_size() const
{
	const Vec2 cell = cell_size();
	const Cells cells(items(), m_columns, {cell.x, std::abs(cell.y)}, m_gap);
	return Vec2{cells.across.total(), cells.down.total()} + m_padding * 2;
}

void UITable::arrange(bool is_exact)
{
	const Vec2 cell = cell_size();
	Cells cells(items(), m_columns, {cell.x, std::abs(cell.y)}, m_gap);
	const Vec2 content{cells.across.total(), cells.down.total()};
	const Ref<UIWidget> widget = object().get<UIWidget>();
	const Rect box = widget ? widget->rect() : Rect{-content.x / 2, -content.y / 2, content.x, content.y};
	const Vec2 room = Vec2{box.width, box.height} - m_padding * 2;
	cells.across.share(room.x);
	cells.down.share(room.y);

	const bool is_upwards = cell.y < 0;
	const float start = box.x + m_padding.x + std::min(room.x - cells.across.total(), 0.f) / 2;
	float x = start, y = is_upwards ? box.y + m_padding.y : box.y + box.height - m_padding.y;
	for (size_t i = 0; i < cells.items.size(); ++i) {
		UIWidget& item = *cells.items[i];
		const float width = cells.across.all[i % cells.columns].length,
		            height = cells.down.all[i / cells.columns].length;
		Vec2 size = cells.sizes[i];
		if (item.width_from() == SizeFrom::Parent) size.x = width;
		if (item.can_be_narrower()) size.x = std::min(size.x, width);
		if (item.height_from() == SizeFrom::Parent) size.y = height;
		const Vec2 middle{x + width / 2, is_upwards ? y + height / 2 : y - height / 2};
		item.settle(size, middle + (item.pivot() - Vec2{0.5f, 0.5f}) * size, is_exact);
		UILayout::lay_out_content(item);
		x += width + m_gap.x;
		if ((i + 1) % cells.columns != 0) continue;
		x = start;
		y += (height + m_gap.y) * (is_upwards ? 1 : -1);
	}
}

} // namespace engine

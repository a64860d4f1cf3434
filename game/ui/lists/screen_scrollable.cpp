/*
 * Connects a screen to a ScrollViewLayout and keeps the position in the list across refreshes.
 * on_wake() sets the layout up without entries; refresh() then rebuilds or refreshes the rows and
 * snaps to an entry.
 */
#include "game/ui/lists/screen_scrollable.h"

namespace game {

void ScreenScrollable::on_wake()
{
	ScreenBase::on_wake();
	if (!m_scroll_view_layout) m_scroll_view_layout = object().get<ScrollViewLayout>();
	if (!m_scroll_view_layout) return;
	m_scroll_view_layout->setup(this, {});
	m_scroll_view_layout->add_on_drag_started([this] { on_drag_started_listener(); }, this);
}

void ScreenScrollable::refresh_scrollable_base(bool is_data_dirty)
{
	if (!m_scroll_view_layout) return;
	ScrollViewLayout& layout = *m_scroll_view_layout;
	// Taken before the rebuild, while the old entries are still there. The index is kept, not the
	// entry: if entry 5 was centered, whatever is at 5 afterwards gets centered.
	int32_t index = SnapOnRefresh() ? layout.get_index(layout.ClosestData()) : -1;
	if (is_data_dirty || layout.Data().empty())
		layout.rebuild(build_data());
	else
		layout.refresh();
	// An entry given here replaces the kept index. If it is not in the list, the index becomes -1
	// and nothing snaps.
	if (const Entry entry = get_snap_to_data()) index = layout.get_index(entry);
	// The new list may be shorter than the kept index.
	if (index >= 0 && size_t(index) < layout.Data().size()) layout.snap_to_data(layout.Data()[size_t(index)]);
}

void ScreenScrollable::rebuild_data()
{
	if (m_scroll_view_layout) m_scroll_view_layout->update_data(build_data());
}

void ScreenScrollable::scroll_to_data(const Entry& data)
{
	if (m_scroll_view_layout) m_scroll_view_layout->scroll_to_data(data);
}

void ScreenScrollable::snap_to_data(const Entry& data)
{
	if (m_scroll_view_layout) m_scroll_view_layout->snap_to_data(data);
}

void ScreenScrollable::toggle_additional_input(bool is_available)
{
	if (m_scroll_view_layout) m_scroll_view_layout->toggle_additional_input(is_available);
}

} // namespace game

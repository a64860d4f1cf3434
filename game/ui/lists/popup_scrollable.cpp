/*
 * Connects a popup to a ScrollViewLayout. on_wake() sets the layout up without entries, and
 * refresh_scrollable_base() later fills it with what the subclass returns from get_data(). Without
 * a layout, these calls do nothing.
 */
#include "game/ui/lists/popup_scrollable.h"

namespace game {

void PopupScrollable::on_wake()
{
	PopupBase::on_wake();
	if (!m_scroll_view_layout) m_scroll_view_layout = object().get<ScrollViewLayout>();
	if (!m_scroll_view_layout) return;
	m_scroll_view_layout->setup(this, {});
	m_scroll_view_layout->add_on_drag_started([this] { on_drag_started_listener(); }, this);
}

WidgetScrollable* PopupScrollable::get_widget_scrollable(const ScrollViewLayout::Entry& data) const
{
	return m_scroll_view_layout ? m_scroll_view_layout->get_widget(data) : nullptr;
}

void PopupScrollable::refresh_scrollable_base(bool is_data_dirty)
{
	if (!m_scroll_view_layout) return;
	// An empty list is rebuilt even if nothing is dirty, which covers the first refresh after the
	// empty setup.
	if (is_data_dirty || m_scroll_view_layout->Data().empty())
		m_scroll_view_layout->rebuild(get_data());
	else
		m_scroll_view_layout->refresh();
}

void PopupScrollable::toggle_additional_input(bool is_available)
{
	if (m_scroll_view_layout) m_scroll_view_layout->toggle_additional_input(is_available);
}

} // namespace game

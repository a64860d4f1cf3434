// Base of the popups that show a long list.
#pragma once

#include "game/ui/base/popup_base.h"
#include "game/ui/lists/scroll_view_layout.h"

namespace game {

class PopupScrollable : public PopupBase {
	COMPONENT(PopupScrollable, PopupBase)
	FIELDS(m_scroll_view_layout)

	WidgetScrollable* get_widget_scrollable(const ScrollViewLayout::Entry& data) const;

protected:
	void on_wake() override;
	void toggle_additional_input(bool is_available) override;
	void refresh_scrollable_base(bool is_data_dirty);

	virtual ScrollViewLayout::Entries get_data() = 0;
	virtual void on_drag_started_listener() {}

	engine::Ref<ScrollViewLayout> m_scroll_view_layout; // if null, the one on this object is used
};

} // namespace game

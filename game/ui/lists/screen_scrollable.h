// Base of the screens that show a long list.
#pragma once

#include "game/ui/base/screen_base.h"
#include "game/ui/lists/scroll_view_layout.h"

namespace game {

class ScreenScrollable : public ScreenBase {
	COMPONENT(ScreenScrollable, ScreenBase)
	FIELDS(m_scroll_view_layout)

	using Entry = ScrollViewLayout::Entry;
	using Entries = ScrollViewLayout::Entries;

	void refresh() override { refresh_scrollable_base(IsDataDirty); }
	void set_dirty() { IsDataDirty = true; }
	void scroll_to_data(const Entry& data);
	void snap_to_data(const Entry& data);
	virtual void rebuild_data();
	bool IsScrollableBusy() const { return m_scroll_view_layout && m_scroll_view_layout->IsBusy(); }

protected:
	void on_wake() override;
	void toggle_additional_input(bool is_available) override;
	void refresh_scrollable_base(bool is_data_dirty);

	virtual bool SnapOnRefresh() const { return true; }  // whether a refresh re-centers the centered entry
	virtual Entries build_data() = 0;                    // clears IsDataDirty
	virtual Entry get_snap_to_data() { return nullptr; } // an entry to center instead
	virtual void on_drag_started_listener() {}

	engine::Ref<ScrollViewLayout> m_scroll_view_layout; // if null, the one on this object is used
	bool IsDataDirty = false;
};

} // namespace game

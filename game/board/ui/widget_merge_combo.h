// A bar that shows the time left to continue a merge combo.
#pragma once

#include "game/ui/base/widget_base.h"

namespace engine {
class UISprite;
}

namespace game {

struct CandyMergeData;

// Shows a praise text at every third merge, stronger each time.
class WidgetMergeCombo : public WidgetBase {
	COMPONENT(WidgetMergeCombo, WidgetBase)
	FIELDS(m_loc_keys_encouragement, m_progress_bar)

	static bool IsMergeComboEncouraging(); // the running combo has a length that earns a text
	void drain_merge_combo_timer();

protected:
	void on_show_start() override;
	void add_listeners() override;

private:
	engine::Routine drain_routine();
	void encourage(const CandyMergeData& data);
	void on_candy_merged_listener(const CandyMergeData& data);

	std::vector<std::string> m_loc_keys_encouragement; // the mildest first
	engine::Ref<engine::UISprite> m_progress_bar;
	engine::RoutineSlot m_coroutine_drain;
};

} // namespace game

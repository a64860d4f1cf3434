// The top HUD's list of quest slots.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

#include <vector>

namespace game {

class Quest;
class WidgetQuest;
enum class QuestCategory : int32_t;

// Fills its slots when it is shown, so its template must start inactive. A slot whose quest changes is filled
// again a second after the last change.
class WidgetQuestDisplay : public WidgetBase {
	COMPONENT(WidgetQuestDisplay, WidgetBase)
	FIELDS(m_widgets_quest)

	static constexpr const char* SAVE_KEY_IS_UNLOCKED = "WidgetQuestDisplay::IsUnlocked";

	static bool IsUnlocked() { return false; } // whatever is saved: the top HUD keeps the display hidden
	static void set_IsUnlocked(bool is_unlocked);

	void refresh() override;
	// These return null if no slot matches.
	WidgetQuest* get_widget(const Ptr<Quest>& quest) const;
	WidgetQuest* get_widget(QuestCategory category) const;

protected:
	void add_listeners() override;
	void on_show_start() override;

private:
	WidgetQuest* get_widget_at(int32_t index) const;
	void on_slot_changed_listener(const Ptr<Quest>& quest, int32_t index);
	void populate_pending();

	List<WidgetQuest> m_widgets_quest; // by slot
	std::vector<int32_t> m_pending_indicies;
	engine::RoutineSlot m_wait_to_populate;
};

} // namespace game

// Shows one quest in full.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/util/ptr.h"

namespace game {

class Quest;
class WidgetQuest;

// Shown with a slot index and a source. Closes when any quest completes.
class PopupQuestInfo : public PopupBase {
	COMPONENT(PopupQuestInfo, PopupBase)
	FIELDS(m_widget_quest, m_label_title)

	UISource UISourceDismiss() const override { return UISource::PopupQuestInfoButtonDismiss; }
	void show(const Arguments& arguments) override;
	void invoke_show(int32_t index, const Arguments& arguments);

protected:
	void add_listeners() override;
	void on_show_start() override;

private:
	void on_quest_progress_listener(const Ptr<Quest>& quest);

	engine::Ref<WidgetQuest> m_widget_quest;
	Label m_label_title;
	int32_t m_index = -1;
};

} // namespace game

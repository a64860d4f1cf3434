// The next thing that waits for a place on the board.
#pragma once

#include "game/ui/base/widget_base.h"

#include <memory>

namespace game {

class QueuedCandy;
class QueuedEgg;
class WidgetAlertType;
class WidgetCandyInfo;

// Eggs first, as they come. Gone when nothing waits.
class WidgetQueuedObjects : public WidgetBase {
	COMPONENT(WidgetQueuedObjects, WidgetBase)
	FIELDS(m_widget_alert_type, m_widget_candy_info, m_display_egg, m_display_max, m_label_count)

	void refresh() override;

protected:
	void add_listeners() override;

private:
	engine::Ref<WidgetAlertType> m_widget_alert_type;
	engine::Ref<WidgetCandyInfo> m_widget_candy_info;
	engine::Ref<engine::SceneObject> m_display_egg, m_display_max; // the second: no more can wait
	engine::Ref<engine::UILabel> m_label_count;
};

} // namespace game

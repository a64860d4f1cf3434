// Shows the next queued object that is waiting for a board socket.
#pragma once

#include "game/ui/base/widget_base.h"

#include <memory>

namespace game {

class QueuedCandy;
class QueuedEgg;
class WidgetAlertType;
class WidgetCandyInfo;

// Eggs are shown before candies, matching the dequeue order. Hidden while both queues are empty.
class WidgetQueuedObjects : public WidgetBase {
	COMPONENT(WidgetQueuedObjects, WidgetBase)
	FIELDS(m_widget_alert_type, m_widget_candy_info, m_display_egg, m_display_max)

	void refresh() override;

protected:
	void add_listeners() override;

private:
	engine::Ref<WidgetAlertType> m_widget_alert_type;
	engine::Ref<WidgetCandyInfo> m_widget_candy_info;
	engine::Ref<engine::SceneObject> m_display_egg;
	engine::Ref<engine::SceneObject> m_display_max; // shown while the queue is full
};

} // namespace game

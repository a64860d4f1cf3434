// Shows the next queued object that is waiting for a board socket.
#pragma once

#include "game/ui/base/widget_base.h"

#include <memory>

namespace game {

class WidgetAlertType;
class WidgetCandyBox;
class WidgetCandyInfo;
class WidgetEggBox;
class WidgetEggInfo;

// Eggs are shown before candies, matching the dequeue order. Hidden while both queues are empty.
class WidgetQueuedObjects : public WidgetBase {
	COMPONENT(WidgetQueuedObjects, WidgetBase)
	FIELDS(m_widget_alert_type, m_widget_candy_info, m_widget_egg_info, m_attach_point, m_display_max)
	ACTIONS(on_click)

	void refresh() override;
	void on_click(); // says why the objects wait

protected:
	void add_listeners() override;

private:
	engine::Ref<WidgetAlertType> m_widget_alert_type;
	engine::Ref<WidgetCandyInfo> m_widget_candy_info;
	engine::Ref<WidgetEggInfo> m_widget_egg_info;
	engine::Ref<engine::SceneObject> m_attach_point; // parent of the two box widgets
	engine::Ref<engine::SceneObject> m_display_max;  // shown while the queue is full
	// Created on first use, and shown for an entry without a definition.
	engine::Ref<WidgetCandyBox> m_widget_candy_box;
	engine::Ref<WidgetEggBox> m_widget_egg_box;
};

} // namespace game

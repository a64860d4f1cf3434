// Base of the widgets that the player picks up and drops.
#pragma once

#include "engine/ui/touch/box_collider.h"
#include "game/ui/base/widget_base.h"

namespace engine {
class UIDragDropItem;
}

namespace game {

// A UIDragDropItem does the dragging; the template wires it to on_drag_drop_start and on_drag_drop_end.
// Listeners decide what may be dropped where.
class WidgetDragDrop : public WidgetBase {
	COMPONENT(WidgetDragDrop, WidgetBase)
	FIELDS(m_collider, m_drag_drop_item)
	ACTIONS(on_drag_drop_start, on_drag_drop_end)

	static WidgetDragDrop* Current() { return s_current.get(); } // the one being dragged
	static inline engine::Event<WidgetDragDrop*> on_widget_drag_drop_start_event;
	static inline engine::Event<WidgetDragDrop*> on_widget_drag_drop_end_event;

	engine::Bounds Bounds() const; // of its touch area
	engine::Vec3 Center() const { return Bounds().center; }
	engine::Vec3 WorldToScreen() const; // screen position, without depth
	virtual bool IsDragAvailable() const { return true; }

	virtual void on_drag_drop_start();
	virtual void on_drag_drop_end();
	virtual void clear() {}                            // resets the drag state before the widget is pooled
	void toggle_interactable(bool is_interactable);    // until the next drag ends
	void wait_to_center(std::function<void()> action); // runs `action` next frame, replacing a pending one
	void stop_wait_to_center() { m_wait_to_center.stop(); }

	void return_to_pool(bool send_to_recycling) override;

protected:
	void toggle_additional_input(bool is_available) override;

	engine::Ref<engine::BoxCollider2D> m_collider;
	engine::Ref<engine::UIDragDropItem> m_drag_drop_item;

private:
	static inline engine::Ref<WidgetDragDrop> s_current;
	engine::RoutineSlot m_wait_to_center;
};

} // namespace game

// A button with two faces: default and unavailable.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class WidgetButton : public WidgetBase {
	COMPONENT(WidgetButton, WidgetBase)
	FIELDS(m_button_default, m_button_unavailable, m_display_default, m_display_unavailable)
	ACTIONS(on_click, on_unavailable_click)

	static inline engine::Event<WidgetButton*> on_click_event;
	static inline engine::Event<WidgetButton*> on_unavailable_click_event;

	bool IsAvailable() const { return m_is_available; }
	void set_IsAvailable(bool is_available); // refreshes if the value changes
	void set_waiting(bool is_waiting);       // shows the unavailable face, whatever IsAvailable() says
	void refresh() override;

	virtual void on_click() { on_click_event(this); }
	virtual void on_unavailable_click() { on_unavailable_click_event(this); }

	engine::SceneObject* TransformButton() const;        // the active face's button
	engine::SceneObject* FlyoffOrigin() const;           // start point of its reward fly-offs
	bool contains(const engine::UIButton* button) const; // true if `button` is either face
	// Returns true if a click on either face calls `action`, on any target or on `target`.
	bool has_action(std::string_view action) const;
	bool has_action(const engine::Component* target, std::string_view action) const;

protected:
	engine::Ref<engine::UIButton> m_button_default;
	engine::Ref<engine::UIButton> m_button_unavailable;
	engine::Ref<engine::SceneObject> m_display_default;
	engine::Ref<engine::SceneObject> m_display_unavailable;
	bool m_is_available = true;

private:
	engine::UIButton* active_button() const;

	bool m_is_waiting = false;
};

} // namespace game

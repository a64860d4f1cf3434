// A button with a second face for the time when it is not available.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class WidgetButton : public WidgetBase {
	COMPONENT(WidgetButton, WidgetBase)
	FIELDS(m_button_default, m_button_unavailable, m_display_default, m_display_unavailable)
	ACTIONS(on_click, on_unavailable_click)

	static inline engine::Event<WidgetButton*> on_click_event, on_unavailable_click_event;

	bool IsAvailable() const { return m_is_available; }
	void set_IsAvailable(bool is_available); // refreshes when that changes it
	void refresh() override;

	virtual void on_click() { on_click_event(this); }
	virtual void on_unavailable_click() { on_unavailable_click_event(this); }

	engine::SceneObject* TransformButton() const;        // of the face that is active
	engine::SceneObject* FlyoffOrigin() const;           // where what it gives starts to fly
	bool contains(const engine::UIButton* button) const; // as one of its faces
	// Whether a click on either face calls it, of anybody or of that target.
	bool has_action(std::string_view action) const;
	bool has_action(const engine::Component* target, std::string_view action) const;

protected:
	engine::Ref<engine::UIButton> m_button_default, m_button_unavailable;
	engine::Ref<engine::SceneObject> m_display_default, m_display_unavailable;
	bool m_is_available = true;

private:
	engine::UIButton* active_button() const;
};

} // namespace game

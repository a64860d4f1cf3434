// Toggle switches.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/ui/touch/touch.h"
#include "engine/ui/widget.h"

#include <optional>
#include <string>

namespace engine {

class Tween;
class UISprite;

// On, off or unset: a click switches between on and off, only code unsets it.
class UIToggleTriState : public UIWidget, public TouchListener {
	COMPONENT(UIToggleTriState, UIWidget)
	FIELDS(m_sprite_active, m_sprite_inactive, m_tween, m_on_change_events)

public:
	static UIToggleTriState* Current(); // the toggle whose change callbacks are running, or null

	std::optional<bool> State() const { return m_is_active; }
	void set(std::optional<bool> is_active);
	CallbackList& OnChangeEvents() { return m_on_change_events; } // run on clicks, not by set()
	bool IsColliderEnabled() const;

	void OnClick() override;

private:
	Ref<UIWidget> m_sprite_active;
	Ref<UIWidget> m_sprite_inactive;
	Ref<Tween> m_tween; // plays forward on leaving the unset state, and backward on returning to it
	CallbackList m_on_change_events;
	std::optional<bool> m_is_active;
};

// One sprite with two pictures.
class UISpriteToggle : public Component {
	COMPONENT(UISpriteToggle, Component)
	FIELDS(m_sprite, m_sprite_untoggled, m_sprite_toggled)

public:
	bool Toggled() const { return m_toggled; }
	void toggle(bool toggled);

private:
	Ref<UISprite> m_sprite;
	std::string m_sprite_untoggled;
	std::string m_sprite_toggled;
	bool m_toggled = false;
};

} // namespace engine

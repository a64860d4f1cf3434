// Buttons.
#pragma once

#include "engine/core/callback_list.h"
#include "engine/core/class.h"
#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/ui/touch.h"

#include <string>
#include <vector>

namespace engine {

class Tween;
class UIWidget;

// Calls its list when it is clicked, unless another button's calls are running. It darkens while it is
// pressed. Disabled it looks as before, unless its template says otherwise: input locks disable buttons all
// the time.
class UIButton : public Component, public TouchListener {
	COMPONENT(UIButton, Component)
	FIELDS(m_tween_target, m_pressed_color, m_disabled_color, m_disabled_sprite, m_on_click, m_flyoff_origin,
	       onClickTweens)

public:
	static UIButton* current();             // whose calls are running
	static SceneObject* CurrentTransform(); // and its object

	CallbackList& on_click() { return m_on_click; }
	const CallbackList& on_click() const { return m_on_click; }
	SceneObject* FlyoffOrigin() const; // where what it gives starts to fly

	// Whether the finger finds it: its touch area goes along.
	bool is_interactable() const { return m_is_interactable; }
	void set_interactable(bool is_interactable);

	SceneObject* tween_target() const; // what shows its state
	void set_normal_sprite(std::string name);

	void OnPress(bool is_pressed) override;
	void OnClick() override;
	void OnDragOut() override;
	void OnDragOver() override;

protected:
	void on_enable() override;
	void on_disable() override;
	void run(CallbackList& calls); // as the current button

private:
	enum class Look : uint8_t { Normal, Pressed, Disabled };
	void show(Look look);
	void show_state() { show(is_enabled_self() && m_is_interactable ? Look::Normal : Look::Disabled); }

	Ref<SceneObject> m_tween_target;                                 // none: its own object
	Color m_pressed_color{0.82f, 0.82f, 0.82f, 1}, m_disabled_color; // multiply that of the target
	std::string m_disabled_sprite, m_normal_sprite;
	CallbackList m_on_click;
	Ref<SceneObject> m_flyoff_origin; // none: its own object
	std::vector<Ref<Tween>> onClickTweens;
	bool m_is_interactable = true;
	Look m_look = Look::Normal;
	Color m_plain_color, m_tinted_color; // of the target, as it was and as it is shown
};

// Moves its object a little while that is pressed.
class UIButtonOffset : public Component, public TouchListener {
	COMPONENT(UIButtonOffset, Component)
	FIELDS(m_pressed, m_moves_parent)

public:
	void ParentHasChanged(); // reported while it is pressed; else it rests where it now stands
	void OnPress(bool is_pressed) override;
	void OnDragOut() override { OnPress(false); }
	void OnDragOver() override { OnPress(true); }

protected:
	void on_disable() override { OnPress(false); }

private:
	Vec2 m_pressed{0, -4};
	bool m_moves_parent = false; // for one face of a button, whose text stands beside it
	bool m_is_pressed = false;
};

} // namespace engine

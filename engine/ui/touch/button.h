// Buttons.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"
#include "engine/ui/touch/touch.h"
#include "engine/values/math.h"

#include <string>
#include <vector>

namespace engine {

class Tween;

// Runs on_click() when clicked, unless another button's callbacks are running. Darkens while pressed. A
// disabled button looks unchanged unless its template says otherwise, because input locks disable buttons
// often.
class UIButton : public Component, public TouchListener {
	COMPONENT(UIButton, Component)
	FIELDS(m_tween_target, m_pressed_color, m_disabled_color, m_disabled_sprite, m_on_click, m_flyoff_origin,
	       onClickTweens)

public:
	static UIButton* current();             // the button whose callbacks are running, or null
	static SceneObject* CurrentTransform(); // the object of current()

	CallbackList& on_click() { return m_on_click; }
	const CallbackList& on_click() const { return m_on_click; }
	SceneObject* FlyoffOrigin() const; // where fly-offs of this button's rewards start

	// Whether the button can be touched. Setting it also enables or disables the collider.
	bool is_interactable() const { return m_is_interactable; }
	void set_interactable(bool is_interactable);

	SceneObject* tween_target() const; // the object that shows the pressed and disabled looks
	void set_normal_sprite(std::string name);

	void OnPress(bool is_pressed) override;
	void OnClick() override;
	void OnDragOut() override;
	void OnDragOver() override;

protected:
	void on_enable() override;
	void on_disable() override;
	void run(CallbackList& calls); // runs the callbacks with current() set to this button

private:
	enum class Look : uint8_t { Normal, Pressed, Disabled };
	void show(Look look);
	void show_state() { show(is_enabled_self() && m_is_interactable ? Look::Normal : Look::Disabled); }

	Ref<SceneObject> m_tween_target; // null means the button's own object
	// Multiplied with the target's colour.
	Color m_pressed_color{0.82f, 0.82f, 0.82f, 1};
	Color m_disabled_color;
	std::string m_disabled_sprite;
	std::string m_normal_sprite;
	CallbackList m_on_click;
	Ref<SceneObject> m_flyoff_origin; // null means the button's own object
	std::vector<Ref<Tween>> onClickTweens;
	bool m_is_interactable = true;
	Look m_look = Look::Normal;
	// The target's colour before and after tinting.
	Color m_plain_color;
	Color m_tinted_color;
};

// Offsets its object's position while it is pressed.
class UIButtonOffset : public Component, public TouchListener {
	COMPONENT(UIButtonOffset, Component)
	FIELDS(m_pressed, m_moves_parent)

public:
	void ParentHasChanged(); // logs an error if called while the button is pressed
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

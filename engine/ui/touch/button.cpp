#include "engine/ui/touch/button.h"

#include "engine/core/log.h"
#include "engine/motion/tween.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/sprite.h"
#include "engine/ui/touch/box_collider.h"

namespace engine {

static Ref<UIButton> s_current_button;

UIButton* UIButton::current() { return s_current_button.get(); }
SceneObject* UIButton::CurrentTransform() { return s_current_button ? &s_current_button->object() : nullptr; }

SceneObject* UIButton::FlyoffOrigin() const { return m_flyoff_origin ? m_flyoff_origin.get() : &object(); }

void UIButton::on_enable() { show_state(); }
void UIButton::on_disable() { show_state(); }

void UIButton::set_interactable(bool is_interactable)
{
	m_is_interactable = is_interactable;
	for (Collider* collider : object().get_all<Collider>()) collider->set_enabled(is_interactable);
	show_state();
}

// ---- Touch

void UIButton::OnPress(bool is_pressed)
{
	if (is_enabled() && m_is_interactable) show(is_pressed ? Look::Pressed : Look::Normal);
}

void UIButton::OnDragOut() { UIButton::OnPress(false); }
void UIButton::OnDragOver() { UIButton::OnPress(true); }

void UIButton::OnClick()
{
	if (s_current_button || !is_enabled() || !m_is_interactable) return;
	run(m_on_click);
	for (const Ref<Tween>& tween : onClickTweens)
		if (tween) tween->play(true, true);
}

void UIButton::run(CallbackList& calls)
{
	s_current_button = this;
	calls();
	s_current_button = nullptr;
}

// ---- Look

SceneObject* UIButton::tween_target() const { return m_tween_target ? m_tween_target.get() : &object(); }

void UIButton::show(Look look)
{
	if (look == m_look) return;
	if (const auto widget = tween_target()->get<UIWidget>()) {
		const Color& color = widget->color();
		const bool is_tinted = m_look != Look::Normal && color.with_alpha(1) == m_tinted_color;
		const Color plain = is_tinted ? m_plain_color.with_alpha(color.a) : color;
		const Color tint = look == Look::Pressed    ? m_pressed_color
		                   : look == Look::Disabled ? m_disabled_color
		                                            : Color{};
		m_plain_color = plain;
		m_tinted_color = (plain * tint).with_alpha(1);
		widget->set_color(m_tinted_color.with_alpha(plain.a));
	}
	const auto sprite = tween_target()->get<UISprite>();
	if (sprite && !m_disabled_sprite.empty()) {
		if (look == Look::Disabled) m_normal_sprite = sprite->sprite_name();
		if (look == Look::Disabled || m_look == Look::Disabled)
			sprite->set_sprite_name(look == Look::Disabled ? m_disabled_sprite : m_normal_sprite);
	}
	m_look = look;
}

void UIButton::set_normal_sprite(std::string name)
{
	const bool is_shown = m_look != Look::Disabled || m_disabled_sprite.empty();
	const auto sprite = tween_target()->get<UISprite>();
	if (is_shown && sprite) sprite->set_sprite_name(name);
	m_normal_sprite = std::move(name);
}

// ---- UIButtonOffset

void UIButtonOffset::OnPress(bool is_pressed)
{
	if (is_pressed == m_is_pressed) return;
	m_is_pressed = is_pressed;
	SceneObject& moved = m_moves_parent && object().parent() ? *object().parent() : object();
	moved.set_position(moved.position() + (is_pressed ? m_pressed : -m_pressed));
}

void UIButtonOffset::ParentHasChanged()
{
	if (m_is_pressed) log_error(describe() + " got another parent while it was pressed");
}

} // namespace engine

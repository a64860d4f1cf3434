#include "engine/ui/touch/toggle.h"

#include "engine/motion/tween.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/sprite.h"
#include "engine/ui/touch/box_collider.h"

namespace engine {

static Ref<UIToggleTriState> s_current_toggle;

UIToggleTriState* UIToggleTriState::Current() { return s_current_toggle.get(); }

void UIToggleTriState::set(std::optional<bool> is_active)
{
	if (m_is_active && m_is_active == is_active) return;
	const bool was_unset = !m_is_active;
	m_is_active = is_active;
	if (m_tween && (!is_active || was_unset)) m_tween->play(is_active.has_value(), false);
	if (m_sprite_active) m_sprite_active->object().set_active(is_active == true);
	if (m_sprite_inactive) m_sprite_inactive->object().set_active(is_active == false);
}

bool UIToggleTriState::IsColliderEnabled() const
{
	Ref<Collider> collider = object().get<BoxCollider>();
	if (!collider) collider = object().get<BoxCollider2D>();
	return collider && collider->is_enabled_self();
}

void UIToggleTriState::OnClick()
{
	if (!is_enabled() || !IsColliderEnabled()) return;
	set(!m_is_active.value_or(false));
	if (s_current_toggle) return;
	s_current_toggle = this;
	m_on_change_events();
	s_current_toggle = nullptr;
}

void UISpriteToggle::toggle(bool toggled)
{
	m_toggled = toggled;
	if (m_sprite) m_sprite->set_sprite_name(toggled ? m_sprite_toggled : m_sprite_untoggled);
}

} // namespace engine

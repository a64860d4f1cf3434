#include "game/ui/widgets/widget_button.h"

#include "engine/ui/tone.h"
#include "engine/ui/touch/button.h"
#include "game/ui/helpers/ui_helper_layout.h"

#include <utility>

namespace game {

void WidgetButton::set_IsAvailable(bool is_available)
{
	if (m_is_available == is_available) return;
	m_is_available = is_available;
	refresh();
}

void WidgetButton::set_waiting(bool is_waiting)
{
	if (std::exchange(m_is_waiting, is_waiting) != is_waiting) refresh();
}

void WidgetButton::refresh()
{
	const bool looks_available = m_is_available && !m_is_waiting;
	if (m_display_default) m_display_default->set_active(looks_available);
	if (m_display_unavailable) m_display_unavailable->set_active(!looks_available);
	if (const auto tone = object().get<engine::UITone>()) tone->set_muted(!looks_available);
}

engine::UIButton* WidgetButton::active_button() const
{
	for (const auto& button : {m_button_default, m_button_unavailable})
		if (button && button->object().active_in_hierarchy()) return button.get();
	return nullptr;
}

engine::SceneObject* WidgetButton::TransformButton() const
{
	const engine::UIButton* const button = active_button();
	return button ? &button->object() : nullptr;
}

engine::SceneObject* WidgetButton::FlyoffOrigin() const
{
	const engine::UIButton* const button = active_button();
	return button ? button->FlyoffOrigin() : &object();
}

bool WidgetButton::contains(const engine::UIButton* button) const
{
	return button && (button == m_button_default.get() || button == m_button_unavailable.get());
}

bool WidgetButton::has_action(std::string_view action) const
{
	return UIHelper::has_action(m_button_default.get(), action) ||
	       UIHelper::has_action(m_button_unavailable.get(), action);
}

bool WidgetButton::has_action(const engine::Component* target, std::string_view action) const
{
	return UIHelper::has_action(m_button_default.get(), target, action) ||
	       UIHelper::has_action(m_button_unavailable.get(), target, action);
}

} // namespace game

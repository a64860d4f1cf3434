#include "game/ui/widgets/widget_button_selection.h"

#include "game/base/scene_helpers.h"
#include "game/economy/player/player_manager.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/alerts/widget_alert_type.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

void WidgetButtonSelection::set_selected(bool is_selected)
{
	if (m_is_selected == is_selected) return;
	m_is_selected = is_selected;
	refresh();
	on_widget_button_selection_event(this);
}

game::AlertType WidgetButtonSelection::AlertType() const
{
	const auto* const badge = QuibHelper::get_active<WidgetAlertType>(m_widgets_alert_type);
	return badge ? badge->AlertType() : game::AlertType::Invalid;
}

void WidgetButtonSelection::on_click()
{
	WidgetButton::on_click();
	if (m_is_suppressed_on_click) AlertManager::suppress(AlertType(), SuppressionType::Session);
	set_selected(true);
}

void WidgetButtonSelection::refresh()
{
	WidgetButton::refresh();
	if (m_display_selected) m_display_selected->set_active(m_is_selected);
	for (const auto& badge : m_widgets_alert_type)
		if (badge) badge->object().set_active(m_is_available);
}

void WidgetButtonSelection::add_listeners()
{
	WidgetButton::add_listeners();
	listen<&WidgetButtonSelection::on_widget_button_selection_listener>(on_widget_button_selection_event);
}

void WidgetButtonSelection::on_enable()
{
	WidgetButton::on_enable();
	const int32_t level = PlayerManager::get_level_requirement(m_system_type);
	if (level < 1 || level > PlayerManager::MaxLevel())
		UIHelper::set_value(m_label_level, "");
	else
		UIHelper::set_value(m_label_level, level);
}

void WidgetButtonSelection::on_widget_button_selection_listener(WidgetButtonSelection* other)
{
	if (!other || other == this || other->object().parent() != object().parent()) return;
	if (!m_is_selected || !other->m_is_selected) return;
	m_is_selected = false; // without raising the selection event
	refresh();
}

} // namespace game

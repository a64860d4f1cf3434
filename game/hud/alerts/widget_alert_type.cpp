#include "game/hud/alerts/widget_alert_type.h"

#include "game/hud/alerts/alert_manager.h"

namespace game {

std::string WidgetAlertType::Display::build_text(game::AlertType value) const
{
	const int32_t count = AlertManager::get_num_active(value);
	return m_is_bang_for_all || (m_is_bang_for_one && count == 1) ? "!" : std::to_string(count);
}

void WidgetAlertType::populate(game::AlertType type)
{
	m_alert_type = AlertManager::get_num_active(type) > 0 ? type : INVALID;
	WidgetEnumDisplay::populate(m_alert_type);
}

void WidgetAlertType::refresh()
{
	if (!m_alert_types.empty()) populate(AlertManager::get_active(m_alert_types));
}

void WidgetAlertType::add_listeners()
{
	WidgetEnumDisplay::add_listeners();
	listen<&WidgetAlertType::on_alert_active_listener>(AlertManager::on_alert_active_event);
}

} // namespace game

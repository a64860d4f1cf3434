/*
 * Alerts wait in a queue and are drawn one at a time in a strip along the top edge. Each frame
 * handles the front alert, advances its timer and drops it once SECONDS have passed. Meanwhile the
 * strip is registered with the InputManager under CLASS_NAME, and that entry is removed when the
 * queue runs empty.
 */
#include "framework/runtime/diagnostics/text_alert_display.h"

#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/scene/input_manager.h"
#include "framework/runtime/scene/persistent_object.h"

namespace hadrix {

TextAlertDisplay& TextAlertDisplay::Instance()
{
	return persistent_component(s_instance, std::string(CLASS_NAME));
}

bool TextAlertDisplay::IsEnabled()
{
	return DebugManager::IsDebugBuild() || QAToolkit::Instance().IsAvailable();
}

void TextAlertDisplay::display_debug_alert(const std::string& text, bool flashing,
                                           std::optional<engine::Color> color)
{
	// While disabled, alerts are discarded rather than kept for later.
	if (IsEnabled()) m_alerts.push_back({text, flashing, color.value_or(DEFAULT_COLOR)});
}

void TextAlertDisplay::on_late_frame(float delta)
{
	const engine::Vec2 screen = ImmediateGuiHelper::screen_size();
	m_gui.begin(screen.y / 50);
	if (m_alerts.empty()) return;
	const Alert& alert = m_alerts.front();
	const engine::Rect area{0, 0, screen.x, screen.y / 25};
	InputManager::Instance().set_invalid_bounds(
	    std::string(CLASS_NAME), ImmediateGuiHelper::convert_screen_coordinates_ul_to_ll(area));
	// With FLASH_SECONDS at 0.25, a flashing alert shows until 0.25 s, hides until 0.5 s, then
	// shows again. Hidden phases count towards its time.
	const bool is_seen = !alert.flashing || int(m_time / FLASH_SECONDS) % 2 == 0;
	if (is_seen) m_gui.button(area, alert.text, alert.color);
	m_time += delta;
	if (m_time < SECONDS) return;
	m_alerts.pop_front();
	m_time = 0;
	if (m_alerts.empty()) InputManager::Instance().remove_invalid_rect(std::string(CLASS_NAME));
}

} // namespace hadrix

#include "game/ui/helpers/device_adjusters.h"

#include "engine/core/log.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/widget.h"
#include "framework/runtime/device/device_utilities.h"

#include <cmath>

namespace game {

void ToolkitSafeAreaSettings::on_wake()
{
	const auto widget = object().get<engine::UIWidget>();
	if (!widget) return engine::log_error(describe() + ": its object has no widget component");
	widget->set_enabled(true);
	const auto area = hadrix::DeviceUtilities::ScreenSafeArea();
	const SafeArea& factor = m_safe_area_multiplier;
	widget->left().absolute = std::trunc(std::abs(area.Left * factor.Left));
	widget->bottom().absolute = std::trunc(std::abs(area.Bottom * factor.Bottom));
	widget->right().absolute = -std::trunc(std::abs(area.Right * factor.Right));
	widget->top().absolute = -std::trunc(std::abs(area.Top * factor.Top));
	widget->update_anchors();
}

void DeviceBasedPositionOffset::on_wake()
{
	ValidationBehavior::on_wake();
	for (const Config& config : m_google_configs)
		if (config.AllDevices) return object().set_position(config.Offset);
}

void DeviceBasedDestroy::on_wake()
{
	if (m_is_whitelist) object().destroy();
}

void ConditionalEnabler::on_wake()
{
	for (const auto& component : m_disable_in_edit_mode)
		if (component) component->set_enabled(true);
}

} // namespace game

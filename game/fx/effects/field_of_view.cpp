#include "game/fx/effects/field_of_view.h"

#include "engine/objects/scene_object.h"
#include "engine/render/view.h"
#include "engine/ui/ui_camera.h"

#include <cmath>
#include <numbers>

namespace game {

void FieldOfView::on_wake() { m_camera = object().get<engine::UICamera>(); }

void FieldOfView::update_fov()
{
	if (!m_camera || (!m_is_horzontal && !m_is_vertial)) return;
	m_is_vertial = !m_is_horzontal;
	const float default_fov = m_is_horzontal ? m_default_fov_horizontal : m_default_fov_vertical;
	if (default_fov <= 0) return;

	constexpr float RADIANS = std::numbers::pi_v<float> / 180;
	const float half_width = (m_is_horzontal ? ASPECT_RATIO_VERTICAL : ASPECT_RATIO_HORIZONTAL) / 2;
	const float half_angle = std::atan2(half_width, 0.5f / std::tan(default_fov * RADIANS / 2));
	const engine::Vec2 pixels = engine::View::main().window();
	const float distance = pixels.x / 2 / std::tan(half_angle);
	m_camera->set_field_of_view(2 * std::atan2(pixels.y / 2, distance) / RADIANS);
}

} // namespace game

#include "game/fx/effects/material_effects.h"

#include "engine/core/loop.h"
#include "engine/ui/renderer.h"
#include "framework/runtime/numbers/random_helper.h"
#include "game/app/main.h"

#include <algorithm>
#include <cmath>

namespace game {

using hadrix::RandomHelper;

static void set_property(engine::UIWidget& widget, std::string_view name, float value, bool use_instance)
{
	if (name == "alpha") return widget.set_alpha(value);
	const auto renderer = dynamic_cast<engine::Renderer*>(&widget);
	if (!renderer) return;
	engine::Material& material = use_instance ? renderer->material() : renderer->shared_material();
	if (name == "brightness") material.set_brightness(value);
	if (name == "desaturation") material.set_desaturation(value);
}

engine::Routine MeshEffectFlicker::flicker_routine()
{
	const auto vary = [](float base, float delta) {
		return std::max(0.f, base + delta * RandomHelper::random(-1.f, 1.f));
	};
	const auto is_far = [](const engine::Color& a, const engine::Color& b) {
		return std::min({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) > TOLERANCE;
	};
	while (m_material) {
		const engine::Color target{vary(m_base_color.r, m_delta_r), vary(m_base_color.g, m_delta_g),
		                           vary(m_base_color.b, m_delta_b)};
		const float fraction = RandomHelper::random(m_dt_min, m_dt_max);
		while (is_far(m_material->color(), target)) {
			co_await engine::next_frame;
			if (!m_material) co_return;
			const float part = 1 - std::pow(1 - fraction, 60 * engine::Loop::current().time().delta);
			m_material->set_color(engine::lerp(m_material->color(), target, part).with_alpha(1));
		}
		co_await engine::next_frame;
	}
}

void MaterialPropertyFloatAnimationHelper::on_late_frame(float)
{
	for (const auto& renderer : m_renderers)
		if (renderer) set_property(*renderer, m_property_name, m_value, m_use_instance_material);
}

engine::Routine
MaterialPropertyFloatInterpolationData::interpolate(engine::Ref<engine::UIWidget> target) const
{
	for (float elapsed = 0; target && elapsed < m_duration; co_await engine::next_frame) {
		if (Main::IsPaused()) continue;
		const float blend = std::clamp(m_curve.evaluate(elapsed / m_duration), 0.f, 1.f);
		set_property(*target, m_property_name, engine::lerp(m_start_value, m_end_value, blend),
		             /*use_instance=*/false);
		elapsed += engine::Loop::current().time().delta;
	}
}

} // namespace game

// Components that change a widget's colour, or a number of its look, over time.
//
// The numbers are chosen by name: "alpha" for any widget, and "brightness" or "desaturation" for the material
// of a renderer. Other names change nothing.
#pragma once

#include "engine/values/curve.h"
#include "engine/values/math.h"
#include "game/base/validation_behavior.h"

#include <string>
#include <vector>

namespace engine {
class UIWidget;
}

namespace game {

// Moves a widget's colour towards random targets around a base colour. A new target is drawn as soon as one
// channel is near its target, so every channel needs a range for the colour to move.
class MeshEffectFlicker : public hadrix::CoroutineBehaviour {
	COMPONENT(MeshEffectFlicker, hadrix::CoroutineBehaviour)
	FIELDS(m_material, m_base_color, m_delta_r, m_delta_b, m_delta_g, m_dt_min, m_dt_max)

	static constexpr float TOLERANCE = 0.005f;

protected:
	void on_enable() override { m_flicker.start(this, flicker_routine()); }

private:
	engine::Routine flicker_routine();

	engine::Ref<engine::UIWidget> m_material;
	engine::Color m_base_color;
	float m_delta_r = 0; // how far each channel's target may lie from the base colour
	float m_delta_b = 0;
	float m_delta_g = 0;
	float m_dt_min = 0; // range of the fraction of the remaining distance covered in a sixtieth of a second
	float m_dt_max = 0;
	engine::RoutineSlot m_flicker;
};

// Writes its value to the widgets in every frame, after the other updates.
class MaterialPropertyFloatAnimationHelper : public ValidationBehavior {
	COMPONENT(MaterialPropertyFloatAnimationHelper, ValidationBehavior)
	FIELDS(m_renderers, m_property_name, m_value, m_use_instance_material)
	ACTIONS(set_value)

	const std::string& PropertyName() const { return m_property_name; }
	void set_value(float value) { m_value = value; }

protected:
	void on_late_frame(float delta) override;

private:
	std::vector<engine::Ref<engine::UIWidget>> m_renderers;
	std::string m_property_name;
	float m_value = 0;
	bool m_use_instance_material = false; // otherwise all renderers that share the material follow
};

class MaterialPropertyFloatInterpolationData : public engine::Record {
	RECORD(MaterialPropertyFloatInterpolationData, engine::Record)
	FIELDS(m_property_name, m_start_value, m_end_value, m_duration, m_curve)

	const std::string& PropertyName() const { return m_property_name; }
	float StartValue() const { return m_start_value; }
	float EndValue() const { return m_end_value; }
	float Duration() const { return m_duration; }
	const engine::Curve& Curve() const { return m_curve; }

	// A routine for the record's owner to run. It stands still while the game is paused, and ends one frame
	// short of the end value.
	engine::Routine interpolate(engine::Ref<engine::UIWidget> target) const;

private:
	std::string m_property_name;
	float m_start_value = 0;
	float m_end_value = 0;
	float m_duration = 0; // seconds
	engine::Curve m_curve = engine::Curve::linear(0, 0, 1, 1);
};

} // namespace game

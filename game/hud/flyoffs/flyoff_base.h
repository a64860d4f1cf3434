// Base of what flies over the screen.
#pragma once

#include "engine/core/curve.h"
#include "engine/core/function.h"
#include "engine/core/math.h"
#include "game/base/listening.h"
#include "game/enums/flyoff_depth.h"
#include "game/enums/sound_type.h"
#include "game/resources/resource_base.h"

#include <string>

namespace engine {
class UILabel;
}

namespace game {

class WidgetImage;

// One flight. Where only one end of the way is known, the template's own way leads from or to there.
struct FlyoffOptions {
	engine::Ref<engine::SceneObject> start = {}, end = {};
	std::string text = {};
	engine::Ref<engine::SceneObject> becomes = {}; // it flies as large as what stands beside that
	float show_delay = 0;                          // seconds
	std::function<void()> on_finished = {};        // called in any case, also when it is cut short
};

// Comes from its pool, flies once and goes back. What it flies to may move.
// Placeholder: movement by Choreography; a fixed arc and landing sound stand in.
class FlyoffBase : public Listening<ResourceBase> {
	COMPONENT(FlyoffBase, ResourceBase)
	FIELDS(m_depth, m_duration, m_way, m_arc, m_scale, m_alpha, m_label, m_icon, m_sound_type_end)

	FlyoffDepth Depth() const { return m_depth; }
	float RunTime() const { return m_duration; }
	virtual void play(const FlyoffOptions& options);
	void skip(); // to its end

protected:
	void on_enable() override;
	void on_frame(float delta) override;
	void on_disable() override;

	engine::Ref<engine::UILabel> m_label;
	engine::Ref<WidgetImage> m_icon;

private:
	engine::Vec3 place_of(const engine::Ref<engine::SceneObject>& object) const;
	void show(float factor);

	FlyoffDepth m_depth = FlyoffDepth::UI;
	float m_duration = 0.4f;        // seconds
	engine::Vec2 m_way;             // from its start to its end, in units
	float m_arc = 0;                // units upwards, in the middle of the way
	engine::Curve m_scale, m_alpha; // on the way from 0 to 1; none: as it is
	SoundType m_sound_type_end = SoundType::Invalid;

	FlyoffOptions m_options;
	engine::Vec3 m_start, m_end; // in its panel
	float m_size = 1;
	float m_elapsed = 0;
};

} // namespace game

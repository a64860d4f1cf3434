// Base class of the short animations that carry an icon or a text across the screen.
#pragma once

#include "engine/values/value.h"
#include "game/enums/flyoff_depth.h"
#include "game/fx/animation/choreography.h"

namespace engine {
class TweenValues;
}

namespace game {

// FlyoffManager takes a fly-off from its pool; it plays once and returns there. It jumps to its end when a
// screen is shown, and the finished callbacks of its path still run.
class FlyoffBase : public Choreography {
	COMPONENT(FlyoffBase, Choreography)
	FIELDS(m_depth, m_tween_cell_size)

	FlyoffDepth Depth() const { return m_depth; }
	using Choreography::play;
	void play(const Options& options) override;
	// Fills the fly-off with what it carries: a record (candy, egg, definition) or an enumeration member.
	virtual void populate(const engine::Value& /*data*/) {}

protected:
	void add_listeners() override;
	bool on_finished() override;
	const std::vector<engine::Vec3>& authored_points(); // the template's control points, in local units

private:
	void on_skip_listener() { skip(); }
	void on_skip_to_listener(const engine::SceneObject* end)
	{
		if (m_options.BezierOptions.End.node() == end) skip();
	}

	FlyoffDepth m_depth = FlyoffDepth::UI;
	engine::Ref<engine::TweenValues> m_tween_cell_size; // optional; matches the board cell at either end
	std::vector<engine::Vec3> m_authored_points;
};

} // namespace game

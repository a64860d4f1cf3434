/*
 * Rebuilds the authored path as a vertical line through the start: measure_path stores the height
 * steps once, and play adds them up, scaled, on each run.
 */
#include "game/hud/flyoffs/flyoff_vertical.h"

namespace game {

void FlyoffVertical::measure_path()
{
	const std::vector<engine::Vec3>& authored = authored_points();
	m_count = int32_t(authored.size());
	m_points.resize(authored.size());
	m_dy.resize(authored.size());
	// The first step stays 0 from the resize, so the first point lies on the start itself.
	for (size_t i = 1; i < authored.size(); ++i) m_dy[i] = authored[i].y - authored[i - 1].y;
}

void FlyoffVertical::play(const Options& options)
{
	if (m_count == 0) measure_path();
	const engine::Vec3 start =
	    options.BezierOptions.Start.position().value_or(object().world().apply(authored_points().front()));
	float y = start.y;
	for (size_t i = 0; i < m_points.size(); ++i) {
		y += m_dy[i] * object().world().scale.y;
		m_points[i] = {start.x, y, 0};
	}
	m_bezier->set_points(m_points);

	Options without_start = options;
	// The points already contain the start, so it is not handed on a second time.
	without_start.BezierOptions.Start = {};
	Choreography::play(without_start);
}

} // namespace game

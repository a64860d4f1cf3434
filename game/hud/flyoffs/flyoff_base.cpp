#include "game/hud/flyoffs/flyoff_base.h"

#include "engine/motion/tween_values.h"
#include "game/board/ui/widget_board_socket.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/base/screen_base.h"

namespace game {

const std::vector<engine::Vec3>& FlyoffBase::authored_points()
{
	if (m_authored_points.empty())
		for (const engine::Vec3 point : m_bezier->CachedPoints())
			m_authored_points.push_back(object().world().apply_inverse(point));
	return m_authored_points;
}

// Returns the scale at which the board shows its objects if the point is a board socket, else 1.
static engine::Vec3 get_cell_scale(const PathPoint& point)
{
	const engine::SceneObject* const node = point.node();
	return node && node->get<WidgetBoardSocket>() ? node->parent()->scale() : engine::Vec3{1, 1, 1};
}

// A run leaves its start and end in the path, so a pooled fly-off first gets its authored path back.
void FlyoffBase::play(const Options& options)
{
	std::vector<engine::Vec3> points = authored_points();
	for (engine::Vec3& point : points) point = object().world().apply(point);
	m_bezier->set_points(points);
	if (m_tween_cell_size)
		m_tween_cell_size->set_scale(get_cell_scale(options.BezierOptions.Start),
		                             get_cell_scale(options.BezierOptions.End));
	Choreography::play(options);
}

void FlyoffBase::add_listeners()
{
	Choreography::add_listeners();
	listen<&FlyoffBase::on_skip_listener>(ScreenBase::on_screen_show_event);
	listen<&FlyoffBase::on_skip_listener>(FlyoffManager::on_flyoff_skip_event);
	listen<&FlyoffBase::on_skip_to_listener>(FlyoffManager::on_flyoff_skip_to_event);
}

bool FlyoffBase::on_finished()
{
	if (!Choreography::on_finished()) return false;
	return_to_pool(/*send_to_recycling=*/false);
	return true;
}

} // namespace game

#include "game/hud/flyoffs/flyoff_base.h"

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

// A run leaves its start and end in the path, so a pooled fly-off first gets its authored path back.
void FlyoffBase::play(const Options& options)
{
	std::vector<engine::Vec3> points = authored_points();
	for (engine::Vec3& point : points) point = object().world().apply(point);
	m_bezier->set_points(points);
	Choreography::play(options);
}

void FlyoffBase::add_listeners()
{
	Choreography::add_listeners();
	listen<&FlyoffBase::on_skip_listener>(ScreenBase::on_screen_show_event);
	listen<&FlyoffBase::on_skip_listener>(FlyoffManager::on_flyoff_skip_event);
}

bool FlyoffBase::on_finished()
{
	if (!Choreography::on_finished()) return false;
	return_to_pool(/*send_to_recycling=*/false);
	return true;
}

} // namespace game

#include "engine/ui/touch/late_taps.h"

#include "engine/core/loop.h"
#include "engine/render/view.h"
#include "engine/ui/touch/touch.h"

#include <algorithm>
#include <vector>

namespace engine {

static constexpr float LATE_SECONDS = 0.5f;
static constexpr float SECOND_TAP_REACH = 40; // view units from the first

struct LateTapArea {
	Rect area;  // in screen points
	double end; // on the frame clock, which stands still while the next page takes long to load
};
static std::vector<LateTapArea> s_late_tap_areas;

void ignore_late_taps()
{
	constexpr float FAR = 1e6f;
	ignore_late_taps({-FAR, -FAR, 2 * FAR, 2 * FAR});
}

void ignore_late_taps(const Rect& screen_area)
{
	s_late_tap_areas.push_back({screen_area, Loop::current().time().now + LATE_SECONDS});
}

void ignore_second_tap()
{
	const float reach = SECOND_TAP_REACH * View::main().scale();
	const Vec2 corner = UITouch::press_position() - Vec2{reach, reach};
	ignore_late_taps({corner.x, corner.y, 2 * reach, 2 * reach});
}

bool is_late_tap(Vec2 screen_point)
{
	const double now = Loop::current().time().now;
	return std::ranges::any_of(s_late_tap_areas, [=](const LateTapArea& each) {
		return now < each.end && each.area.contains(screen_point);
	});
}

void stop_ignoring_taps() { s_late_tap_areas.clear(); }

} // namespace engine

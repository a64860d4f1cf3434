#include "engine/ui/touch/late_taps.h"

#include "engine/core/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/render/view.h"
#include "engine/ui/touch/hit_test.h"
#include "engine/ui/touch/touch.h"

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

namespace engine {

static constexpr float LATE_SECONDS = 0.5f;
static constexpr float SECOND_TAP_REACH = 40; // view units from the first

struct LateTaps {
	std::function<bool(Vec2 screen_point)> concerns;
	double end; // on the frame clock, which stands still while the next page takes long to load
};
static std::vector<LateTaps> s_late_taps;

static void ignore_where(std::function<bool(Vec2 screen_point)> concerns)
{
	s_late_taps.push_back({std::move(concerns), Loop::current().time().now + LATE_SECONDS});
}

void ignore_late_taps()
{
	ignore_where([](Vec2) { return true; });
}

void ignore_late_taps(const Rect& screen_area)
{
	ignore_where([=](Vec2 point) { return screen_area.contains(point); });
}

void ignore_late_taps(SceneObject& page)
{
	ignore_where([page = Ref(&page)](Vec2 point) {
		const Hit hit = hit_test(point);
		return page && hit && hit.object->is_within(*page);
	});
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
	return std::ranges::any_of(
	    s_late_taps, [=](const LateTaps& each) { return now < each.end && each.concerns(screen_point); });
}

void stop_ignoring_taps() { s_late_taps.clear(); }

} // namespace engine

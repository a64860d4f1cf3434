/*
 * Moves a target along a curve through control points, driven by a parameter t. A run goes from
 * play through reset_to_beginning to run_routine, which evaluates the curve once per frame, and
 * closes in finish_run, which skip also uses. The home positions in m_cached_points are the base
 * for random offsets, while the curve itself is read from the current positions of m_transforms.
 * The options copied at the start of a run steer it until finish_run resets them.
 */
#include "game/fx/animation/bezier_path.h"

#include "engine/core/loop.h"
#include "framework/runtime/numbers/random_helper.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

using engine::Vec3;

// One component other than zero is enough to select the whole first range.
static Vec3 or_default(Vec3 range, Vec3 default_range) { return range != Vec3{} ? range : default_range; }

// Returns the rotation that turns the z axis along the direction and keeps the y axis upright.
static engine::Quaternion look_rotation(Vec3 direction)
{
	// The direction (1, 0, 0) gives pitch 0 and yaw 90 degrees, and (0, 1, 0) gives pitch -90. A
	// zero direction gives no rotation.
	constexpr float DEGREES = 180 / std::numbers::pi_v<float>;
	const float pitch = -std::atan2(direction.y, std::hypot(direction.x, direction.z));
	const float yaw = std::atan2(direction.x, direction.z);
	return engine::Quaternion::from_euler({pitch * DEGREES, yaw * DEGREES, 0});
}

// ---- Options

void BezierPath::Options::clear_events()
{
	OnPlayEvent.clear();
	OnFinishedEvent.clear();
}

void BezierPath::Options::clear_event(const engine::Component* target, std::string_view action)
{
	OnPlayEvent.remove(target, action);
	OnFinishedEvent.remove(target, action);
}

// The callbacks are taken out first, so that one that skips the path is not called again.
void BezierPath::Options::execute_on_finished_event() { std::exchange(OnFinishedEvent, {})(); }

// ---- Runs

void BezierPath::play(const Options& options)
{
	// Needed because finish_run left the object inactive after the previous run.
	object().set_active(true);
	reset_to_beginning(options);
	m_run.start(this, run_routine());
}

void BezierPath::reset_to_beginning(const Options& options)
{
	// A run still in progress is cut off, and its options are overwritten below without its
	// finished callbacks being called.
	stop_routines();
	m_options.copy(options);
	refresh_start();
	refresh_end();
	evaluate(0);
}

void BezierPath::skip()
{
	constexpr float BEYOND_THE_END = 1.75f;
	stop_routines();
	// Any t from 1 upwards lands exactly on the last point: with three points, 1.75 becomes 3.25
	// in the last segment, which evaluate limits to its end.
	finish_run(m_options.T_End.value_or(BEYOND_THE_END));
}

engine::Routine BezierPath::run_routine()
{
	m_options.execute_on_play_event();
	// Reading the start again picks up any move that the play callbacks made.
	refresh_start();
	apply_waypoint_jitter();
	// The rate is t per second: a duration of 0.5 s gives 2, so a frame of 0.05 s advances t by
	// 0.1.
	const float rate = Duration() > 0 ? 1 / Duration() : 1;
	const float t_end = m_options.T_End.value_or(1);
	float t = m_options.T_Start.value_or(0);
	// The body runs at least once, so the start is shown even if T_Start is not below T_End. A
	// last step from 0.96 to 1.02 leaves the loop unevaluated, and finish_run then places the
	// target exactly at t_end.
	do {
		evaluate(t);
		t += engine::Loop::current().time().delta * rate;
		co_await engine::next_frame;
	} while (t < t_end);
	finish_run(t_end);
}

// The order matters: the callbacks find the target at its final place. The reset and the
// deactivation follow them and would undo a run of this path started from a callback.
void BezierPath::finish_run(float t)
{
	evaluate(t);
	m_options.execute_on_finished_event();
	m_options.reset();
	object().set_active(false);
}

void BezierPath::clear_event(const engine::Component* target, std::string_view action)
{
	m_options.clear_event(target, action);
}

// ---- Control points

const std::vector<Vec3>& BezierPath::CachedPoints()
{
	// A difference in size means that the cache is empty or that control points were added or
	// removed. All home positions are then read again and the whole list is used.
	if (m_cached_points.size() != m_transforms.size()) {
		m_cached_points.clear();
		for (const auto& control_point : m_transforms)
			m_cached_points.push_back(control_point->world_position());
		m_num_points = int32_t(m_transforms.size());
	}
	return m_cached_points;
}

int32_t BezierPath::num_points()
{
	// CachedPoints has to come first, since it may set m_num_points.
	const auto available = int32_t(CachedPoints().size());
	if (available < 2) throw std::logic_error(describe() + " needs at least two control points");
	return std::clamp(m_num_points, 2, available);
}

void BezierPath::set_points(const std::vector<Vec3>& points)
{
	// This call also fills m_cached_points, which the loop writes by index.
	if (int32_t(points.size()) != num_points()) return;
	for (size_t i = 0; i < points.size(); ++i) {
		m_cached_points[i] = points[i];
		m_transforms[i]->set_world_position(points[i]);
	}
}

Vec3 BezierPath::get_start(const Options& options)
{
	return options.Start.position().value_or(CachedPoints().at(0));
}

Vec3 BezierPath::get_end(const Options& options)
{
	// num_points fills the cache before it is read directly below.
	const auto last = size_t(num_points() - 1);
	return options.End.position().value_or(m_cached_points[last]);
}

void BezierPath::refresh_start()
{
	refresh_point(0, m_options.Start, or_default(m_options.JitterStart, m_jitter_start));
}

void BezierPath::refresh_end()
{
	refresh_point(num_points() - 1, m_options.End, or_default(m_options.JitterEnd, m_jitter_end));
}

void BezierPath::refresh_point(int32_t index, const PathPoint& place, Vec3 jitter)
{
	const std::optional<Vec3> position = place.position();
	if (!position || index >= num_points()) return;
	// The given place becomes the new home position, so a later offset starts from it.
	m_cached_points[size_t(index)] = *position;
	m_transforms[size_t(index)]->set_world_position(*position);
	if (IsPlaying()) apply_jitter(index, jitter);
}

void BezierPath::apply_waypoint_jitter()
{
	const Vec3 range = or_default(m_options.JitterWaypoints, m_jitter_waypoints);
	// The first and last points are left out; a path of two points has no waypoints.
	for (int32_t i = 1; i < num_points() - 1; ++i) apply_jitter(i, range);
}

void BezierPath::apply_jitter(int32_t index, Vec3 range)
{
	if (range == Vec3{}) return;
	// The x scale serves all three axes. The absolute value keeps the bounds in order for a
	// mirrored path: an extent of 10 at scale -0.5 draws from -5 to 5.
	const auto offset = [scale = object().world().scale.x](float extent) {
		return hadrix::RandomHelper::random(-std::abs(extent * scale), std::abs(extent * scale));
	};
	const Vec3 jitter{offset(range.x), offset(range.y), offset(range.z)};
	// The offset is added to the home position, not the current one, so repeated runs do not
	// drift.
	m_transforms[size_t(index)]->set_world_position(m_cached_points[size_t(index)] + jitter);
}

// ---- The curve

Vec3 BezierPath::get_bezier_interpolate(Vec3 start, Vec3 end, Vec3 control, float t)
{
	// The weights add up to 1; at t = 0.5 they are 1/4, 1/2 and 1/4, so the curve is drawn towards
	// the control point without reaching it.
	return start * ((1 - t) * (1 - t)) + control * (2 * (1 - t) * t) + end * (t * t);
}

Vec3 BezierPath::get_bezier_direction(Vec3 start, Vec3 end, Vec3 control, float t)
{
	// This is the derivative of the curve above, not normalized: twice control minus start at t =
	// 0, and twice end minus control at t = 1.
	return (start * 2 - control * 4 + end * 2) * t + control * 2 - start * 2;
}

Vec3 BezierPath::get_position(float t)
{
	Vec3 position, direction;
	evaluate(t, position, direction);
	return position;
}

void BezierPath::evaluate(float t, Vec3& position, Vec3& direction)
{
	// A path of n points has n segments: a straight one at each end and n - 2 arcs between. With
	// three points, t = 0.5 gives s = 1.5, which is halfway through the arc around point 1. The
	// clamp keeps t = 1 in the last segment, with u = 1.
	const int32_t n = num_points();
	const float s = float(n) * t;
	const auto segment = int32_t(std::clamp(std::floor(s), 0.f, float(n - 1)));
	const float u = s - float(segment);
	const auto midpoint_after = [this](int32_t index) { return (point(index) + point(index + 1)) / 2; };

	if (segment == 0 || segment == n - 1) {
		const Vec3 from = segment == 0 ? point(0) : midpoint_after(n - 2);
		const Vec3 to = segment == 0 ? midpoint_after(0) : point(n - 1);
		position = u >= 1 ? to : engine::lerp(from, to, std::max(u, 0.f));
		direction = to - from;
		return;
	}
	// Refreshed before the midpoints are taken, because the last arc ends halfway to the end
	// point.
	if (segment >= n - 2 && m_options.IsEndMoving) refresh_end();
	const Vec3 start = midpoint_after(segment - 1), end = midpoint_after(segment);
	position = get_bezier_interpolate(start, end, point(segment), u);
	direction = get_bezier_direction(start, end, point(segment), u);
}

void BezierPath::evaluate(float t)
{
	if (!m_target) return;
	Vec3 position, direction;
	evaluate(t, position, direction);
	m_target->set_world_position(position);
	if (m_look_at_path || m_options.LookAtPath) {
		m_target->set_world({position, look_rotation(direction), m_target->world().scale});
	} else if (m_options.FaceNextPoint) {
		const Vec3 scale = m_target->scale();
		m_target->set_scale({direction.x < 0 ? -1.f : 1.f, scale.y, scale.z});
	}
}

float BezierPath::get_t_for_x(float x, float tolerance_x)
{
	const int32_t last = num_points() - 1;
	if (x < point(0).x || x > point(last).x) return -1;
	// Bisects t with steps of 0.5, 0.25 and so on. On a straight path with x at 0, 50 and 100, a
	// search for 60 with tolerance 1 visits 0, 0.5, 0.75, 0.625 and 0.5625, where x is 59.375. It
	// gives up once the step falls below TOLERANCE, at the tenth try.
	for (float t = 0, dt = 1;;) {
		const float found = get_position(t).x;
		if (std::abs(found - x) <= std::abs(tolerance_x)) return t;
		dt /= 2;
		if (t >= 1 || dt < TOLERANCE) return -1;
		t += found > x ? -dt : dt;
		if (std::abs(t) <= TOLERANCE || std::abs(t - 1) <= TOLERANCE) {
			t = std::round(t);
			dt = 0;
		}
	}
}

} // namespace game

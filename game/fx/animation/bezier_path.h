// Moves an object along a smooth curve.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/values/math.h"
#include "game/base/scene_node.h"
#include "game/base/validation_behavior.h"

#include <optional>
#include <string_view>
#include <vector>

namespace game {

// The start or end of a run: nothing, a scene object or a world position. A destroyed object counts as
// nothing.
class PathPoint {
public:
	PathPoint() = default;
	PathPoint(engine::Vec3 position) : m_position(position) {}
	template<class T> requires std::is_convertible_v<const T&, SceneNode>
	PathPoint(const T& node) : m_node(SceneNode(node).get())
	{}

	explicit operator bool() const { return m_node || m_position; }
	engine::SceneObject* node() const { return m_node.get(); } // null for a position
	std::optional<engine::Vec3> position() const { return m_node ? m_node->world_position() : m_position; }

private:
	engine::Ref<engine::SceneObject> m_node;
	std::optional<engine::Vec3> m_position;
};

// The curve starts at the first control point, runs in quadratic arcs between the midpoints of neighbouring
// points and ends at the last one. Each of its segments takes the same time. A run ends by deactivating the
// path's object, so the target must not be below it.
//
//	<box class="BezierPath" field="bezier" position="0 0 0" target="flying" duration="0.6">
//		<box field="transforms" position="0 0 0"/>
//		<box field="transforms" position="-80 200 0"/>
//		<box field="transforms" position="0 400 0"/>
//	</box>
class BezierPath : public ValidationBehavior {
	COMPONENT(BezierPath, ValidationBehavior)
	FIELDS(m_cached_points, m_transforms, m_num_points, m_target, m_look_at_path, m_duration, m_jitter_start,
	       m_jitter_waypoints, m_jitter_end)

	using Vec3 = engine::Vec3;
	static constexpr const char* CONTROL_POINT = "ControlPoint";
	static constexpr float TOLERANCE = 0.001f;

	// The settings of one run. The path keeps a copy and drops it, with its callbacks, when the run ends.
	struct Options {
		engine::CallbackList OnPlayEvent = {};
		engine::CallbackList OnFinishedEvent = {}; // also after a skip; must not restart the same path
		PathPoint Start = {};
		PathPoint End = {};
		Vec3 JitterStart = {}; // in the path's local units; zero selects the path's own range
		Vec3 JitterWaypoints = {};
		Vec3 JitterEnd = {};
		std::optional<float> T_Start = {}; // curve parameter; 0 if absent
		std::optional<float> T_End = {};   // 1 if absent
		float Duration = 0;                // seconds; 0 selects the path's own duration
		bool IsEndMoving = false;          // needs at least three control points
		bool FaceNextPoint = false;        // mirrors the target while it moves to the left
		bool LookAtPath = false;

		void copy(const Options& other) { *this = other; }
		void reset() { *this = {}; }
		void clear_events();
		void clear_event(const engine::Component* target, std::string_view action);
		void execute_on_play_event() { OnPlayEvent(); }
		void execute_on_finished_event();
	};

	void play(const Options& options);
	void reset_to_beginning(const Options& options);
	void skip(); // also when no run is in progress

	float Duration() const { return m_options.Duration > 0 ? m_options.Duration : m_duration; }
	bool IsPlaying() const { return bool(m_run); }
	engine::SceneObject* Target() const { return m_target.get(); }
	void set_Target(SceneNode target) { m_target = target.get(); }
	void clear_event(const engine::Component* target, std::string_view action);
	void clear_events() { m_options.clear_events(); }

	// ---- Control points, as world positions
	// The home positions. Unless authored, they are read from the control points at first use.
	const std::vector<Vec3>& CachedPoints();
	void set_points(const std::vector<Vec3>& points); // ignored unless there is one for each control point
	Vec3 get_start(const Options& options);
	Vec3 get_end(const Options& options);

	// ---- The curve, by a parameter t from 0 to 1
	Vec3 get_position(float t);
	void evaluate(float t, Vec3& position, Vec3& direction);
	void evaluate(float t); // places the target
	// Returns -1 if x is outside the path or the search fails. Assumes that x grows along the curve.
	float get_t_for_x(float x, float tolerance_x);
	static Vec3 get_bezier_interpolate(Vec3 start, Vec3 end, Vec3 control, float t);
	static Vec3 get_bezier_direction(Vec3 start, Vec3 end, Vec3 control, float t);

private:
	engine::Routine run_routine();
	void finish_run(float t);
	int32_t num_points();
	Vec3 point(int32_t index) const { return m_transforms[size_t(index)]->world_position(); }
	void refresh_start();
	void refresh_end();
	void refresh_point(int32_t index, const PathPoint& place, Vec3 jitter);
	void apply_waypoint_jitter();
	void apply_jitter(int32_t index, Vec3 range);

	std::vector<Vec3> m_cached_points;
	std::vector<engine::Ref<engine::SceneObject>> m_transforms;
	int32_t m_num_points = 3;
	engine::Ref<engine::SceneObject> m_target;
	bool m_look_at_path = false;
	float m_duration = 0; // seconds; 0 counts as 1
	Vec3 m_jitter_start;
	Vec3 m_jitter_waypoints;
	Vec3 m_jitter_end;

	Options m_options;
	engine::RoutineSlot m_run;
};

// Marks an object as a control point of a path.
class BezierControlPoint : public engine::Component {
	COMPONENT(BezierControlPoint, engine::Component)
	FIELDS(m_bezier_path)

	game::BezierPath* BezierPath() const { return m_bezier_path.get(); }
	void set_BezierPath(game::BezierPath* path) { m_bezier_path = path; }

private:
	engine::Ref<game::BezierPath> m_bezier_path;
};

} // namespace game

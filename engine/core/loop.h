// The main loop. It runs with or without a window.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/core/scheduler.h"
#include "engine/objects/scene_object.h"

#include <string>
#include <vector>

namespace engine {

// The clocks of a frame, in seconds. The device's clock is Date::utc_now().
struct FrameTime {
	// Since the start.
	double now = 0;
	double unscaled_now = 0;
	float delta = 0;
	float unscaled_delta = 0;
	float scale = 1;
	uint64_t frame = 0;
};

// The order of a frame: platform events and hit tests; work posted by other threads; on_start; on_frame;
// fixed steps; due routines; on_late_frame; end-of-frame routines; layout; drawing; and finally the
// destructions and scene change requested during the frame.
class Loop {
public:
	static Loop& current();
	SceneObject& root() { return m_root; }
	Scheduler& scheduler() { return m_scheduler; }
	const FrameTime& time() const { return m_time; }
	void set_time_scale(float scale) { m_time.scale = scale; }
	void step(float unscaled_delta);
	void skip(double seconds) { m_time.unscaled_now += seconds; } // real time that no frame plays
	void close(); // disables and destroys everything: the last thing that main() does

	// At the end of the frame, destroys every object not marked with survive_scene_changes(), then calls
	// `build`.
	void change_scene(std::string name, std::function<void(SceneObject& root)> build);
	const std::string& scene_name() const { return m_scene_name; }

	static constexpr float FIXED_STEP = 0.02f;
	// Frame phases that input, UI and rendering subscribe to.
	Event<> on_events_event;
	Event<> on_layout_event;
	Event<> on_draw_event;
	Event<bool> on_pause_event; // true when the window is minimised, false when it is restored
	Event<> on_quit_event;      // before anything is torn down

	void pause(bool is_paused); // raises on_pause_event only if the state changes
	bool is_paused() const { return m_is_paused; }
	void quit(); // ends the program after this frame, unless may_quit returns false
	bool is_quitting() const { return m_is_quitting; }
	std::function<bool()> may_quit; // optional; lets its owner veto quit()

private:
	friend class Component;
	friend class SceneObject;
	template<class F> void each_enabled(uint8_t callback, F visit);
	void run_starts();
	void run_fixed_steps();
	void destroy_doomed_objects();
	void build_next_scene();

	SceneObject m_root;
	Scheduler m_scheduler;
	FrameTime m_time;
	double m_fixed_time = 0;
	std::vector<Ref<Component>> m_updated_components; // components with frame callbacks, in wake order
	std::vector<Ref<SceneObject>> m_doomed;
	std::vector<Ref<Component>> m_doomed_components;
	std::string m_scene_name;
	std::string m_next_scene_name;
	std::function<void(SceneObject&)> m_next_scene;
	bool m_is_paused = false;
	bool m_is_quitting = false;
};

} // namespace engine

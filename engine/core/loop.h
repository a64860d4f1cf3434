// One frame after another, with or without a window.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/core/scene_object.h"
#include "engine/core/scheduler.h"

#include <string>
#include <vector>

namespace engine {

// The clocks of a frame, in seconds. The device's clock is Date::utc_now().
struct FrameTime {
	double now = 0, unscaled_now = 0; // since the start
	float delta = 0, unscaled_delta = 0;
	float scale = 1;
	uint64_t frame = 0;
};

// A frame: platform events and hit tests; work handed over from other threads; starts; updates; fixed steps;
// routines that are due; late updates; routines waiting for the end of the frame; layout; drawing; and last
// the destruction and the scene change asked for on the way.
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

	// At the end of the frame all that does not survive scene changes is destroyed, then the new scene is
	// built.
	void change_scene(std::string name, std::function<void(SceneObject& root)> build);
	const std::string& scene_name() const { return m_scene_name; }

	static constexpr float FIXED_STEP = 0.02f;
	Event<> on_events_event, on_layout_event, on_draw_event; // the moments of a frame that other folders fill
	Event<bool> on_pause_event; // true: paused; the window was minimised or restored
	Event<> on_quit_event;      // before anything is torn down

	void pause(bool is_paused); // told once a change
	bool is_paused() const { return m_is_paused; }
	void quit(); // ends the program after this frame, unless somebody objects
	bool is_quitting() const { return m_is_quitting; }
	std::function<bool()> may_quit; // asked first

private:
	friend class Component;
	friend class SceneObject;
	template<class F> void each_enabled(uint8_t callback, F visit);
	void run_starts();
	void run_fixed_steps();
	void bury_the_doomed();
	void build_next_scene();

	SceneObject m_root;
	Scheduler m_scheduler;
	FrameTime m_time;
	double m_fixed_time = 0;
	std::vector<Ref<Component>> m_with_frames; // in the order in which they woke
	std::vector<Ref<SceneObject>> m_doomed;
	std::vector<Ref<Component>> m_doomed_components;
	std::string m_scene_name, m_next_scene_name;
	std::function<void(SceneObject&)> m_next_scene;
	bool m_is_paused = false, m_is_quitting = false;
};

} // namespace engine

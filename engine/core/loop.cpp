/*
 * Advances the program one frame per step(): it moves the clocks, walks the components that have
 * frame callbacks, runs the routines that are due, and ends with destruction and scene change.
 * Doomed objects and components wait in two lists until the frame's callbacks and drawing are
 * over. A requested scene waits in the same way, and a later request replaces an earlier one.
 */
#include "engine/core/loop.h"

#include "engine/core/main_thread.h"

#include <algorithm>

namespace engine {

Loop& Loop::current()
{
	static Loop& loop = *new Loop; // never freed: others may ask for it while the program ends
	return loop;
}

template<class F> void Loop::each_enabled(uint8_t callback, F visit)
{
	// Indexing with a fresh size() each time survives the reallocation that such an append may
	// cause.
	for (size_t i = 0; i < m_updated_components.size(); ++i) { // components that wake meanwhile are appended
		Component* const c = m_updated_components[i].get();
		if (c && c->m_is_enabled && c->m_is_started && (c->m_callbacks & callback))
			guarded(c, [&] { visit(*c); });
	}
}

void Loop::run_starts()
{
	for (size_t i = 0; i < m_updated_components.size(); ++i) {
		Component* const c = m_updated_components[i].get();
		if (!c || !c->m_is_enabled || c->m_is_started) continue;
		// Set before the call, so that an on_start that throws is not run again in the next frame.
		c->m_is_started = true;
		guarded(c, [&] { c->on_start(); });
	}
}

// A long frame makes up for at most ten steps, so that a slow machine does not fall further behind.
void Loop::run_fixed_steps()
{
	m_fixed_time = std::min(m_fixed_time + m_time.delta, 10.0 * FIXED_STEP);
	// From zero, a delta of 0.05 gives two steps and leaves about 0.01 for the next frame.
	for (; m_fixed_time >= FIXED_STEP; m_fixed_time -= FIXED_STEP) {
		each_enabled(Component::Fixed, [](Component& c) { c.on_fixed_step(FIXED_STEP); });
		m_scheduler.run_due(Wait::FixedStep);
	}
}

void Loop::step(float unscaled_delta)
{
	m_time.unscaled_delta = unscaled_delta;
	m_time.delta = unscaled_delta * m_time.scale;
	m_time.unscaled_now += m_time.unscaled_delta;
	m_time.now += m_time.delta;
	++m_time.frame;
	// Done before the walks by index, which would skip entries if the list shrank under them.
	std::erase_if(m_updated_components, [](const Ref<Component>& component) { return !component; });

	on_events_event();
	run_main_thread_work();
	run_starts();
	each_enabled(Component::Frame, [&](Component& c) { c.on_frame(m_time.delta); });
	run_fixed_steps();
	m_scheduler.run_due(Wait::Update);
	each_enabled(Component::Late, [&](Component& c) { c.on_late_frame(m_time.delta); });
	m_scheduler.run_due(Wait::EndOfFrame);
	on_layout_event();
	on_draw_event();
	destroy_doomed_objects();
	build_next_scene();
}

// Teardown callbacks may destroy more objects; those go in the same frame.
void Loop::destroy_doomed_objects()
{
	while (!m_doomed.empty() || !m_doomed_components.empty()) {
		// Taking the list away first lets callbacks append to a fresh one, which the outer loop
		// then handles.
		for (const Ref<Component>& doomed : std::exchange(m_doomed_components, {}))
			if (Component* component = doomed.get()) component->object().remove(*component);
		for (const Ref<SceneObject>& doomed : std::exchange(m_doomed, {}))
			if (SceneObject* object = doomed.get(); object && object->m_parent) {
				object->tear_down();
				object->leave_parent();
			}
	}
}

void Loop::change_scene(std::string name, std::function<void(SceneObject& root)> build)
{
	m_next_scene_name = std::move(name);
	m_next_scene = std::move(build);
}

void Loop::build_next_scene()
{
	if (!m_next_scene) return;
	const auto build = std::exchange(m_next_scene, {}); // the last callbacks may ask for yet another scene
	std::string name = std::exchange(m_next_scene_name, {});
	for (const auto& object : m_root.children())
		if (!object->m_survives) object->destroy();
	// The old objects are torn down while scene_name() still gives their scene.
	destroy_doomed_objects();
	m_scene_name = std::move(name);
	guarded(nullptr, [&] { build(m_root); });
}

void Loop::pause(bool is_paused)
{
	if (std::exchange(m_is_paused, is_paused) != is_paused) on_pause_event(is_paused);
}

void Loop::quit()
{
	if (m_is_quitting || (may_quit && !may_quit())) return;
	// Set before the events, so that a listener that calls quit() again returns at once.
	m_is_quitting = true;
	pause(true);
	on_quit_event();
}

void Loop::close()
{
	m_root.tear_down();
	// The member is already empty when its former contents are released, so a destructor that
	// reaches the root does not meet a half-cleared list.
	std::exchange(m_root.m_children, {}).clear();
	std::exchange(m_root.m_components, {}).clear();
}

} // namespace engine

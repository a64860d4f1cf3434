// Component: the base class of all behaviour attached to a scene object.
#pragma once

#include "engine/core/routine.h"
#include "engine/objects/class.h"
#include "engine/objects/living.h"

#include <string>
#include <string_view>

namespace engine {

class FieldVisitor;
class SceneObject;
struct Action;

// on_wake() runs once, when the object first becomes active in the hierarchy. After that the component is
// enabled and disabled with its object. These callbacks run synchronously inside set_active(). Overrides must
// be public or protected.
class Component : public Living {
public:
	static constexpr std::string_view CLASS_NAME = "Component";
	virtual std::string_view class_name() const { return CLASS_NAME; }
	virtual bool is_a(std::string_view name) const { return name == CLASS_NAME; }
	virtual void visit_fields(FieldVisitor&) {}
	virtual const Action* find_action(std::string_view) const { return nullptr; }
	// Returns false if there is no such action or the argument does not fit it.
	bool run_action(std::string_view name, std::string_view argument = {});
	std::string describe() const override; // /Root/Panel/Label UILabel

	SceneObject& object() const { return *m_object; }
	bool is_enabled() const { return m_is_enabled; } // enabled, and its object is active in the hierarchy
	bool is_enabled_self() const { return m_enabled_self; }
	bool is_woken() const { return m_is_woken; }
	void set_enabled(bool enabled);
	void destroy(); // destroys only this component, at the end of the frame

	RoutineHandle start_routine(Routine routine);
	void stop_routines();
	bool is_hosting(RoutineHandle routine) const;

protected:
	virtual void on_wake() {}
	virtual void on_enable() {}
	virtual void on_start() {} // once, before its first frame
	virtual void on_frame(float /*delta*/) {}
	virtual void on_fixed_step(float /*delta*/) {}
	virtual void on_late_frame(float /*delta*/) {}
	virtual void on_routines_stopped() {} // after stop_routines(), and before on_disable()
	virtual void on_disable() {}          // its routines have been stopped
	virtual void on_destroy() {}          // objects destroyed together with this one are still valid here
	// The object or an ancestor was reparented, or its sibling index changed.
	virtual void on_parent_changed() {}

private:
	friend class SceneObject;
	friend class Scheduler;
	friend class Loop;
	enum Callback : uint8_t { Start = 1, Frame = 2, Fixed = 4, Late = 8 };
	bool should_be_enabled() const;
	void update_enabled_state(); // enables or disables the component to match should_be_enabled()
	void tear_down();
	SceneObject* m_object = nullptr;
	uint32_t m_routines = 0;    // number of routines running on this component
	uint8_t m_callbacks = 0;    // which frame callbacks it overrides
	bool m_enabled_self = true; // the value last passed to set_enabled()
	bool m_is_woken = false;
	bool m_is_enabled = false;
	bool m_is_started = false;
	bool m_is_torn_down = false; // teardown has begun; callbacks can no longer enable it
};

} // namespace engine

// What gives a scene object its behaviour.
#pragma once

#include "engine/core/class.h"
#include "engine/core/living.h"
#include "engine/core/routine.h"

#include <string>
#include <string_view>

namespace engine {

class FieldVisitor;
class SceneObject;
struct Action;

// Wakes once, when its object is first active in the hierarchy; from then on it is enabled and
// disabled with the object. All of these run inside set_active(). Overrides are public or protected.
class Component : public Living {
public:
	static constexpr std::string_view CLASS_NAME = "Component";
	virtual std::string_view class_name() const { return CLASS_NAME; }
	virtual bool is_a(std::string_view name) const { return name == CLASS_NAME; }
	virtual void visit_fields(FieldVisitor&) {}
	virtual const Action* find_action(std::string_view) const { return nullptr; }
	bool run_action(std::string_view name,
	                std::string_view argument = {}); // false when it has none, or none for that
	std::string describe() const override;           // /Root/Panel/Label UILabel

	SceneObject& object() const { return *m_object; }
	bool is_enabled() const { return m_is_enabled; } // itself, and its object in the hierarchy
	bool is_enabled_self() const { return m_enabled_self; }
	bool is_woken() const { return m_is_woken; }
	void set_enabled(bool enabled);
	void destroy(); // alone, at the end of the frame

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
	virtual void on_routines_stopped() {} // all at once: by hand, or before on_disable
	virtual void on_disable() {}          // its routines have been stopped
	virtual void on_destroy() {}          // all that is destroyed with it is still there
	virtual void on_parent_changed() {}   // of its object or one above it, or its place among the siblings

private:
	friend class SceneObject;
	friend class Scheduler;
	friend class Loop;
	enum Callback : uint8_t { Start = 1, Frame = 2, Fixed = 4, Late = 8 };
	bool should_be_enabled() const;
	void follow_activity(); // enables or disables it as that says
	void tear_down();
	SceneObject* m_object = nullptr;
	uint32_t m_routines = 0;    // running on it
	uint8_t m_callbacks = 0;    // which frame callbacks it overrides
	bool m_enabled_self = true; // as set_enabled() asked
	bool m_is_woken = false, m_is_enabled = false, m_is_started = false;
	bool m_is_gone = false; // told of its end: no callback can switch it on again
};

} // namespace engine

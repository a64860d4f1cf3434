// Calls that others attach to a moment: actions that authored data names, and functions of the code.
#pragma once

#include "engine/core/function.h"
#include "engine/core/living.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Component;
template<class... A> class Event;

// One call: the action of a component with its authored argument, or a function.
struct CallbackEntry {
	AnyRef target; // the component; with a function: whom it needs, or none
	std::string action, argument;
	std::function<void()> function;
	bool is_one_shot = false;
	bool is_bound = false; // to a target, without which it does nothing

	bool is_valid() const { return function ? !is_bound || bool(target) : bool(target) && !action.empty(); }
	Component* component() const;
};

// Calls all its entries in order and runs on after a failing one, which it reports.
class CallbackList {
public:
	void add(Component* target, std::string action, std::string argument = {}, bool is_one_shot = false);
	void add(std::function<void()> function, AnyRef owner = {}, bool is_one_shot = false);
	void remove(const Component* target, std::string_view action);
	void set(std::function<void()> function, AnyRef owner = {}) // instead of all others
	{
		clear();
		add(std::move(function), owner);
	}
	void clear() { m_entries.clear(); }
	bool empty() const { return m_entries.empty(); }
	bool calls(std::string_view action) const; // whether an entry names it
	std::vector<CallbackEntry>& entries() { return m_entries; }
	const std::vector<CallbackEntry>& entries() const { return m_entries; }

	void operator()(); // entries may change the list; a one-shot entry leaves it first

	// Told of each failing entry; without listeners the failure goes to the log.
	static Event<const std::string& /*what*/>& on_failure_event();

private:
	std::vector<CallbackEntry> m_entries;
};

} // namespace engine

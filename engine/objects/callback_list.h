// Lists of callbacks: component actions named in authored data, and C++ functions.
#pragma once

#include "engine/core/function.h"
#include "engine/objects/living.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Component;
template<class... A> class Event;

// One call: the action of a component with its authored argument, or a function.
struct CallbackEntry {
	AnyRef target; // the action's component, or the function's optional owner
	std::string action;
	std::string argument;
	std::function<void()> function;
	bool is_one_shot = false;
	bool is_bound = false; // the entry has a target and is skipped once that is destroyed

	bool is_valid() const { return function ? !is_bound || bool(target) : bool(target) && !action.empty(); }
	Component* component() const;
};

// Calls its entries in order. An entry that throws is reported, and the remaining ones still run.
class CallbackList {
public:
	void add(Component* target, std::string action, std::string argument = {}, bool is_one_shot = false);
	void add(std::function<void()> function, AnyRef owner = {}, bool is_one_shot = false);
	void remove(const Component* target, std::string_view action);
	void set(std::function<void()> function, AnyRef owner = {}) // replaces all entries
	{
		clear();
		add(std::move(function), owner);
	}
	void clear() { m_entries.clear(); }
	bool empty() const { return m_entries.empty(); }
	bool calls(std::string_view action) const; // true if an entry names this action
	std::vector<CallbackEntry>& entries() { return m_entries; }
	const std::vector<CallbackEntry>& entries() const { return m_entries; }

	void operator()(); // entries may modify the list; a one-shot entry is removed before it runs

	// Raised for each entry that fails. Without listeners the failure is logged.
	static Event<const std::string& /*what*/>& on_failure_event();

private:
	std::vector<CallbackEntry> m_entries;
};

} // namespace engine

// An event whose listeners are functions, for short-lived objects such as requests.
#pragma once

#include "engine/core/function.h"
#include "engine/core/guarded.h"

#include <utility>
#include <vector>

namespace hadrix {

// Calls its listeners in the order in which they were added, each time it is raised. A listener with an owner
// is skipped once that owner is destroyed. A listener that throws does not stop the others.
template<class... A> class Callbacks {
public:
	using Callback = std::function<void(A...)>;

	void add(Callback callback, engine::AnyRef owner = {})
	{
		m_listeners.push_back({std::move(callback), owner, bool(owner)});
	}
	void remove(engine::AnyRef owner)
	{
		std::erase_if(m_listeners, [&](const Entry& each) { return each.has_owner && each.owner == owner; });
	}
	void clear() { m_listeners.clear(); }

	// Listeners may change the list; the change applies from the next call.
	void operator()(A... arguments) const { call(std::vector(m_listeners), arguments...); }

protected:
	struct Entry {
		Callback callback;
		engine::AnyRef owner;
		bool has_owner;
	};
	static void call(const std::vector<Entry>& listeners, A... arguments)
	{
		for (const Entry& each : listeners)
			if (!each.has_owner || each.owner)
				engine::guarded(each.owner, [&] { each.callback(arguments...); });
	}

	std::vector<Entry> m_listeners;
};

} // namespace hadrix

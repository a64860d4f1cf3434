// A list of one-shot callbacks that wait for the same result.
#pragma once

#include "engine/core/function.h"
#include "engine/core/guarded.h"

#include <utility>
#include <vector>

namespace hadrix {

// Each callback is called once, unless its owner has been destroyed. Callbacks without an owner always run.
template<class... A> class WaitingCallbacks {
public:
	using Callback = std::function<void(A...)>;

	void add(Callback callback, engine::AnyRef owner = {})
	{
		m_waiting.push_back({std::move(callback), owner, bool(owner)});
	}
	void remove(engine::AnyRef owner)
	{
		std::erase_if(m_waiting, [&](const Waiting& each) { return each.has_owner && each.owner == owner; });
	}
	// Calls and removes all callbacks. Callbacks added during the call wait for the next one.
	void operator()(A... answer)
	{
		for (const Waiting& each : std::exchange(m_waiting, {}))
			if (!each.has_owner || each.owner) engine::guarded(each.owner, [&] { each.callback(answer...); });
	}

private:
	struct Waiting {
		Callback callback;
		engine::AnyRef owner;
		bool has_owner;
	};
	std::vector<Waiting> m_waiting;
};

} // namespace hadrix

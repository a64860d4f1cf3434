// What a manager listens to.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"

#include <utility>
#include <vector>

namespace game {

// Static operations that listen to events of classes, remembered so that all can leave at once.
class Subscriptions {
public:
	template<auto Function, class... A> void add(engine::Event<A...>& event)
	{
		event.template add<Function>();
		m_leave.push_back([&event] { event.template remove<Function>(); });
	}
	void clear()
	{
		for (const auto& leave : std::exchange(m_leave, {})) leave();
	}

private:
	std::vector<std::function<void()>> m_leave;
};

} // namespace game

// Events. Listeners are called in the order in which they subscribed.
#pragma once

#include "engine/core/guarded.h"

#include <memory>
#include <vector>

namespace engine {

// One subscription. It is type-erased so that the list code is compiled only once.
struct Listener {
	Living* object; // null for a static function
	Id life;
	void (*call)(); // Event casts this back to its real signature
	bool operator==(const Listener&) const = default;
};
using Listeners = std::shared_ptr<std::vector<Listener>>; // null until the first subscription
void subscribe(Listeners& list, const Listener& listener);
void unsubscribe(Listeners& list, const Listener& listener);
bool has_living_listeners(const Listeners& list);
template<class F, class C> C* owner_of(F C::* method);
template<auto Method> using OwnerOf = decltype(owner_of(Method));

// Calls its listeners in subscription order. Raising iterates over a snapshot of the list: a listener added
// meanwhile is not called, and one removed meanwhile is still called unless it was destroyed. A listener that
// throws does not stop the others. Subscribe a method with `scored.add<&HudTop::on_scored>(this)` and a
// static function with `scored.add<&Quests::on_scored>()`.
template<class... A> class Event {
public:
	template<auto Method> void add(OwnerOf<Method> object) { subscribe(m_list, of<Method>(object)); }
	template<auto Function> void add() { subscribe(m_list, of<Function>()); }
	// Removes the last equal subscription; does nothing when there is none.
	template<auto Method> void remove(OwnerOf<Method> object) { unsubscribe(m_list, of<Method>(object)); }
	template<auto Function> void remove() { unsubscribe(m_list, of<Function>()); }
	void clear() { m_list.reset(); }
	bool has_listeners() const { return has_living_listeners(m_list); }

	void operator()(A... arguments, std::source_location site = std::source_location::current()) const
	{
		const Listeners snapshot = m_list;
		if (!snapshot) return;
		for (const Listener& l : *snapshot)
			if (!l.object || Living::is_alive(l.life))
				guarded(l.object, [&] { reinterpret_cast<Call>(l.call)(l.object, arguments...); }, site);
	}

private:
	using Call = void (*)(Living*, A...);
	template<auto Method> static Listener of(OwnerOf<Method> object)
	{
		const Call call = [](Living* o, A... a) { (static_cast<OwnerOf<Method>>(o)->*Method)(a...); };
		return {object, object->Living::id(), reinterpret_cast<void (*)()>(call)};
	}
	template<auto Function> static Listener of()
	{
		const Call call = [](Living*, A... a) { Function(a...); };
		return {nullptr, {}, reinterpret_cast<void (*)()>(call)};
	}
	Listeners m_list;
};

} // namespace engine

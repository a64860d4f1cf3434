// Events: who listens is called in the order of subscription.
#pragma once

#include "engine/core/guarded.h"

#include <memory>
#include <vector>

namespace engine {

// One subscription. It names no argument types, so the work on lists is compiled once.
struct Listener {
	Living* object; // none for a static operation
	Id life;
	void (*call)(); // the event knows its true type
	bool operator==(const Listener&) const = default;
};
using Listeners = std::shared_ptr<std::vector<Listener>>; // none until somebody listens
void subscribe(Listeners& list, const Listener& listener);
void unsubscribe(Listeners& list, const Listener& listener);
bool has_living_listeners(const Listeners& list);
template<class F, class C> C* owner_of(F C::* method);
template<auto Method> using OwnerOf = decltype(owner_of(Method));

// Calls its listeners in the order in which they subscribed. A raise walks the list as
// it stood when it began: who joins meanwhile waits for the next raise, who leaves is
// still called, unless destroyed. One failing listener does not silence the others.
//	scored.add<&HudTop::on_scored>(this)	an object and one of its operations
//	scored.add<&Quests::on_scored>()	a static operation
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

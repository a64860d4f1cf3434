// How game code subscribes to events:
//
//	listen<&on_candy_sold_listener>(CandyManager::on_candy_sold_event);      // in a manager
//	listen<&WidgetCandy::refresh>(BoardManager::on_candy_merged_event);      // in an object
//
// The function takes either all of the event's arguments or no arguments. It is never subscribed twice:
// listening again moves it to the end of the event's list. The event must outlive the subscription, as static
// events do.
#pragma once

#include "engine/core/event.h"

#include <vector>

namespace game {

// The subscriptions of one listener, remembered so that they can be dropped together.
class Subscriptions {
public:
	struct Entry {
		void* event;
		void (*unsubscribe)(void* event, engine::Living* listener);
		engine::Living* listener; // null for a static function
		bool operator==(const Entry&) const = default;
	};
	void add(const Entry& entry);    // first unsubscribes an equal entry
	void remove(const Entry& entry); // unsubscribes it, if present
	void clear();                    // unsubscribes all

private:
	std::vector<Entry> m_entries;
};

// Gives class T listen<>() for static functions. Managers inherit it; a class without instances derives from
// it: class Statistics : public StaticListening<Statistics>.
template<class T> class StaticListening {
public:
	template<auto Function, class... A> static void listen(engine::Event<A...>& event)
	{
		s_subscriptions.add(entry<Function>(event));
		event.template add<&relay<Function, A...>>();
	}
	template<auto Function, class... A> static void stop_listening(engine::Event<A...>& event)
	{
		s_subscriptions.remove(entry<Function>(event));
	}
	static void stop_listening() { s_subscriptions.clear(); } // to all events

private:
	template<auto Function, class... A> static void relay([[maybe_unused]] A... arguments)
	{
		if constexpr (std::is_invocable_v<decltype(Function)>)
			Function();
		else
			Function(arguments...);
	}
	template<auto Function, class... A> static Subscriptions::Entry entry(engine::Event<A...>& event)
	{
		const auto unsubscribe = [](void* from, engine::Living*) {
			static_cast<engine::Event<A...>*>(from)->template remove<&relay<Function, A...>>();
		};
		return {&event, unsubscribe, nullptr};
	}

	static constinit inline Subscriptions s_subscriptions;
};

// Adds listen<>() for member functions to Parent, which is engine::Living or derives from it. Interface
// pieces and saved records inherit it; another class puts it in front of its base: class FlyoffBase : public
// Listening<ResourceBase>. A destroyed listener is never called.
template<class Parent = engine::Living> class Listening : public Parent {
protected:
	template<auto Method, class... A> void listen(engine::Event<A...>& event)
	{
		m_subscriptions.add(entry<Method>(event));
		event.template add<&Listening::relay<Method, A...>>(this);
	}
	template<auto Method, class... A> void stop_listening(engine::Event<A...>& event)
	{
		m_subscriptions.remove(entry<Method>(event));
	}
	void stop_listening() { m_subscriptions.clear(); } // to all events

private:
	template<auto Method, class... A> void relay([[maybe_unused]] A... arguments)
	{
		const auto self = static_cast<engine::OwnerOf<Method>>(this);
		if constexpr (std::is_invocable_v<decltype(Method), decltype(self)>)
			(self->*Method)();
		else
			(self->*Method)(arguments...);
	}
	template<auto Method, class... A> Subscriptions::Entry entry(engine::Event<A...>& event)
	{
		const auto unsubscribe = [](void* from, engine::Living* listener) {
			static_cast<engine::Event<A...>*>(from)->template remove<&Listening::relay<Method, A...>>(
			    static_cast<Listening*>(listener));
		};
		return {&event, unsubscribe, this};
	}

	Subscriptions m_subscriptions;
};

} // namespace game

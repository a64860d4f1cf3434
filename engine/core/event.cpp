/*
 * Keeps the subscriptions of events in shared vectors that are copied before a change while
 * someone else still holds them, so a raise walks a list that does not change.
 */
#include "engine/core/event.h"

#include <algorithm>

namespace engine {

static bool is_gone(const Listener& l) { return l.object && !Living::is_alive(l.life); }

// Copy on write: a raise in progress keeps its own snapshot.
static void detach(Listeners& list)
{
	if (!list) list = std::make_shared<std::vector<Listener>>();
	if (list.use_count() > 1) list = std::make_shared<std::vector<Listener>>(*list);
}

void subscribe(Listeners& list, const Listener& listener)
{
	detach(list);
	// Sweeping at each subscription keeps destroyed listeners from piling up.
	std::erase_if(*list, is_gone);
	list->push_back(listener);
}

void unsubscribe(Listeners& list, const Listener& listener)
{
	if (!list) return;
	detach(list);
	const auto last = std::find(list->rbegin(), list->rend(), listener);
	// base() of a reverse iterator points one past its element, so stepping on once first yields
	// the element itself.
	if (last != list->rend()) list->erase(std::next(last).base());
}

bool has_living_listeners(const Listeners& list) { return list && !std::ranges::all_of(*list, is_gone); }

} // namespace engine

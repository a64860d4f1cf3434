#include "game/base/listening.h"

#include <utility>

namespace game {

void Subscriptions::add(const Entry& entry)
{
	remove(entry);
	m_entries.push_back(entry);
}

void Subscriptions::remove(const Entry& entry)
{
	if (std::erase(m_entries, entry)) entry.unsubscribe(entry.event, entry.listener);
}

void Subscriptions::clear()
{
	for (const Entry& entry : std::exchange(m_entries, {})) entry.unsubscribe(entry.event, entry.listener);
}

} // namespace game

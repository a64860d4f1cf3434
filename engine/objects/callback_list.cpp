#include "engine/objects/callback_list.h"

#include "engine/core/event.h"
#include "engine/core/guarded.h"
#include "engine/objects/component.h"

#include <algorithm>

namespace engine {

Component* CallbackEntry::component() const { return dynamic_cast<Component*>(target.living()); }

void CallbackList::add(Component* target, std::string action, std::string argument, bool is_one_shot)
{
	m_entries.push_back({target, std::move(action), std::move(argument), {}, is_one_shot, true});
}

void CallbackList::add(std::function<void()> function, AnyRef owner, bool is_one_shot)
{
	if (function) m_entries.push_back({owner, {}, {}, std::move(function), is_one_shot, bool(owner)});
}

void CallbackList::remove(const Component* target, std::string_view action)
{
	std::erase_if(m_entries,
	              [&](const CallbackEntry& e) { return e.component() == target && e.action == action; });
}

bool CallbackList::calls(std::string_view action) const
{
	return std::ranges::any_of(m_entries, [&](const CallbackEntry& e) { return e.action == action; });
}

Event<const std::string&>& CallbackList::on_failure_event()
{
	static auto& event = *new Event<const std::string&>;
	return event;
}

static void run(const CallbackEntry& entry)
{
	if (entry.function) return entry.function();
	Component* const component = entry.component();
	if (!component->run_action(entry.action, entry.argument))
		throw std::runtime_error(component->describe() + " has no action " + entry.action);
}

static void report_failed(const CallbackEntry& entry, const std::string& what)
{
	if (!CallbackList::on_failure_event().has_listeners()) return report(entry.target, what.c_str());
	CallbackList::on_failure_event()((entry.target ? entry.target.living()->describe() + ": " : "") + what);
}

void CallbackList::operator()()
{
	const std::vector<CallbackEntry> entries = m_entries;
	std::erase_if(m_entries, [](const CallbackEntry& e) { return e.is_one_shot; });
	for (const CallbackEntry& entry : entries) {
		if (!entry.is_valid()) continue;
		try {
			run(entry);
		} catch (...) {
			report_failed(entry, failure_text());
		}
	}
}

} // namespace engine

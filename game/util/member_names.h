// Queries on the names of a class's members.
#pragma once

#include "engine/objects/component.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace game::QuibHelper {

// Returns whether the component has an action of that name that a class other than T declares. Only methods
// listed in ACTIONS have names at run time, so a class that overrides an action must list it again to count.
template<class T> bool is_overrided(const engine::Component* script, std::string_view method_name)
{
	const engine::Action* const action = script ? script->find_action(method_name) : nullptr;
	if (!action) return false;
	const T* const as_t = dynamic_cast<const T*>(script);
	return !as_t || action != as_t->T::find_action(method_name) ||
	       action == as_t->T::Base::find_action(method_name);
}

// Returns the unqualified name of a field or getter: get_name<&Candy::Level>() is "Level".
template<auto Member> std::string get_name()
{
	std::string_view text = __PRETTY_FUNCTION__; // "... Member = &game::Candy::Level" and then ";" or "]"
	text.remove_prefix(text.find("Member = "));
	text = text.substr(0, text.find_first_of(";]"));
	return std::string(text.substr(text.rfind(':') + 1));
}

template<auto Member> void add_name(std::vector<std::string>& list) { list.push_back(get_name<Member>()); }

// Removes only the first occurrence.
template<auto Member> void remove_name(std::vector<std::string>& list)
{
	if (const auto found = std::ranges::find(list, get_name<Member>()); found != list.end())
		list.erase(found);
}

} // namespace game::QuibHelper

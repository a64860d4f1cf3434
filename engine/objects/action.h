// Actions: component methods that authored data calls by name, with at most one argument.
#pragma once

#include "engine/values/enum.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

class Component;

// An action's authored argument, parsed once into the type that the action takes.
struct ActionArgument {
	bool is_given = false;
	double number = 0;
	int32_t whole = 0; // also the value of an enumeration member
	std::string text;
};

struct Action {
	enum Kind { None, Truth, Whole, Fraction, Text, Member };
	std::string_view name;
	Kind takes = None;
	const EnumTable& (*enum_table)() = nullptr;
	void (*call)(Component& component, const ActionArgument& argument) = nullptr;

	// Parses an authored argument for this action. Returns false if it has the wrong type.
	bool read(std::string_view text, ActionArgument& argument) const;
};

const Action* find_action(std::span<const Action> actions, std::string_view name);

template<auto Method> struct ActionOf;
template<class C, class R, R (C::*Method)()> struct ActionOf<Method> {
	static constexpr Action make(std::string_view name)
	{
		return {name, Action::None, nullptr,
		        [](Component& c, const ActionArgument&) { (static_cast<C&>(c).*Method)(); }};
	}
};
template<class C, class R, class P, R (C::*Method)(P)> struct ActionOf<Method> {
	using A = std::remove_cvref_t<P>;
	static constexpr Action make(std::string_view name)
	{
		const auto call = [](Component& c, const ActionArgument& a) {
			C& self = static_cast<C&>(c);
			if constexpr (std::is_enum_v<A>)
				(self.*Method)(A(a.whole));
			else if constexpr (std::is_same_v<A, bool>)
				(self.*Method)(a.whole != 0);
			else if constexpr (std::is_arithmetic_v<A>)
				(self.*Method)(A(a.number));
			else
				(self.*Method)(a.text);
		};
		if constexpr (std::is_enum_v<A>)
			return {name, Action::Member, []() -> const EnumTable& { return enum_table(A{}); }, call};
		else if constexpr (std::is_same_v<A, bool>)
			return {name, Action::Truth, nullptr, call};
		else if constexpr (std::is_integral_v<A>)
			return {name, Action::Whole, nullptr, call};
		else if constexpr (std::is_floating_point_v<A>)
			return {name, Action::Fraction, nullptr, call};
		else
			return {name, Action::Text, nullptr, call};
	}
};

// Declares a component's actions, in its class body: ACTIONS(on_confirm_click, play_sound). Each method takes
// no parameter, or one bool, number, string or enum. The limit is about 85 names.
#define ACTIONS(...)                                                                             \
	const ::engine::Action* find_action(std::string_view name) const override                    \
	{                                                                                            \
		static constexpr ::engine::Action ALL[] = {ENGINE_FOR_EACH(ENGINE_ACTION, __VA_ARGS__)}; \
		const ::engine::Action* const found = ::engine::find_action(ALL, name);                  \
		return found ? found : Base::find_action(name);                                          \
	}
#define ENGINE_ACTION(method) ::engine::ActionOf<&Self::method>::make(#method),
#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
#define ENGINE_FOR_EACH(macro, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH(macro, __VA_ARGS__)))
#define ENGINE_EACH(macro, first, ...) \
	macro(first) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH

} // namespace engine

// Extracts values from the untyped argument list of a screen, popup or product, by type and by position among
// the values of that type. A function that forwards its arguments nests the whole list in its own.
#pragma once

#include "engine/values/value.h"

namespace game {

using Arguments = engine::ValueList;

namespace QuibHelper {

// Converts an argument to a std::shared_ptr to a record, a Ref to a scene object or component, or an
// engine::Callback. Returns null if it has another type.
template<class T> auto as_object(const engine::Value& argument)
{
	if constexpr (std::is_same_v<T, engine::Callback>)
		return argument.get_or(engine::Callback());
	else if constexpr (std::is_base_of_v<engine::Living, T> && !std::is_base_of_v<engine::Record, T>)
		return argument.reference<T>();
	else
		return argument.record<T>();
}
template<class T> using ObjectOf = decltype(as_object<T>(engine::Value()));

// Appends every argument of class T or a subclass, depth first.
template<class T> void append_all(const Arguments& arguments, std::vector<ObjectOf<T>>& found)
{
	for (const engine::Value& argument : arguments) {
		if (const Arguments* nested = argument.get_if<Arguments>())
			append_all<T>(*nested, found);
		else if (ObjectOf<T> object = as_object<T>(argument))
			found.push_back(std::move(object));
	}
}
template<class T> std::vector<ObjectOf<T>> get_all(const Arguments& arguments)
{
	std::vector<ObjectOf<T>> found;
	append_all<T>(arguments, found);
	return found;
}
template<class T> ObjectOf<T> get(const Arguments& arguments, int32_t index = 0)
{
	std::vector<ObjectOf<T>> found = get_all<T>(arguments);
	return index >= 0 && size_t(index) < found.size() ? std::move(found[size_t(index)]) : ObjectOf<T>();
}

// `offset` counts the top-level values of the requested type; -1 takes the first one at any depth. If a
// nested list comes before the requested position, its first value is returned instead.
int32_t get_int(const Arguments& arguments, int32_t offset, int32_t default_value,
                bool* is_success = nullptr);
bool get_bool(const Arguments& arguments, int32_t offset, bool default_value, bool* is_success = nullptr);
float get_float(const Arguments& arguments, int32_t offset, float default_value, bool* is_success = nullptr);
std::string get_string(const Arguments& arguments, int32_t offset, std::string default_value = {},
                       bool* is_success = nullptr);

// Only the first nested list is searched; later arguments are ignored.
double get_double(const Arguments& arguments, int32_t offset, double default_value);
std::optional<engine::Vec3> get_vector(const Arguments& arguments);

} // namespace QuibHelper

namespace EnumHelper {

// The first member of that enumeration, depth first.
template<engine::NamedEnum E> std::optional<E> find_enum(const Arguments& arguments)
{
	for (const engine::Value& argument : arguments) {
		const Arguments* nested = argument.get_if<Arguments>();
		const std::optional<E> found = nested ? find_enum<E>(*nested) : argument.get_if_enum<E>();
		if (found) return found;
	}
	return {};
}
template<engine::NamedEnum E> E get_enum(const Arguments& arguments, E default_value)
{
	return find_enum<E>(arguments).value_or(default_value);
}

} // namespace EnumHelper
} // namespace game

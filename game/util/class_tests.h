// Questions about the classes of components and records, by object or by name.
#pragma once

#include "engine/core/class.h"

namespace game::QuibHelper {

bool is_assignable(std::string_view class_a, std::string_view class_b); // the same, or one below the other

template<class Object> bool is_type(const Object& object, std::string_view class_name)
{
	return object && object->class_name() == class_name;
}
template<class T, class Object> bool is_type(const Object& object) { return is_type(object, T::CLASS_NAME); }
template<class Object>
bool is_assignable(const Object& object, std::string_view class_name)
    requires requires { object->class_name(); }
{
	return object && is_assignable(object->class_name(), class_name);
}

// The class and all below it that can be made, by name.
std::vector<std::string_view> get_types(std::string_view class_name);
template<class T> std::vector<std::string_view> get_types() { return get_types(T::CLASS_NAME); }

} // namespace game::QuibHelper

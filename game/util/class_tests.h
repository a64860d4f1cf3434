// Run-time type queries on components and records, by object or by class name.
#pragma once

#include "engine/objects/class.h"

namespace game::QuibHelper {

// True if equal or one derives from the other.
bool is_assignable(std::string_view class_a, std::string_view class_b);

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

// Returns the names of the class and its subclasses that can be instantiated.
std::vector<std::string_view> get_types(std::string_view class_name);
template<class T> std::vector<std::string_view> get_types() { return get_types(T::CLASS_NAME); }

} // namespace game::QuibHelper

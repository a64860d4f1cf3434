#include "game/util/arguments.h"

namespace game::QuibHelper {

template<class T> static std::optional<T> count_to(const Arguments& arguments, int32_t offset)
{
	int32_t count = 0;
	for (const engine::Value& argument : arguments) {
		if (const Arguments* nested = argument.get_if<Arguments>()) {
			if (std::optional<T> found = count_to<T>(*nested, 0)) return found;
		} else if (const T* value = argument.get_if<T>()) {
			if (offset == -1 || offset == count) return *value;
			++count;
		}
	}
	return {};
}

template<class T> static std::optional<T> descend_to(const Arguments& arguments, int32_t offset)
{
	int32_t count = 0;
	for (const engine::Value& argument : arguments) {
		if (const Arguments* nested = argument.get_if<Arguments>()) return descend_to<T>(*nested, offset);
		const T* value = argument.get_if<T>();
		if (value && (offset == -1 || offset == count++)) return *value;
	}
	return {};
}

template<class T> static T pick(const Arguments& arguments, int32_t offset, T default_value, bool* is_success)
{
	std::optional<T> found = count_to<T>(arguments, offset);
	if (is_success) *is_success = found.has_value();
	return found ? std::move(*found) : std::move(default_value);
}

int32_t get_int(const Arguments& arguments, int32_t offset, int32_t default_value, bool* is_success)
{
	return pick(arguments, offset, default_value, is_success);
}

bool get_bool(const Arguments& arguments, int32_t offset, bool default_value, bool* is_success)
{
	return pick(arguments, offset, default_value, is_success);
}

float get_float(const Arguments& arguments, int32_t offset, float default_value, bool* is_success)
{
	return pick(arguments, offset, default_value, is_success);
}

std::string get_string(const Arguments& arguments, int32_t offset, std::string default_value,
                       bool* is_success)
{
	return pick(arguments, offset, std::move(default_value), is_success);
}

double get_double(const Arguments& arguments, int32_t offset, double default_value)
{
	return descend_to<double>(arguments, offset).value_or(default_value);
}

std::optional<engine::Vec3> get_vector(const Arguments& arguments)
{
	return descend_to<engine::Vec3>(arguments, -1);
}

} // namespace game::QuibHelper

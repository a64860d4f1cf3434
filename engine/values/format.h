// String formatting with numbered placeholders: "{0} of {1}", "{0:00}", "{0:0.##}", "{0:#,0}", "{0:N0}",
// "{0:P0}", "{{".
#pragma once

#include "engine/values/value.h"

#include <string>
#include <string_view>

namespace engine {

// Locale-independent. A placeholder that is malformed or has no value is copied unchanged.
std::string format(std::string_view pattern, const ValueList& values);
template<class... A> requires(!std::is_same_v<std::remove_cvref_t<A>, ValueList> && ...)
std::string format(std::string_view pattern, A&&... values)
{
	return format(pattern, ValueList{Value(std::forward<A>(values))...});
}

// One number by a pattern such as "00", "0.##", "#,0.0", "N2", "F1", "P0", "X8" or "D3".
std::string format_number(double value, std::string_view pattern);

} // namespace engine

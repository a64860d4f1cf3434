// How loose values become the values of remote variables. For int32_t, float, bool and std::string.
#pragma once

#include "engine/core/value.h"

#include <optional>
#include <string_view>

namespace hadrix {

// How the remote service names the kinds.
template<class T> constexpr std::string_view TYPE_TAG = "string";
template<> inline constexpr std::string_view TYPE_TAG<int32_t> = "int";
template<> inline constexpr std::string_view TYPE_TAG<float> = "float";
template<> inline constexpr std::string_view TYPE_TAG<bool> = "bool";

template<class T> constexpr std::string_view ARRAY_TYPE_TAG = "string[]";
template<> inline constexpr std::string_view ARRAY_TYPE_TAG<int32_t> = "int[]";
template<> inline constexpr std::string_view ARRAY_TYPE_TAG<float> = "float[]";
template<> inline constexpr std::string_view ARRAY_TYPE_TAG<bool> = "bool[]";

// Lenient, since services mix up kinds. None when there is no such value in it.
template<class T> std::optional<T> from_remote_value(const engine::Value& value);
// Strict, so that testers notice a slip.
template<class T> std::optional<T> from_override(const engine::Value& value);

} // namespace hadrix

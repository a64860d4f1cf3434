// Converts engine::Value to the types of remote variables: int32_t, float, bool and std::string.
#pragma once

#include "engine/values/value.h"

#include <optional>
#include <string_view>

namespace hadrix {

// The remote service's names for the value types.
template<class T> constexpr std::string_view TYPE_TAG = "string";
template<> inline constexpr std::string_view TYPE_TAG<int32_t> = "int";
template<> inline constexpr std::string_view TYPE_TAG<float> = "float";
template<> inline constexpr std::string_view TYPE_TAG<bool> = "bool";

template<class T> constexpr std::string_view ARRAY_TYPE_TAG = "string[]";
template<> inline constexpr std::string_view ARRAY_TYPE_TAG<int32_t> = "int[]";
template<> inline constexpr std::string_view ARRAY_TYPE_TAG<float> = "float[]";
template<> inline constexpr std::string_view ARRAY_TYPE_TAG<bool> = "bool[]";

// Lenient, because services mix up types. Returns nullopt if the value cannot be converted.
template<class T> std::optional<T> from_remote_value(const engine::Value& value);
// Strict, so that testers notice a mistyped override. Returns nullopt on a mismatch.
template<class T> std::optional<T> from_override(const engine::Value& value);

} // namespace hadrix

// Parses values in content files: numbers, "640 780", "Common Uncommon", "#63bd3a", "0:0 1:1".
#pragma once

#include "engine/objects/field.h"
#include "engine/values/math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

std::vector<std::string_view> split_words(std::string_view text);
// Returns null for anything but one number with a decimal point. A decimal comma is refused, not skipped.
std::optional<float> read_number(std::string_view text);
// Parses 1 to `most` of these numbers. Returns an empty vector for anything else.
std::vector<float> read_numbers(std::string_view text, size_t most, std::string_view separators = " \t\n");
std::optional<Color> read_color(std::string_view text);
std::optional<Curve> read_curve(std::string_view text);

// Parses the text into a non-reference field. Returns an empty string on success, else a description of the
// expected format.
std::string read_value(Field field, std::string_view text);

} // namespace engine

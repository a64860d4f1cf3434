// String helpers. Indexes and lengths count characters, not bytes.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct Color;
}

namespace hadrix {

enum class StringComparison {
	CurrentCulture,
	CurrentCultureIgnoreCase,
	InvariantCulture,
	InvariantCultureIgnoreCase,
	Ordinal,
	OrdinalIgnoreCase
};

class StringExtensions {
public:
	static constexpr std::string_view COLOR_MARKUP_TOOLKIT_FORMAT = "[{0}]{1}";
	static constexpr std::string_view COLOR_MARKUP_HTML_FORMAT = "<color=#{0}>{1}</color>";
	static constexpr std::string_view BOLD_MARKUP_HTML_FORMAT = "<b>{0}</b>";
	// The example address of an empty email address field, in English.
	static constexpr std::string_view GENERIC_EMAIL_FORMAT = "name@example.com";

	static bool contains(std::string_view source, std::string_view string_to_compare,
	                     StringComparison comparison);
	static std::string replace(std::string_view source, int32_t index, int32_t length,
	                           std::string_view replacement);
	static std::string truncate(std::string_view value, int32_t max_length);
	static bool is_null_or_white_space(std::string_view value);
	// A loose check: the value has a "." and an "@", has no space, and is not GENERIC_EMAIL_FORMAT.
	static bool is_email_address_format_valid(std::string_view value);
	static std::vector<std::string> split_lines(std::string_view value, bool remove_empty_lines = false);
	static std::string change_case(const std::string& value, int32_t index, bool to_upper);
	static std::string add_color_toolkit_markup(std::string_view value, const engine::Color& color);
	static std::string add_color_html_markup(std::string_view value, const engine::Color& color);
	static std::string add_bold_html_markup(std::string_view value);
	static std::string escape_percent_signs_for_ios(std::string_view value);
	// Returns the index of the instance_count-th occurrence of the character (1 is the first), or -1.
	static int32_t get_nth_index(std::string_view base_string, char32_t base_target, int32_t instance_count,
	                             bool ignore_case = false);
};

} // namespace hadrix

#include "engine/content/value_text.h"

#include "engine/content/element_kinds.h"
#include "engine/values/curve.h"
#include "engine/values/date.h"
#include "engine/values/number_text.h"

#include <charconv>

namespace engine {

static std::vector<std::string_view> split(std::string_view text, std::string_view separators)
{
	std::vector<std::string_view> words;
	for (;;) {
		const size_t begin = text.find_first_not_of(separators);
		if (begin == text.npos) return words;
		const size_t end = std::min(text.find_first_of(separators, begin), text.size());
		words.push_back(text.substr(begin, end - begin));
		text.remove_prefix(end);
	}
}

std::vector<std::string_view> split_words(std::string_view text) { return split(text, " \t\n"); }

// The parsers skip commas between thousands, but an author who writes 2,5 means a decimal point.
static bool has_comma(std::string_view text) { return text.find(',') != text.npos; }

std::optional<float> read_number(std::string_view text)
{
	return has_comma(text) ? std::nullopt : parse_float(text);
}

std::vector<float> read_numbers(std::string_view text, size_t most, std::string_view separators)
{
	std::vector<float> numbers;
	for (const std::string_view word : split(text, separators)) {
		const std::optional<float> number = read_number(word);
		if (!number || numbers.size() == most) return {};
		numbers.push_back(*number);
	}
	return numbers;
}

std::optional<Color> read_color(std::string_view text)
{
	if (!text.starts_with('#')) {
		Color color;
		const auto find = element_registry().find_color;
		return find && find(text, color) ? std::optional(color) : std::nullopt;
	}
	uint32_t rgba = 0;
	const char* const end = text.data() + text.size();
	const auto result = std::from_chars(text.data() + 1, end, rgba, 16);
	if (result.ec != std::errc() || result.ptr != end || (text.size() != 7 && text.size() != 9)) return {};
	return Color::from_rgba(text.size() == 7 ? rgba << 8 | 0xff : rgba);
}

std::optional<Curve> read_curve(std::string_view text)
{
	Curve curve;
	const auto find = element_registry().find_curve;
	if (find && find(text, curve)) return curve;
	curve = Curve::parse(text);
	return curve.empty() ? std::nullopt : std::optional(std::move(curve));
}

template<class T> static std::string put(Field field, const std::optional<T>& value, const char* expected)
{
	if (!value) return expected;
	field.as<T>() = *value;
	return {};
}

static std::string read_list(Field list, std::string_view text)
{
	const std::vector<std::string_view> words = split_words(text);
	list.type->resize(list.data, 0); // an attribute names the whole list
	for (const std::string_view word : words)
		if (const std::string expected = read_value(list.append(), word); !expected.empty())
			return expected + ", and " + std::string(word) + " is not";
	return {};
}

std::string read_value(Field field, std::string_view text)
{
	switch (field.type->kind) {
	case FieldType::Bool:
		if (text != "true" && text != "false") return "true or false";
		field.as<bool>() = text == "true";
		return {};
	case FieldType::Int32: return put(field, parse_int(text), "a whole number");
	case FieldType::Int64: return put(field, parse_int64(text), "a whole number");
	case FieldType::Float:
	case FieldType::Double:
		if (has_comma(text)) return "a number with a decimal point";
		if (field.type->kind == FieldType::Float) return put(field, parse_float(text), "a number");
		return put(field, parse_double(text), "a number");
	case FieldType::Text: field.as<std::string>() = text; return {};
	case FieldType::Vector2: {
		const std::vector<float> numbers = read_numbers(text, 2);
		if (numbers.empty()) return "two numbers";
		field.as<Vec2>() = {numbers.front(), numbers.back()};
		return {};
	}
	case FieldType::Vector3: {
		const std::vector<float> numbers = read_numbers(text, 3);
		if (numbers.size() != 3) return "three numbers";
		field.as<Vec3>() = {numbers[0], numbers[1], numbers[2]};
		return {};
	}
	case FieldType::Colour: return put(field, read_color(text), "a colour");
	case FieldType::CurveKeys: return put(field, read_curve(text), "a curve");
	case FieldType::DateTime: return put(field, Date::parse(text), "a date");
	case FieldType::Enum: {
		const EnumTable& table = field.type->enum_table();
		const EnumTable::Member* const member = table.find(text);
		if (!member) return "a member of " + table.name;
		field.as<int32_t>() = member->value;
		return {};
	}
	case FieldType::List: return read_list(field, text);
	default: return "a <record> inside the element";
	}
}

} // namespace engine

/*
 * Converts between JSON text and trees of Value. JSONReader descends recursively and returns false
 * at the first error, from whose position decode_json records a character index and a snippet for
 * the current thread. JSONWriter walks a tree and appends to one string, by default with map keys
 * in a fixed order. Both limit the nesting of lists and value maps to DEEPEST_LEVEL, which also
 * bounds their recursion.
 */
#include "framework/runtime/text/json_utility.h"

#include "engine/system/languages.h"
#include "engine/values/number_text.h"
#include "engine/values/utf8.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

namespace hadrix {

using engine::Value;
using engine::ValueList;
using engine::ValueMap;

// -1 means that the last decoding on this thread succeeded, or that there was none yet.
thread_local int32_t JSONUtility::s_last_error_index = -1;
thread_local std::string JSONUtility::s_last_error_snippet;

static bool is_digit(char c) { return c >= '0' && c <= '9'; }

// Single-pass parser. After a failure its position is that of the error.
class JSONReader {
public:
	// The reader keeps pointers into the text, which must outlive it.
	explicit JSONReader(std::string_view json) : m_at(json.data()), m_end(json.data() + json.size()) {}

	const char* position() const { return m_at; }

	bool read_value(Value& into)
	{
		switch (skip_white_space()) {
		case '{': return read_object(into);
		case '[': return read_array(into);
		case '"': {
			std::string text;
			if (!read_string(text)) return false;
			into = std::move(text);
			return true;
		}
		// The result is set before the word is checked, so after a failure it must be discarded,
		// as the callers do.
		case 't': into = true; return skip_word("true");
		case 'f': into = false; return skip_word("false");
		// Null leaves the result as it was, so callers pass in a fresh Value.
		case 'n': return skip_word("null");
		default: return read_number(into);
		}
	}

private:
	// Returns the next character, or 0 at the end.
	char skip_white_space()
	{
		while (m_at != m_end && (*m_at == ' ' || *m_at == '\t' || *m_at == '\n' || *m_at == '\r')) ++m_at;
		// A zero byte within the text looks like the end, but leads to a failure as well, since no
		// value or token starts with it.
		return m_at != m_end ? *m_at : '\0';
	}

	bool stands_here(std::string_view word) const { return std::string_view(m_at, m_end).starts_with(word); }

	bool skip_word(std::string_view word)
	{
		if (!stands_here(word)) return false;
		m_at += word.size();
		return true;
	}

	// Also skips commas. Returns 0 if no list or map token can start here.
	char next_entry()
	{
		// Commas carry no meaning here: "[1,,2,]" and "[1 2]" both give the list 1, 2.
		char c = skip_white_space();
		while (c == ',') {
			++m_at;
			c = skip_white_space();
		}
		const bool is_token = std::string_view("{}[]:\"-").find(c) != std::string_view::npos || is_digit(c) ||
		                      stands_here("true") || stands_here("false") || stands_here("null");
		return is_token ? c : '\0';
	}

	bool read_object(Value& into)
	{
		// On failure the level is not lowered again, because the whole parse ends.
		if (++m_level > JSONUtility::DEEPEST_LEVEL) return false;
		++m_at;
		ValueMap map;
		std::string name;
		for (char c = next_entry(); c != '}'; c = next_entry()) {
			if (!c || !read_string(name) || skip_white_space() != ':') return false;
			++m_at;
			Value value;
			if (!read_value(value)) return false;
			// The moved-from name can be reused, as read_string clears it first.
			map.set(std::move(name), std::move(value));
		}
		++m_at;
		--m_level;
		into = std::move(map);
		return true;
	}

	bool read_array(Value& into)
	{
		if (++m_level > JSONUtility::DEEPEST_LEVEL) return false;
		++m_at;
		ValueList list;
		for (char c = next_entry(); c != ']'; c = next_entry())
			if (!c || !read_value(list.emplace_back())) return false;
		++m_at;
		--m_level;
		into = std::move(list);
		return true;
	}

	// The current character is assumed to be the opening quote.
	bool read_string(std::string& text)
	{
		// run marks the start of the text not yet copied, so stretches without escapes are
		// appended in one piece.
		const char* run = ++m_at;
		text.clear();
		while (true) {
			while (m_at != m_end && *m_at != '"' && *m_at != '\\') ++m_at;
			if (m_at == m_end) return false;
			text.append(run, m_at);
			// This steps over the quote or the backslash, so read_escape starts at the character
			// after the backslash. It reads that without a check, hence the end test below.
			if (*m_at++ == '"') return true;
			if (m_at == m_end || !read_escape(text)) return false;
			run = m_at;
		}
	}

	bool read_escape(std::string& text)
	{
		switch (*m_at++) {
		case '"': text += '"'; break;
		case '\\': text += '\\'; break;
		case '/': text += '/'; break;
		case 'b': text += '\b'; break;
		case 'f': text += '\f'; break;
		case 'n': text += '\n'; break;
		case 'r': text += '\r'; break;
		case 't': text += '\t'; break;
		case 'u': return read_code(text);
		// UTF-8 continuation bytes have the form 10xxxxxx. For an escaped é (C3 A9), the switch
		// took C3 and the loop skips A9.
		default: // the character is dropped with its backslash, all of its bytes
			while (m_at != m_end && (*m_at & 0xC0) == 0x80) ++m_at;
		}
		return true;
	}

	// A code point above U+FFFF is written as a surrogate pair.
	bool read_code(std::string& text)
	{
		int32_t code = read_code_unit();
		// Each half carries 10 bits: D83D and DE00 give 0x10000 + (0x3D << 10) + 0x200 = 0x1F600.
		if (code >= 0xD800 && code < 0xDC00 && stands_here("\\u")) {
			// If the second escape is not a low half, the position returns to its backslash and it
			// is read as a character of its own.
			const char* second = m_at;
			m_at += 2;
			const int32_t low = read_code_unit();
			if (low < 0) return false;
			if (low >= 0xDC00 && low < 0xE000)
				code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
			else
				m_at = second;
		}
		if (code >= 0) engine::append_utf8(text, char32_t(code));
		return code >= 0;
	}

	int32_t read_code_unit()
	{
		uint16_t code = 0;
		// All four characters must be hex digits, so "12G4" fails. Four digits fit into 16 bits,
		// which leaves -1 free to signal the error.
		if (m_end - m_at < 4 || std::from_chars(m_at, m_at + 4, code, 16).ptr != m_at + 4) return -1;
		m_at += 4;
		return code;
	}

	bool read_number(Value& into)
	{
		if (m_at == m_end || (!is_digit(*m_at) && *m_at != '-')) return false;
		// First takes every character that can occur in a number; from_chars must then use them
		// all, so "1.2.3" and "1-2" are rejected.
		const char* end = m_at + 1;
		while (end != m_end &&
		       (is_digit(*end) || std::string_view("+-.eE").find(*end) != std::string_view::npos))
			++end;
		double number = 0;
		const auto [stop, error] = std::from_chars(m_at, end, number);
		// from_chars reports 1e999 and 1e-999 alike and leaves number unchanged.
		if (error == std::errc::result_out_of_range) {
			const auto tiny = engine::parse_double({m_at, end}); // distinguishes underflow from overflow
			if (!tiny) return false;
			number = *tiny;
		} else if (error != std::errc{} || stop != end) {
			return false;
		}
		into = number;
		// Moved only on success, so a bad number is reported at its first character.
		m_at = end;
		return true;
	}

	const char* m_at;
	const char* m_end;
	int m_level = 0;
};

Value JSONUtility::decode_json(std::string_view json)
{
	JSONReader reader(json);
	Value value;
	// Reading stops after the first value; what follows it is not examined.
	if (!reader.read_value(value)) {
		record_failure(json, size_t(reader.position() - json.data()));
		return {};
	}
	s_last_error_index = -1;
	s_last_error_snippet.clear();
	return value;
}

void JSONUtility::record_failure(std::string_view json, size_t position)
{
	const size_t index = engine::count_characters(json.substr(0, position));
	// The snippet has up to 5 characters before the error and 16 from it on: index 20 gives 21
	// characters from 15, index 2 gives 18 from 0. The test keeps the unsigned subtraction from
	// wrapping around.
	const size_t from = index < 5 ? 0 : index - 5;
	s_last_error_index = int32_t(index);
	s_last_error_snippet = engine::cut_text(json, from, index + 16 - from);
}

// Key order: punctuation, digits, letters (ignoring case), then all other characters.
static constexpr auto RANKS = [] {
	std::array<uint16_t, 256> ranks{};
	for (int c = 0; c < 256; ++c) {
		const bool is_upper = c >= 'A' && c <= 'Z', is_lower = c >= 'a' && c <= 'z';
		const int group = c >= 128 ? 3 : is_upper || is_lower ? 2 : c >= '0' && c <= '9' ? 1 : 0;
		// The group fills the high byte and the character, in lower case, the low one: "_" is 95,
		// "1" is 256 + 49 = 305, and "B" and "b" are both 512 + 98 = 610.
		ranks[size_t(c)] = uint16_t(group << 8 | (is_upper ? c + 32 : c));
	}
	return ranks;
}();

static bool comes_before(std::string_view a, std::string_view b)
{
	const size_t common = std::min(a.size(), b.size());
	for (size_t i = 0; i < common; ++i) {
		// char may be signed, so without the cast a byte from 128 up could become a negative
		// index.
		const auto rank_a = RANKS[uint8_t(a[i])], rank_b = RANKS[uint8_t(b[i])];
		if (rank_a != rank_b) return rank_a < rank_b;
	}
	if (a.size() != b.size()) return a.size() < b.size();
	// Identical keys give false, as std::sort requires.
	return a > b; // the keys differ only in case: lower case first
}

// Appends to one output string. Its functions return false if a value has no JSON form.
class JSONWriter {
public:
	explicit JSONWriter(bool is_sorted = true) : m_is_sorted(is_sorted)
	{
		m_text.reserve(JSONUtility::BUILDER_CAPACITY);
	}

	std::optional<std::string> result(bool is_complete)
	{
		// Partial text of a failed run is dropped. The text is moved out, so a writer serves for
		// one result.
		return is_complete ? std::optional(std::move(m_text)) : std::nullopt;
	}

	bool write(const Value& value)
	{
		switch (value.kind()) {
		case Value::Nothing: m_text += "null"; return true;
		case Value::Bool: m_text += *value.get_if<bool>() ? "true" : "false"; return true;
		case Value::Text: return write_string(*value.get_if<std::string>());
		case Value::Character: return write_string(value.text());
		case Value::List: return write(*value.get_if<ValueList>());
		case Value::Map: return write(*value.get_if<ValueMap>());
		case Value::Double: return write_number(*value.get_if<double>());
		case Value::Float: return write_number(*value.get_if<float>());
		default:
			// Kinds without a case above are written only if they are integers; others make the
			// whole encoding fail.
			if (value.is_integer()) m_text += value.text();
			return value.is_integer();
		}
	}

	bool write(const ValueList& list)
	{
		if (++m_level > JSONUtility::DEEPEST_LEVEL) return false;
		m_text += '[';
		bool is_first = true;
		for (const Value& value : list) {
			separate(is_first);
			if (!write(value)) return false;
		}
		m_text += ']';
		--m_level;
		return true;
	}

	bool write(const ValueMap& map)
	{
		if (++m_level > JSONUtility::DEEPEST_LEVEL) return false;
		const auto precedes = [](const auto* a, const auto* b) { return comes_before(a->first, b->first); };
		// Nested maps share m_sorted as a stack: below a map with 3 keys, a map with 2 uses places
		// 3 and 4. Each sorts and removes just its own part.
		const size_t begin = m_sorted.size(), end = begin + map.size(); // after the enclosing maps' keys
		for (const auto& entry : map) m_sorted.push_back(&entry);
		if (m_is_sorted) std::sort(m_sorted.begin() + ptrdiff_t(begin), m_sorted.end(), precedes);
		m_text += '{';
		bool is_first = true;
		// Uses an index, because a nested map may grow the vector and invalidate its iterators.
		for (size_t i = begin; i < end; ++i) {
			const auto& [key, value] = *m_sorted[i];
			separate(is_first);
			write_string(key);
			m_text += ':';
			if (!write(value)) return false;
		}
		m_text += '}';
		m_sorted.resize(begin);
		--m_level;
		return true;
	}

	bool write(const std::map<int32_t, Value>& map)
	{
		m_text += '{';
		bool is_first = true;
		for (const auto& [key, value] : map) {
			separate(is_first);
			// JSON names must be strings, so the number is quoted. The map yields its keys in
			// numeric order, 2 before 10.
			m_text += '"' + engine::number_text(key) + "\":";
			if (!write(value)) return false;
		}
		m_text += '}';
		return true;
	}

private:
	void separate(bool& is_first)
	{
		// Sorted and unsorted output differ in the blank after the comma too.
		if (!is_first) m_text += m_is_sorted ? ", " : ",";
		is_first = false;
	}

	template<class T> bool write_number(T number)
	{
		// JSON has no form for NaN or infinity.
		if (!std::isfinite(number)) return false;
		m_text += engine::number_text(number);
		return true;
	}

	bool write_string(std::string_view text)
	{
		m_text += '"';
		while (!text.empty()) {
			size_t plain = 0;
			while (plain < text.size() && is_plain(text[plain])) ++plain;
			m_text += text.substr(0, plain);
			text.remove_prefix(plain);
			// Takes a whole character instead of a byte, since the escape needs its code point.
			if (!text.empty()) write_escape(engine::next_character(text));
		}
		m_text += '"';
		return true;
	}

	// Bytes of non-ASCII characters fail this test whether char is signed or not, so the output is
	// pure ASCII.
	static bool is_plain(char c) { return c >= 32 && c < 127 && c != '"' && c != '\\'; }

	void write_escape(char32_t c)
	{
		static constexpr std::string_view CHARACTERS = "\"\\\b\t\n\f\r", LETTERS = "\"\\btnfr";
		// Both strings list the pairs in the same order: a tab is found at 3, where the letter is
		// t. The range test is needed because U+010A, cut to a char, would pass for a line break.
		const size_t short_form = c < 128 ? CHARACTERS.find(char(c)) : CHARACTERS.npos;
		if (short_form != CHARACTERS.npos) {
			m_text += '\\';
			m_text += LETTERS[short_form];
		} else if (c < 0x10000) {
			write_code_unit(c);
		} else {
			// Reverses read_code: 0x1F600 less 0x10000 is 0xF600, whose upper bits 0x3D give d83d
			// and lower bits 0x200 give de00.
			write_code_unit(0xD800 + ((c - 0x10000) >> 10));
			write_code_unit(0xDC00 + ((c - 0x10000) & 0x3FF));
		}
	}

	void write_code_unit(char32_t unit)
	{
		m_text += "\\u";
		// Writes four hex digits, highest first: 0xE9 becomes 00e9.
		for (int shift = 12; shift >= 0; shift -= 4) m_text += "0123456789abcdef"[unit >> shift & 15];
	}

	bool m_is_sorted;
	std::string m_text;
	// Points into the maps being written, which must not change meanwhile.
	std::vector<const ValueMap::Entry*> m_sorted;
	int m_level = 0;
};

template<class T> static std::optional<std::string> encoded(const T& json)
{
	JSONWriter writer;
	return writer.result(writer.write(json));
}

std::optional<std::string> JSONUtility::encode_json(const Value& json) { return encoded(json); }
std::optional<std::string> JSONUtility::encode_json(const ValueMap& json) { return encoded(json); }
std::optional<std::string> JSONUtility::encode_json(const ValueList& json) { return encoded(json); }
std::optional<std::string> JSONUtility::encode_json(const std::map<int32_t, Value>& json)
{
	return encoded(json);
}

std::optional<std::string> JSONUtility::encode_json_in_order(const ValueMap& json)
{
	JSONWriter writer(/*is_sorted=*/false);
	return writer.result(writer.write(json));
}

} // namespace hadrix

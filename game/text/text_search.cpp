/*
 * Small string functions for searching and cutting text. Apart from the contains_lower() pair,
 * matching is exact in case, so callers must pass lowercase text and terms where case should not
 * matter.
 */
#include "game/text/text_search.h"

#include "engine/system/languages.h"
#include "engine/values/utf8.h"

#include <algorithm>

namespace game::StringHelper {

bool contains_all(std::string_view text, std::span<const std::string> terms)
{
	const auto is_found = [&](const std::string& term) { return text.find(term) != text.npos; };
	// An empty term is found in any text, and an empty list of terms is met by any text that isn't
	// empty itself.
	return !text.empty() && std::ranges::all_of(terms, is_found);
}

bool contains_any(std::string_view text, std::span<const std::string> terms)
{
	// Unlike in contains_all(), empty terms are ignored, since they would match every text.
	return std::ranges::any_of(
	    terms, [&](const std::string& term) { return !term.empty() && text.find(term) != text.npos; });
}

bool contains_any(std::span<const std::string> texts, std::span<const std::string> terms)
{
	return std::ranges::any_of(texts, [&](const std::string& text) { return contains_any(text, terms); });
}

bool contains_lower(std::string_view text, std::string_view term)
{
	return !term.empty() && engine::to_lower(text).find(engine::to_lower(term)) != std::string::npos;
}

bool contains_lower(std::span<const std::string> texts, std::string_view term)
{
	return std::ranges::any_of(texts, [&](const std::string& text) { return contains_lower(text, term); });
}

std::string get_sub_string_prefix(std::string_view text, std::string_view lookup)
{
	// The cut is at the first match: "a:b:c" with ":" gives "a" here and "b:c" as the suffix.
	// Without a match both functions return the whole text.
	return std::string(text.substr(0, text.find(lookup)));
}

std::string get_sub_string_suffix(std::string_view text, std::string_view lookup)
{
	const size_t place = text.find(lookup);
	return std::string(place == text.npos ? text : text.substr(place + lookup.size()));
}

std::string replace(std::string text, std::string_view found, std::string_view replacement)
{
	engine::replace_all(text, found, replacement);
	return text;
}

std::string remove(std::string text, std::span<const std::string> words)
{
	// Words are removed one after another, so a later word can match text that an earlier removal
	// joined.
	for (const std::string& word : words) text = replace(std::move(text), word, {});
	return text;
}

std::string remove_diacritics(std::string_view text) { return engine::remove_accents(text); }

std::string remove_whitespace(std::string text)
{
	std::erase_if(text, [](char character) {
		// Only ASCII whitespace is removed; a no-break space in UTF-8 stays.
		return std::string_view(" \t\n\v\f\r").find(character) != std::string_view::npos;
	});
	return text;
}

} // namespace game::StringHelper

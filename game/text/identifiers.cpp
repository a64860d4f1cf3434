/*
 * Cuts Pascal-case names into words, compares two names by the words they share, and joins
 * snake-case parts into a Pascal-case name. Splitting works around acronyms first and falls back
 * to capitals where none is left past the start. The comparison relies on that split.
 */
#include "game/text/identifiers.h"

#include "engine/system/languages.h"
#include "engine/values/number_text.h"
#include "game/text/list_texts.h"

#include <algorithm>

namespace game::StringHelper {

bool is_acronym(std::string_view source) { return std::ranges::find(ACRONYMS, source) != std::end(ACRONYMS); }

int32_t index_of_acronym(std::string_view source, int32_t& length)
{
	size_t first = source.npos;
	length = 0;
	// Keeps the earliest place found. A miss is npos, which is never below `first`, so the same
	// test skips it; on a tie the acronym listed first wins.
	for (const std::string_view acronym : ACRONYMS) {
		const size_t place = source.find(acronym);
		if (place == 0 || place >= first) continue;
		first = place;
		length = int32_t(acronym.size());
	}
	return first == source.npos ? -1 : int32_t(first);
}

static void split_pascal(std::string_view source, std::vector<std::string>& words)
{
	int32_t length;
	const int32_t place = index_of_acronym(source, length);
	// "PopupIAPShop" has "IAP" at 5: "Popup" is split, "IAP" is added whole and "Shop" is split.
	// Both remaining parts are shorter than the source, so the recursion ends.
	if (place > 0) {
		split_pascal(source.substr(0, size_t(place)), words);
		words.emplace_back(source.substr(size_t(place), size_t(length)));
		split_pascal(source.substr(size_t(place + length)), words);
		return;
	}
	// The blank before a leading capital makes an empty first entry, which split_list() drops.
	std::string spaced;
	for (const char character : source) {
		if (character >= 'A' && character <= 'Z') spaced += ' ';
		spaced += character;
	}
	for (std::string& word : split_list(spaced, " ")) words.push_back(std::move(word));
}

std::vector<std::string> split_pascal(std::string_view source)
{
	std::vector<std::string> words;
	split_pascal(source, words);
	return words;
}

float percent_match_pascal(std::string_view lhs, std::string_view rhs)
{
	if (lhs.empty() || rhs.empty()) return 0;
	const std::vector<std::string> left = split_pascal(lhs), right = split_pascal(rhs);
	const auto count_shared = [](const auto& words, const auto& others) {
		return std::ranges::count_if(
		    words, [&](const std::string& word) { return std::ranges::find(others, word) != others.end(); });
	};
	// Counts from both sides, so the order of the names does not matter: "ShopPopup" and "Shop"
	// share 1 + 1 of 2 + 1 words, about 0.67.
	const auto shared = count_shared(left, right) + count_shared(right, left);
	const size_t total = left.size() + right.size();
	return total ? float(shared) / float(total) : 0;
}

std::string snake_to_pascal(std::string_view source, std::span<const std::string> blacklist)
{
	std::string result;
	for (std::string& part : split_list(source, "_")) {
		// The underscore keeps a number or acronym apart from the word before it.
		if (is_acronym(part) || engine::parse_int(part).value_or(-1) >= 0) part.insert(0, "_");
		const auto is_part = [&](const std::string& unwanted) { return engine::to_lower(unwanted) == part; };
		if (std::ranges::any_of(blacklist, is_part)) continue;
		result += engine::to_upper(engine::cut_text(part, 0, 1)) + engine::cut_text(part, 1);
	}
	return result;
}

} // namespace game::StringHelper

/*
 * Checks player names against a word list that is loaded on first use and then kept for the rest
 * of the run.
 */
#include "game/text/string_banned.h"

#include "engine/content/resources.h"
#include "engine/core/log.h"
#include "engine/system/languages.h"
#include "engine/values/utf8.h"
#include "game/text/list_texts.h"

#include <algorithm>

namespace game::StringBanned {

static std::vector<std::string> read_list()
{
	const std::optional<std::string> text = engine::load_text("data/banned_words.txt");
	if (!text) engine::log_error("The banned words are missing: names are not checked.");
	std::vector<std::string> words = StringHelper::split_list(engine::to_lower(text.value_or("")), "\n");
	// An empty word is found in every string, so one blank line would reject every name.
	std::erase(words, "");
	return words;
}

const std::vector<std::string>& LIST()
{
	static const std::vector<std::string> list = read_list();
	return list;
}

bool is_valid_name(std::string_view name)
{
	// Trimming comes first, so that padding can't make up the three characters.
	name = engine::trimmed(name);
	if (engine::count_characters(name) < 3) return false;
	const std::string lower = engine::to_lower(name);
	return std::ranges::none_of(LIST(),
	                            [&](const std::string& word) { return lower.find(word) != lower.npos; });
}

} // namespace game::StringBanned

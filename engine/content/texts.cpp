#include "engine/content/texts.h"

#include "engine/content/document.h"
#include "engine/content/resources.h"
#include "engine/core/log.h"
#include "engine/system/languages.h"
#include "engine/values/format.h"
#include "engine/values/utf8.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

namespace engine {

using Table = std::map<std::string, std::string, std::less<>>;

// A line break is written "\n".
static std::string with_line_breaks(std::string_view text)
{
	std::string result(text);
	replace_all(result, "\\n", "\n");
	return result;
}

static void read_texts(const Document& document, Table& table)
{
	for (const Node& node : document.root.children) {
		const Node::Attribute* const key = node.find("key");
		const Node::Attribute* const text = node.find("text");
		if (node.name != "text" || !key || !text || node.attributes.size() != 2)
			report_mistake(document.at(node.line), "a text is written <text key=\"KEY\" text=\"...\"/>");
		else if (!table.emplace(key->value, with_line_breaks(text->value)).second)
			report_mistake(document.at(node.line), std::string(key->value) + " has a text already");
	}
}

// "de" for both "shop/texts/de.xml" and "texts/de/shop.xml".
static std::string language_of(const std::string& path)
{
	constexpr std::string_view FOLDER = "/texts/";
	const std::string whole = "/" + path;
	const size_t folder = whole.rfind(FOLDER);
	if (folder == whole.npos) {
		report_mistake({path, 1}, "texts belong in texts/LANGUAGE.xml");
		return "en";
	}
	const size_t start = folder + FOLDER.size();
	return whole.substr(start, whole.find_first_of("/.", start) - start);
}

static const Table& table_of(const std::string& language)
{
	static auto& tables = *new std::map<std::string, Table>;
	const auto [at, is_new] = tables.try_emplace(language);
	if (!is_new) return at->second;
	for (const std::string& path : content_files_of_kind("texts")) {
		if (language_of(path) != language) continue;
		if (const Document* const document = Document::load(path)) read_texts(*document, at->second);
	}
	return at->second;
}

static const std::string* find_in(const std::string& language, std::string_view key)
{
	const Table& table = table_of(language);
	const auto text = table.find(key);
	return text != table.end() ? &text->second : nullptr;
}

const std::string* Texts::find(std::string_view key)
{
	const std::string* const text = find_translated(key);
	return text ? text : find_in("en", key);
}

const std::string* Texts::find_translated(std::string_view key)
{
	const std::string* const text = find_in(s_language, key);
	return text ? text : find_in(s_language.substr(0, s_language.find('-')), key);
}

const std::string& Texts::get(const std::string& key)
{
	if (const std::string* const text = find(key)) return *text;
	static auto& missing = *new std::map<std::string, std::string>;
	const auto [at, is_new] = missing.emplace(key, key);
	if (is_new && !key.empty()) log_error("There is no text for the key " + key + ".");
	return at->second;
}

std::string Texts::format(const std::string& key, const ValueList& values)
{
	ValueList written = values;
	for (Value& value : written)
		if (value.is_number() && value.as_double() != std::trunc(value.as_double()))
			value = player_number(value.as_double(), {.most_decimals = 4, .is_grouped = false});
	return engine::format(get(key), written);
}

void Texts::set_language(const std::string& language)
{
	if (std::exchange(s_language, language) != language) on_language_changed_event()();
}

std::vector<std::string> Texts::languages()
{
	std::set<std::string> all;
	for (const std::string& path : content_files_of_kind("texts")) all.insert(language_of(path));
	return {all.begin(), all.end()};
}

Event<>& Texts::on_language_changed_event()
{
	static auto& event = *new Event<>;
	return event;
}

} // namespace engine

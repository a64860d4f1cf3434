// The translations in content/texts/, checked against the English texts and the fonts.
#include "engine/content/texts.h"
#include "engine/render/fonts.h"
#include "engine/system/languages.h"
#include "engine/values/utf8.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/animal_type.h"
#include "game/text/languages.h"
#include "game/text/number_texts.h"
#include "game/text/string_cache.h"
#include "tests/game/text/text_tables.h"

#include <doctest/doctest.h>
#include <set>
#include <string>
#include <vector>

using engine::Texts;

// Returns the parts of the text from each `open` to the next `close`, in order.
static std::vector<std::string> enclosed(const std::string& text, char open, char close)
{
	std::vector<std::string> parts;
	for (size_t at = text.find(open); at != text.npos; at = text.find(open, at + 1))
		parts.push_back(text.substr(at, text.find(close, at) - at));
	return parts;
}

static std::set<std::string> placeholders_of(const std::string& text)
{
	const std::vector<std::string> placeholders = enclosed(text, '{', '}');
	return {placeholders.begin(), placeholders.end()};
}

// Such as "DISPLAY_NAME_PLURAL_TREAT.one". Each language has the forms that its grammar needs.
static bool is_plural_form(const std::string& key) { return key.find('.') != key.npos; }
static std::string without_plural_form(const std::string& key) { return key.substr(0, key.find('.')); }

TEST_CASE(
    "every translation has the English keys, placeholders and colour codes, and the fonts have its letters")
{
	std::set<std::string> codes;
	for (const game::Language& language : game::LANGUAGES) codes.emplace(language.code);
	CHECK(Texts::languages() == std::vector(codes.begin(), codes.end()));
	const TextTable english = read_text_table("en");
	std::string missing;
	for (const std::string& language : Texts::languages()) {
		CAPTURE(language);
		const TextTable table = read_text_table(language);
		for (const auto& [key, text] : english)
			if (!is_plural_form(key) && !table.contains(key)) missing += "\n" + language + ": " + key;
		for (const auto& [key, text] : table) {
			INFO(key << ": " << text);
			const auto original = english.find(without_plural_form(key));
			CHECK_MESSAGE(original != english.end(), "English has no such key");
			if (original == english.end()) continue;
			CHECK(text.empty() == original->second.empty());
			// A plural form may contain the placeholder of the number.
			CHECK((placeholders_of(text) == placeholders_of(original->second) ||
			       (is_plural_form(key) && placeholders_of(text) == std::set<std::string>{"{0"})));
			CHECK(enclosed(text, '[', ']') == enclosed(original->second, '[', ']'));
			for (std::string_view rest = text; !rest.empty();)
				if (const char32_t letter = engine::next_character(rest);
				    !engine::Fonts::main().has_letter(letter))
					FAIL_CHECK("no font has the code point " << uint32_t(letter));
		}
	}
	CHECK_MESSAGE(missing.empty(),
	              "These translations are missing; ./check --fix adds them as placeholders:" << missing);
}

TEST_CASE("a search finds names that are marked where they may break")
{
	using namespace game;
	Texts::set_language("de");
	StringCache::cache();
	CHECK(StringCache::DISPLAY_NAMES_ANIMAL_TYPE[AnimalType::TigerSaberTooth] == "Säbelzahn\u00ADtiger");
	CHECK(StringCache::DISPLAY_NAMES_ANIMAL_TYPE_LOWER[AnimalType::TigerSaberTooth] == "säbelzahntiger");
}

TEST_CASE("amounts take the plural and the decimal mark of the language, but stored numbers do not")
{
	using namespace game;
	const struct {
		const char* language;
		double gems;
		const char* text;
	} cases[] = {{"de", 1, "1 Juwel"},      {"de", 1400, "1.400 Juwelen"}, {"ru", 1, "1 алмаз"},
	             {"ru", 3, "3 алмаза"},     {"ru", 11, "11 алмазов"},      {"ru", 21, "21 алмаз"},
	             {"fr", 1, "1 gemme"},      {"fr", 30, "30 gemmes"},       {"ja", 1400, "ジェム1,400個"},
	             {"en", 1400, "1,400 gems"}};
	for (const auto& c : cases) {
		engine::set_player_language(c.language);
		Texts::set_language(c.language);
		StringCache::cache();
		CHECK(StringHelper::build_string(CurrencyType::Premium, c.gems, 0) == c.text);
		const bool has_point = Texts::language() == "en" || Texts::language() == "ja";
		CHECK(Texts::format("LABEL_PROFIT_MULTIPLIER", {1.5}) == (has_point ? "x1.5" : "x1,5"));
		CHECK(StringHelper::to_stored_string(1400) == "1,400");
	}
}

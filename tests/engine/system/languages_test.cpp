#include "engine/system/languages.h"
#include "engine/values/date.h"

#include <algorithm>
#include <cstdlib>
#include <doctest/doctest.h>
#include <string>
#include <vector>

using namespace engine;

TEST_CASE("Names are sorted by the rules of the player's language")
{
	const auto sorted = [](const char* language, std::vector<std::string> names) {
		set_player_language(language);
		std::sort(names.begin(), names.end(),
		          [](const auto& a, const auto& b) { return compare_names(a, b) < 0; });
		return names;
	};
	using Names = std::vector<std::string>;
	CHECK(sorted("en", {"Zebra", "apple", "Éclair", "Apple", "b_2", "b1", ""}) ==
	      Names{"", "apple", "Apple", "b_2", "b1", "Éclair", "Zebra"});
	CHECK(sorted("de", {"Zebra", "Ähre", "Bär"}) == Names{"Ähre", "Bär", "Zebra"});
	CHECK(sorted("sv", {"Zebra", "Ähre", "Bär"}) == Names{"Bär", "Zebra", "Ähre"});
	CHECK(compare_names("\u00e9", "e\u0301") != 0); // looks the same but consists of other characters
	CHECK(compare_names("same", "same") == 0);
}

TEST_CASE("Texts are converted in case, stripped of accents, cut by characters and repaired to valid UTF-8")
{
	set_player_language("tr");
	CHECK(to_lower("TITLE Ü") == "title ü");
	CHECK(to_player_lower("TITLE") == "tıtle");
	CHECK(to_upper("title ß") == "TITLE SS");
	CHECK(to_player_upper("title") == "TİTLE");
	CHECK(remove_accents("Crème Brûlée, Ångström, 한국") == "Creme Brulee, Angstrom, 한국");

	CHECK(cut_text("Bär🐻!", 1, 3) == "är🐻");
	CHECK(cut_text("Bär", 2) == "r");
	CHECK(cut_text("Bär", 9) == "");
	CHECK(repair_text("ok ä") == "ok ä");
	CHECK(repair_text("b\xffr\xc3") == "b\uFFFDr\uFFFD");
	CHECK(cut_text("\x80\xff\xc3", 1, 5).size() <= 2);
}

TEST_CASE("Numbers, percentages, dates and times are written in the player's language")
{
	const Date date(2024, 6, 15, 13, 45, 30);
	const struct {
		const char *language, *number, *decimals, *percent, *price, *short_date, *long_date, *short_time,
		    *long_time;
	} cases[] = {
	    {"en-US", "1,234,568", "12.50", "25%", "US$\u00a01.90", "6/15/2024", "Saturday, June 15, 2024",
	     "1:45\u00a0PM", "1:45:30\u00a0PM"},
	    {"de", "1.234.568", "12,50", "25\u00a0%", "1,90\u00a0US$", "15.6.2024", "Samstag, 15. Juni 2024",
	     "13:45", "13:45:30"},
	    {"fr", "1\u00a0234\u00a0568", "12,50", "25\u00a0%", "1,90\u00a0US$", "15/06/2024",
	     "samedi 15 juin 2024", "13:45", "13:45:30"},
	};
	for (const auto& c : cases) {
		CAPTURE(c.language);
		set_player_language(c.language);
		CHECK(player_number(1234567.5) == c.number);
		CHECK(player_number(12.5, {.least_decimals = 2}) == c.decimals);
		CHECK(player_percent(0.25) == c.percent);
		CHECK(player_price(1.9, "USD", "US$") == c.price);
		CHECK(player_date(date, DateLength::Short) == c.short_date);
		CHECK(player_date(date, DateLength::Long) == c.long_date);
		CHECK(player_time(date, DateLength::Short) == c.short_time);
		CHECK(player_time(date, DateLength::Long) == c.long_time);
	}
	set_player_language("en");
	CHECK(player_number(1234.5, {.most_decimals = 2, .is_grouped = false}) == "1234.5");
	CHECK(player_number(7, {.least_digits = 2}) == "07");
	CHECK(player_number(-0.4) == "0");
	CHECK(player_number(1e308).size() == 309 + 102);
	CHECK(player_date(Date(), DateLength::Short) == "1/1/1");
}

TEST_CASE("The device language is read from the environment variable LANG")
{
	for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) unsetenv(variable);
	CHECK(device_language() == "en-US");
	for (const auto& [setting, language] :
	     {std::pair{"pt_BR.UTF-8", "pt-BR"}, {"C.UTF-8", "en-US"}, {"de_AT@euro", "de-AT"}}) {
		setenv("LANG", setting, 1);
		CHECK(device_language() == language);
	}
}

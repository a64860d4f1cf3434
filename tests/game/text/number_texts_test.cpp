// Numbers and count-downs as the player reads them.
#include "engine/content/texts.h"
#include "engine/system/languages.h"
#include "engine/values/date.h"
#include "game/text/number_texts.h"
#include "game/text/timer_texts.h"

#include <doctest/doctest.h>

#include <limits>

using namespace game;
using namespace game::StringHelper;

namespace {

struct InLanguage {
	explicit InLanguage(const char* name) { engine::set_player_language(name); }
	~InLanguage()
	{
		engine::set_player_language(before);
		set_number_format(NumberFormat::Default);
	}
	const std::string before = engine::player_language();
};

} // namespace

TEST_CASE("numbers are rounded, and large ones are shortened with a unit or an exponent")
{
	const InLanguage english("en-US");
	struct Case {
		double value;
		int32_t precision;
		bool trim_zeros;
		const char *text, *scientific;
	};
	const Case cases[] = {
	    {0, 2, true, "0", "0"},
	    {12.5, 2, false, "12.50", "12.50"},
	    {99.85, 2, true, "99.85", "99.85"},
	    {99.95, 2, true, "99", "99"},
	    {999'999.4, 2, true, "999,999", "999,999"},
	    {999'999.95, 2, true, "999999.95", "999999.95"},
	    {-999'999.95, 2, true, "- 999999.95", "- 999999.95"},
	    {1e6, 2, true, "1 mil", "1 mil"},
	    {1'234'567, 3, true, "1,234,567", "1,234,567"},
	    {-2.5e6, 2, true, "-2.5 mil", "-2.5 mil"},
	    {2e15, 2, true, "2 aa", "2.00e15"},
	    {2e14, 3, true, "200 tri", "200 tri"},
	    {1.2345e15, 2, false, "1.23 aa", "1.23e15"},
	    {1e93, 0, true, "1 Aa", "1e93"},
	    {1e171, 0, true, "1 AA", "1e171"},
	    {1.5e308, 1, false, "150.0 ttt", "1.5e308"},
	};
	for (const Case& c : cases) {
		CAPTURE(c.value);
		set_number_format(NumberFormat::Default);
		CHECK(to_string(c.value, c.precision, c.trim_zeros) == c.text);
		set_number_format(NumberFormat::Scientific);
		CHECK(to_string(c.value, c.precision, c.trim_zeros) == c.scientific);
	}
	for (const double odd :
	     {std::numeric_limits<double>::infinity(), std::numeric_limits<double>::quiet_NaN()})
		CHECK_FALSE(to_string(odd, 2, true).empty());

	std::string suffix = "?";
	CHECK(to_string(-2.5e9, 2, suffix) == "2.50");
	CHECK(suffix == "bil");
	CHECK(to_string(12.345, 2, suffix) == "12.35");
	CHECK(suffix.empty());

	CHECK(build_percent(0.25, 1, 0, true) == "+25%");
	CHECK(build_percent_free(0.05f) == "05%\nFREE!");
	CHECK(build_progress(-3, 10) == "0 / 10");
	CHECK(build_progress("$", 1.5e6, 20.0) == "$1.5 mil / $20");
	CHECK(build_vertical("añ") == "a\nñ");
}

TEST_CASE("metrics, save keys and stored dates do not depend on the player's language")
{
	const InLanguage german("de-DE");
	CHECK(to_metric(1234.567) == "1234.57");
	CHECK(to_metric(2.5e15) == "2.5 aa");
	CHECK(to_metric(5) == "005");
	std::map<int32_t, std::string> keys;
	CHECK(get_save_key(keys, 7, "Quest::{0}") == "Quest::007");
	CHECK(to_string(engine::Date(2024, 6, 5, 13, 4, 9, engine::Date::Utc)) == "2024-06-05T13:04:09.0000000Z");
}

TEST_CASE("large numbers and count-downs have units in the player's language, stored ones in English")
{
	const struct {
		const char* language;
		std::string million, thousand_millions, million_millions, timer;
	} cases[] = {{"en", "3.7 mil", "3.7 bil", "3.7 tri", "5h 02min"},
	             {"de", "3,7\u00A0Mio", "3,7\u00A0Mrd", "3,7\u00A0Bio", "5h\u00A002min"},
	             {"es", "3,7\u00A0M", "3,7\u00A0mil\u00A0M", "3,7\u00A0B", "5h\u00A002min"},
	             {"ru", "3,7\u00A0млн", "3,7\u00A0млрд", "3,7\u00A0трлн", "5ч\u00A002мин"},
	             {"ja", "370万", "37億", "3.7兆", "5時間02分"}};
	for (const auto& c : cases) {
		CAPTURE(c.language);
		const InLanguage language(c.language);
		engine::Texts::set_language(c.language);
		CHECK(to_string(3.7e6, 2, true) == c.million);
		CHECK(to_string(3.7e9, 2, true) == c.thousand_millions);
		CHECK(to_string(3.7e12, 2, true) == c.million_millions);
		CHECK(to_string(999'999, 2, true).ends_with("999"));
		CHECK(to_string(2e15, 2, true) == "2 aa");
		CHECK(build_timer(18'120) == c.timer);
		CHECK(to_stored_string(3.7e9) == "3.7 bil");
		CHECK(build_stored_timer(18'120) == "5h 02min");
	}
	engine::Texts::set_language("en");
}

TEST_CASE("count-downs show at most two units")
{
	const std::pair<double, const char*> cases[] = {
	    {-5, "0s"},         {59.9, "59s"},  {60, "1min"},       {61, "1min 01s"},
	    {3725, "1h 02min"}, {86'400, "1d"}, {90'000, "1d 01h"}, {31'535'999, "364d 23h"},
	    {31'536'000, "1y"}, {1e300, "1y"}};
	for (const auto& [seconds, text] : cases) CHECK(build_timer(seconds) == text);

	int32_t cached = -1;
	std::string text;
	CHECK(build_timer(5.9, cached, text));
	CHECK_FALSE(build_timer(5.1, cached, text));
	CHECK(text == "5s");
}

TEST_CASE("rounding leaves no trailing zeros, and a percentage does not lose one percent")
{
	CHECK(game::StringHelper::to_metric(250.001) == "250");
	CHECK(game::StringHelper::to_metric(1.504) == "1.5");
	CHECK(game::StringHelper::build_percent(1.15, 0, 0, /*trim_zeros=*/true) == "115%");
	CHECK(game::StringHelper::build_percent(1.159, 0, 0, /*trim_zeros=*/true) == "115%");
	CHECK(game::StringHelper::build_percent_free(1.05f) == "105%\nFREE!");
}

#include "engine/render/fonts.h"
#include "engine/render/look.h"
#include "engine/render/text_layout.h"

#include <doctest/doctest.h>
#include <string>

using namespace engine;

static TextLayout lay_out(std::string_view text, TextOptions options = {})
{
	static const TextStyle s_style;
	return {text, &s_style, options};
}

// Returns the text with a "|" at each line break, which shows in the heights of the letters.
static std::string lines_of(const std::string& text, const TextLayout& layout)
{
	std::string result;
	for (size_t i = 0; i < layout.letters().size(); i++) {
		const auto& letter = layout.letters()[i];
		const bool is_last = i + 1 == layout.letters().size();
		if (i > 0 && letter.y < layout.letters()[i - 1].y) result += '|';
		const int end = is_last ? int(text.size()) : layout.letters()[i + 1].byte;
		result += text.substr(letter.byte, end - letter.byte);
	}
	return result;
}

TEST_CASE("Lines are broken where the language of the text allows it")
{
	struct Case {
		std::string text, lines;
		float width;
		float anchor = 0.5f;
	};
	const Case cases[] = {
	    {"Feed the tiger a donut", "Feed |the tiger |a donut", 110}, // centred lines are equally long
	    {"Feed the tiger a donut", "Feed the |tiger a |donut", 110, 0},
	    {"Feed the hungry tiger a pie", "Feed the hungry |tiger a pie", 285, 0}, // no short word ends it
	    {"Look, the tiger! He would love a pie", "Look, the tiger! |He would love |a pie", 200, 0},
	    {"More? [2f8a14]Feed it[-]!", "More? [2f8a14]|Feed it[-]!", 135, 0},       // a phrase stays whole
	    {"[2f8a14]Feed the tiger[-] a pie", "Feed the tiger[-] |a pie", 200, 0},   // also for equal lines
	    {"Do [2f8a14]feed the tiger[-]", "Do [2f8a14]feed |the tiger[-]", 110, 0}, // unless it is too long
	    {"More? [2f8a14]Feed [f2504b]it[-][-]!", "More? [2f8a14]|Feed [f2504b]it[-][-]!", 135, 0},
	    {"More?[2f8a14] Feed it[-]!", "More?[2f8a14] |Feed it[-]!", 135, 0},
	    {"喂[2f8a14]老虎一个甜甜圈[-]。", "喂[2f8a14]|老虎一个甜甜圈[-]。", 200, 0},
	    {"Накорми тигра", "Накорми |тигра", 130},
	    {"喂老虎一个甜甜圈。好", "喂老虎一个|甜甜圈。好", 125}, // no line begins with a full stop
	    {"喂老虎一个。", "喂老虎|一个。", 125},
	    {"マップで待ってるよ。", "マップで|待ってるよ。", 200}, // words stay whole
	    {"このどうぶつたち", "この|どうぶつたち", 160},
	    {"ゲージを満タンにする", "ゲージを|満タンにする", 190},
	    {"フェス開催中！", "フェス|開催中！", 150},
	    {"「ショップ」をタップ", "「ショップ」を|タップ", 190},
	    {"동전을 벌어요", "동전을 |벌어요", 100},
	    {"Donaudampfschiff", "Donauda|mpfschiff", 125}, // a word that is too long breaks anywhere
	    {"one\ntwo", "one\n|two", 0},
	};
	for (const Case& c : cases) {
		const TextLayout layout =
		    lay_out(c.text, {.width = c.width, .anchor = {c.anchor, 0.5f}, .can_shrink = false});
		CHECK(lines_of(c.text, layout) == c.lines);
	}
	// While a player writes, no word goes back to another line.
	const std::string written = "Feed the hungry tiger a pie";
	const TextLayout layout = lay_out(written, {.width = 285, .anchor = {0, 0.5f}, .has_codes = false});
	CHECK(lines_of(written, layout) == "Feed the hungry tiger a |pie");
	// A whole phrase is not worth smaller letters.
	const std::string full = "More? [2f8a14]Feed it[-] a big pie!";
	const TextLayout full_card = lay_out(full, {.width = 150, .max_lines = 2});
	CHECK(lines_of(full, full_card) == "More? [2f8a14]Feed |it[-] a big pie!");
	CHECK(full_card.letter_size() == 24);
}

TEST_CASE("A long word breaks at its soft hyphens, which show only there")
{
	const struct {
		std::string text, lines;
		float width;
		int num_letters;
	} cases[] = {
	    {"Donau\u00ADdampf\u00ADschiff", "Donau\u00ADdampf\u00ADschiff", 300, 16},
	    {"Donau\u00ADdampf\u00ADschiff", "Donau\u00AD|dampf\u00ADschiff", 160, 17},
	    {"Donau\u00ADdampf\u00ADschiff", "Donau\u00AD|dampf\u00AD|schiff", 90, 18},
	    {"Die Donau\u00ADdampfer", "Die |Donau\u00ADdampfer", 180, 16}, // a word that fits stays whole
	    {"サーベル\u200Bタイガー", "サーベル\u200B|タイガー", 130, 8},  // a zero width space never shows
	};
	for (const auto& c : cases) {
		const TextLayout layout = lay_out(c.text, {.width = c.width});
		CHECK(lines_of(c.text, layout) == c.lines);
		CHECK(layout.letter_count() == c.num_letters);
		CHECK(layout.letter_size() == 24);
		CHECK(layout.size().x <= c.width);
	}
}

TEST_CASE("Colour codes change the colour of the following letters and take no space")
{
	const TextLayout plain = lay_out("a tiger [sic] [12]");
	const TextLayout coded = lay_out("a [F2504B]ti[00ff00]g[-]er[-] [sic] [12]");
	CHECK(coded.size() == plain.size());
	CHECK(coded.letter_count() == plain.letter_count());
	CHECK(coded.letters()[2].color == 0xF2504B);
	CHECK(coded.letters()[4].color == 0x00FF00);
	CHECK(coded.letters()[5].color == 0xF2504B);
	CHECK(coded.letters()[7].color == TextLayout::NO_COLOR);
	CHECK(lay_out("[F2504B]a", {.has_codes = false}).letter_count() == 9);
}

TEST_CASE("A text shrinks to fit its box, and is cut if it still does not fit")
{
	const char* text = "Feed the tiger a donut and watch it earn";
	const TextLayout fits = lay_out(text, {.width = 200, .height = 60});
	CHECK(fits.size().x <= 200);
	CHECK(fits.letter_size() < 24);
	CHECK_FALSE(fits.is_cut());

	const TextLayout cut = lay_out(text, {.width = 100, .max_lines = 1});
	CHECK(cut.is_cut());
	CHECK(cut.line_count() == 1);
	CHECK(cut.size().x <= 100);
	CHECK(cut.letter_count() < 30);
	CHECK(lay_out(text, {.width = 1, .height = 1}).line_count() == 1);
}

TEST_CASE("An emoji of several characters counts as one letter, and invalid UTF-8 is laid out safely")
{
	CHECK(lay_out("🐻‍❄️🇩🇪👍🏽1️⃣").letter_count() == 4);
	CHECK(lay_out("a\xF0\x9F").letter_count() >= 2);
	CHECK(lay_out("").letter_count() == 0);
	CHECK(lay_out("AV").size().x < lay_out("A").size().x + lay_out("V").size().x); // kerning
	CHECK(lay_out("44").size().x < 2 * lay_out("4").size().x - 1); // The font sets the 4 too widely.
}

TEST_CASE("Rare Korean syllables are drawn, which appear while a common word is being typed")
{
	Fonts& fonts = Fonts::main();
	for (std::string_view syllable : {"샂", "콖"})
		CHECK(fonts.letter(fonts.next_glyph(syllable), 40).width > 10);
}

TEST_CASE("The caret is placed before each letter and after the last one")
{
	const TextLayout layout = lay_out("ab");
	CHECK(layout.caret(0).x == -layout.size().x / 2);
	CHECK(layout.caret(1).x == layout.letters()[1].x);
	CHECK(layout.caret(2).x == doctest::Approx(layout.size().x / 2));
}

#include "engine/audio/sound_reader.h"
#include "engine/audio/sound_recipe.h"
#include "engine/content/mistakes.h"
#include "engine/core/content_folder.h"

#include <algorithm>
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <unistd.h>

using namespace engine;

static std::vector<std::shared_ptr<const SoundRecipe>> read(const std::string& file, std::string_view text)
{
	const auto folder = std::filesystem::temp_directory_path() / ("sounds" + std::to_string(getpid()));
	std::filesystem::create_directory(folder);
	std::ofstream(folder / file) << text;
	const std::string before = content_folder();
	set_content_folder(folder);
	auto sounds = read_sounds({file});
	set_content_folder(before);
	std::filesystem::remove_all(folder);
	return sounds;
}

TEST_CASE("sounds files: notes, chords, rests and bars are parsed")
{
	const auto sounds = read("tune.xml", R"(<sounds>
		<sound name="tune" step="0.5" bar="4" loop="3" begin="1 2"><notes by="bell" at="0 2" transpose="12" play="C4 E4+G4:2 - | 880"/></sound>
		<sound name="higher" like="tune" transpose="1" speed="2"/>
		<part name="bell"><sine pitch="0:A4 0.5:880"/></part>
	</sounds>)");
	REQUIRE(sounds.size() == 2);
	CHECK(sounds[0]->length() == 6);
	CHECK(sounds[0]->beginnings == std::vector<float>{2, 4});
	const std::vector<SoundNote>& notes = sounds[0]->notes.at(0).notes;
	REQUIRE(notes.size() == 8);
	CHECK(notes[2].pitch == 79);
	CHECK(notes[2].start == 0.5f);
	CHECK(notes[2].length == 1);
	CHECK(notes[3].pitch == 93);
	CHECK(notes[4].start == 4);
	CHECK(sounds[1]->notes.at(0).notes[4].pitch == 73);
	CHECK(sounds[1]->notes.at(0).notes[4].start == 2);
	CHECK(sounds[0]->notes[0].instrument->layers[0].pitch.at(0.25f) == doctest::Approx(75));
}

TEST_CASE("mistakes in a sounds file are reported with their line, and the rest is loaded")
{
	const auto sounds = read("s.xml", R"(<sounds>
<sound name="a"><sine pich="C4"/></sound>
<sound name="b"><sine pitch="H4" decay="-1"/></sound>
<sound name="a"><sine/></sound>
<sound name="c" like="d"/>
<sound name="d" like="c"><sinus/></sound>
<sound name="e" bar="3"><notes by="a" play="C4 | C4 X"/><notes by="nobody" play="C4"/></sound>
<sound name="f" loop="1000" step="10"><sine/></sound>
<thing/>
</sounds>)");
	CHECK(sounds.size() == 6);
	const char* const expected[] = {"4: there is another a",
	                                "9: <thing>",
	                                "2: unknown attribute pich",
	                                "3: pitch=\"H4\"",
	                                "3: decay=\"-1\"",
	                                "6: c would contain itself",
	                                "6: unknown element <sinus>",
	                                "6: d is silent",
	                                "5: c is silent",
	                                "7: bar 1",
	                                "7: \"X\" is no note",
	                                "7: there is no nobody",
	                                "8: f is longer"};
	CHECK(content_mistakes().size() == std::size(expected));
	for (const std::string mistake : expected) {
		const auto is_expected = [&](const std::string& reported) {
			return reported.starts_with("s.xml:" + mistake);
		};
		CHECK_MESSAGE(std::ranges::any_of(content_mistakes(), is_expected), mistake);
	}
	forget_content_mistakes();
}

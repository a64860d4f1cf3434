/*
 * Checks the engine's Value and its lists and maps, then the helpers that write and parse numbers,
 * trim text and fill in placeholders. The expected texts are exact, so any change in rounding,
 * exponents or separators shows up here. The cases share no state and can run in any order.
 */
#include "engine/values/value.h"

#include "engine/values/format.h"
#include "engine/values/number_text.h"
#include "engine/values/utf8.h"

#include <doctest/doctest.h>
#include <limits>

using namespace engine;

// Two enums are needed so that a value of one can be asked for as the other.
ENUM(Softness, Invalid = -1, Hard, Soft)
ENUM(Taste, Sweet)

TEST_CASE("A value can only be read as its own type")
{
	CHECK(Value(1).get_if<int>());
	// Reading never converts between number types, not even from int to the wider int64_t.
	CHECK_FALSE(Value(1).get_if<int64_t>());
	CHECK_FALSE(Value(1.f).get_if<double>());
	CHECK(Value(uint8_t(200)).get_or<uint8_t>(0) == 200);
	// A char is stored as char32_t; the fallback differs from the stored letter, so a failed read
	// would show.
	CHECK(Value('x').get_or(U'y') == U'x');
	CHECK(Value(1) != Value(1.0));
	CHECK(Value(Softness::Soft).get_if_enum<Softness>() == Softness::Soft);
	CHECK_FALSE(Value(Softness::Soft).get_if_enum<Taste>());
	// An empty callback or a null record becomes nothing, not a value of its type that holds null.
	CHECK(Value(Callback{}).is_nothing());
	CHECK(Value(std::shared_ptr<Record>{}).is_nothing());

	const ValueList list{
	    true, 0.25, Softness::Soft, uint64_t(-1), "a", nullptr, ValueMap{{"k", Vec3{1, 2, 3}}}};
	// Nothing is written as empty text, which leaves the gap between the two commas. The uint64_t
	// must not pass through a signed type, or it would read -1.
	CHECK(Value(list).text() == "[True, 0.25, Soft, 18446744073709551615, a, , {k: (1, 2, 3)}]");
}

TEST_CASE("A value can be assigned one of its own elements")
{
	Value value = ValueMap{{"in", ValueList{ValueMap{{"deep", std::string(100, 'x')}}}}};
	const Value copy = value;
	// The right side lives inside the map that this assignment replaces, so the element has to be
	// secured before the old contents are released. The next two lines do the same with a list and
	// a nested map.
	value = (*value.get_if<ValueMap>())["in"];
	value = value.get_if<ValueList>()->front();
	value = value["deep"];
	CHECK(value.text() == std::string(100, 'x'));
	CHECK(copy["in"].get_if<ValueList>()->size() == 1);
	// Looking up a missing key in a const value gives nothing, which can be indexed again.
	CHECK(copy["missing"]["deeper"].is_nothing());
}

TEST_CASE("Value maps of any size keep the order of their entries and find them by key")
{
	for (const int size : {3, 17, 1000}) {
		ValueMap map;
		// This creates the entry before the loop, so the first set overwrites it and the size
		// still ends up as the loop's count.
		const Value& first = map["0"];
		for (int i = 0; i < size; ++i) map.set(std::to_string(i), i);
		// A growing map must not move its values, or map["new"] = map["old"] would read freed memory.
		CHECK(&first == map.find("0"));
		CHECK(map.erase("1"));
		CHECK_FALSE(map.erase("1"));
		map["0"] = "changed";
		// An erased key comes back at the end of the order, while "0" above keeps its first place
		// although its value changes type.
		map["1"] = 1;
		const ValueMap copy = map;
		CHECK(copy == map);
		CHECK(copy.size() == size_t(size));
		CHECK(copy.begin()->second.text() == "changed");
		CHECK((copy.end() - 1)->first == "1");
		// Starts at 1 because "0" now holds text, for which get_or would return -1.
		for (int i = 1; i < size; ++i) CHECK(copy.find(std::to_string(i))->get_or(-1) == i);
		CHECK_FALSE(copy.contains(std::to_string(size)));
	}
}

TEST_CASE("Numbers are written and parsed independently of the player's language")
{
	// Doubles are rounded to 15 significant digits, so 0.1 + 0.2 gives 0.3 and 999999999999999.9
	// rounds up to 1E+15. Exponents are used from 1E+15 upwards and below 0.0001, and a negative
	// zero loses its sign.
	const std::pair<double, const char*> doubles[] = {{0.25, "0.25"},
	                                                  {-0.0, "0"},
	                                                  {1e-5, "1E-05"},
	                                                  {1e-4, "0.0001"},
	                                                  {1e14, "100000000000000"},
	                                                  {1e15, "1E+15"},
	                                                  {-1.5e-7, "-1.5E-07"},
	                                                  {0.1 + 0.2, "0.3"},
	                                                  {1.25e300, "1.25E+300"},
	                                                  {999999999999999.9, "1E+15"},
	                                                  {3.14159265359, "3.14159265359"},
	                                                  {123456789.125, "123456789.125"}};
	for (const auto& [value, text] : doubles) CHECK(number_text(value) == text);
	// Floats get seven digits, and their exponent form starts at 1E+07 already.
	CHECK(number_text(std::numeric_limits<float>::max()) == "3.402823E+38");
	CHECK(number_text(0.1f) == "0.1");
	CHECK(number_text(1e7f) == "1E+07");

	// Commas are dropped before the exponent is applied: -2048.5 times 10 is -20485.
	CHECK(parse_double(" -2,048.5e1 ") == -20485);
	CHECK(parse_double("+.5") == 0.5);
	// A number too small for a double becomes 0, whereas one too large, 1e400 below, is refused.
	CHECK(parse_double("1e-400") == 0);
	for (const char* text :
	     {"", "1.2.3", "1,", ",1", "1e", "0x10", "inf", "nan", "+-1", "1e400", "1.5,0", "1 2"})
		CHECK_MESSAGE(!parse_double(text), text);
	CHECK(parse_int(" -12 ") == -12);
	// Whole numbers take no commas and no fraction, and 2147483648 is one above the largest int.
	for (const char* text : {"", "12.0", "1,000", "2147483648", "+-1", "- 1"})
		CHECK_MESSAGE(!parse_int(text), text);
}

TEST_CASE("White space of any kind is trimmed, and in front also characters that are never drawn")
{
	// The no-break space and the ideographic space go at both ends. The zero-width space goes in
	// front, but the zero-width joiner at the end stays, as it can belong to the character before
	// it.
	const std::pair<const char*, const char*> cases[] = {{"", ""},
	                                                     {" \t ", ""},
	                                                     {"  two words ", "two words"},
	                                                     {" \n\u00A0two words\u3000 ", "two words"},
	                                                     {" \u200B \u00E9\u200D ", "\u00E9\u200D"}};
	for (const auto& [text, expected] : cases) CHECK(trimmed(text) == expected);
}

TEST_CASE("Placeholders are replaced by formatted arguments")
{
	// Doubled braces stand for single ones, so the three in a row are a literal brace and the
	// start of a placeholder.
	CHECK(format("{1} of {0}: {{{0:00}}}", 7, "x") == "x of 7: {07}");
	// Placeholders that cannot be filled stay as written: an index without an argument, a name, an
	// unknown format, an open brace.
	CHECK(format("{2} {x} {0:q} {", 7) == "{2} {x} {0:q} {");
	CHECK(format("{0:D1}d {1:D2}h", 3, 4) == "3d 04h");
	// 1.005 is slightly less than that in binary and still has to give 1.01, so rounding must
	// start from the decimal digits. Rounding can also add a digit group, as 999.996 does, and
	// -0.4 must not end up as "-0". X8 writes -1 as its 32-bit pattern.
	const std::tuple<double, const char*, const char*> numbers[] = {{1234567.5, "N0", "1,234,568"},
	                                                                {999.996, "N2", "1,000.00"},
	                                                                {0.5, "0.##", "0.5"},
	                                                                {12, "0.##", "12"},
	                                                                {1.005, "0.00", "1.01"},
	                                                                {-0.4, "0", "0"},
	                                                                {0.04, "0.0", "0.0"},
	                                                                {0.96, "0.0", "1.0"},
	                                                                {1234.5, "#,0.0", "1,234.5"},
	                                                                {7, "000", "007"},
	                                                                {0.256, "P0", "26%"},
	                                                                {26, "X8", "0000001A"},
	                                                                {-1, "X8", "FFFFFFFF"},
	                                                                {-7, "D3", "-007"},
	                                                                {0.5, "#.0", ".5"},
	                                                                {1e20, "F0", "100000000000000000000"}};
	for (const auto& [value, pattern, text] : numbers) CHECK(format_number(value, pattern) == text);
}

#include "engine/core/random.h"
#include "framework/runtime/text/json_formatter.h"
#include "framework/runtime/text/mini_json_extensions.h"

#include <cmath>
#include <doctest/doctest.h>
#include <limits>

using namespace engine;
using namespace hadrix;

ENUM(Flavour, Plain)

TEST_CASE("JSON is written with sorted keys and escaped texts, and values without a JSON form are refused")
{
	const ValueList nested{"Nested Array",
	                       nullptr,
	                       false,
	                       1234567890,
	                       3.14159265359,
	                       std::numeric_limits<uint64_t>::max(),
	                       std::numeric_limits<int64_t>::min(),
	                       std::numeric_limits<float>::max(),
	                       std::numeric_limits<float>::lowest()};
	const ValueMap map{{"Nested 4", 1234567890},      {"Nested 2", nullptr},       {"Nested 6", nested},
	                   {"Nested 1", "Nested Object"}, {"Nested 5", 3.14159265359}, {"Nested 3", true}};
	CHECK(MiniJsonExtensions::to_json(map) ==
	      R"({"Nested 1":"Nested Object", "Nested 2":null, "Nested 3":true, "Nested 4":1234567890, )"
	      R"("Nested 5":3.14159265359, "Nested 6":["Nested Array", null, false, 1234567890, 3.14159265359, )"
	      R"(18446744073709551615, -9223372036854775808, 3.402823E+38, -3.402823E+38]})");

	const std::pair<Value, const char*> values[] = {
	    {"a/b \"\\\x0b\x7f\n", R"("a/b \"\\\u000b\u007f\n")"},
	    {"é😀\xff", R"("\u00e9\ud83d\ude00\ufffd")"},
	    {U'é', R"("\u00e9")"},
	    {ValueList{}, "[]"},
	    {ValueMap{{"b", 1}, {"B", 2}, {"a_", 3}, {"a1", 4}, {"2", 5}, {"10", 6}, {"é", 7}},
	     R"({"10":6, "2":5, "a_":3, "a1":4, "b":1, "B":2, "\u00e9":7})"}};
	for (const auto& [value, text] : values) CHECK(JSONUtility::encode_json(value) == text);
	CHECK(JSONUtility::encode_json(std::map<int32_t, Value>{{10, 1}, {2, 1}, {1, 1}}) ==
	      R"({"1":1, "2":1, "10":1})");

	for (const Value& value :
	     {Value(Flavour::Plain), Value(Date()), Value(std::numeric_limits<double>::infinity())})
		CHECK_FALSE(JSONUtility::encode_json(ValueMap{{"in", ValueList{value}}}));
}

TEST_CASE("JSON with wrong separators is accepted, and other malformed JSON is refused")
{
	const std::pair<const char*, const char*> texts[] = {
	    {"[1,,2,]", "[1, 2]"},
	    {"[1 2]", "[1, 2]"},
	    {"{\"a\":1 \"b\":-.5}, rest", R"({"a":1, "b":-0.5})"},
	    {" truex", "true"},
	    {"[01,1.,1e3,1e-400]", "[1, 1, 1000, 0]"},
	    {R"({"a":1,"b":2,"a":3})", R"({"a":3, "b":2})"},
	    {R"("\ud83d\ude00\ud83d\u0041\x\/")", R"("\ud83d\ude00\ufffdA/")"},
	    {"null", "null"},
	    {"{1a\":[]}", R"({"a":[]})"}};
	for (const auto& [text, expected] : texts) {
		CHECK_MESSAGE(JSONUtility::encode_json(JSONUtility::decode_json(text)) == expected, text);
		CHECK(JSONUtility::LastDecodeSuccessful());
	}
	for (const char* text :
	     {"", "TRUE", "[", "[1", "{\"a\"}", "{\"a\":}", "{a\":1}", "[\"a\":1]", "\"a", "\"\\", "\"\\u12",
	      "\"\\u12x4\"", "-", "1.2.3", "[1e]", "1e999", "+1", ".5", "{\"a\":1"}) {
		CHECK_MESSAGE(JSONUtility::decode_json(text).is_nothing(), text);
		CHECK_FALSE(JSONUtility::LastDecodeSuccessful());
	}
	CHECK_FALSE(MiniJsonExtensions::dictionary_from_json("[1]"));
	CHECK(MiniJsonExtensions::list_from_json("[1]")->size() == 1);

	JSONUtility::decode_json("[\"éééééé\", 8901234567, x234567890123456789]");
	CHECK(JSONUtility::LastErrorIndex() == 23);
	CHECK(JSONUtility::get_last_error_snippet() == "567, x234567890123456");
}

TEST_CASE("JSON that is nested too deeply is refused")
{
	const auto nested = [](size_t levels) { return std::string(levels, '[') + std::string(levels, ']'); };
	CHECK_FALSE(JSONUtility::decode_json(nested(512)).is_nothing());
	CHECK(JSONUtility::decode_json(nested(513)).is_nothing());
	CHECK(JSONUtility::decode_json(nested(100'000)).is_nothing());
	Value value;
	for (int i = 0; i < 513; ++i) value = ValueList{std::move(value)};
	CHECK_FALSE(JSONUtility::encode_json(value));
}

static Value random_tree(Random& random, int depth)
{
	const auto text = [&] {
		std::string letters;
		for (int i = random.range(0, 20); i > 0; --i) letters += "aZ09_ \"\\\n/{}[]:,"[random.range(0, 16)];
		return letters;
	};
	switch (random.range(0, depth > 0 ? 6 : 4)) {
	case 0: return nullptr;
	case 1: return random.range(0, 2) == 1;
	case 2: return std::round(random.next_double() * 1e9) / std::pow(10, random.range(0, 20));
	case 3: return text();
	case 4: {
		ValueList list;
		for (int i = random.range(0, 6); i > 0; --i) list.push_back(random_tree(random, depth - 1));
		return list;
	}
	default:
		ValueMap map;
		for (int i = random.range(0, 30); i > 0; --i) map.set(text(), random_tree(random, depth - 1));
		return map;
	}
}

TEST_CASE("Random values are unchanged after writing and reading JSON, and cut-off JSON is read safely")
{
	Random random(1);
	for (int i = 0; i < 300; ++i) {
		const Value tree = random_tree(random, 4);
		const std::string json = *JSONUtility::encode_json(tree);
		const Value back = JSONUtility::decode_json(json);
		REQUIRE(back == tree);
		REQUIRE(JSONUtility::decode_json(JSONFormatter::format(json, "    ")) == tree);
		const size_t cut = size_t(random.range(0, int(json.size())));
		JSONUtility::decode_json(std::string_view(json).substr(0, cut)); // must only return
	}
}

TEST_CASE("JSON is formatted with line breaks and indentation")
{
	CHECK(JSONFormatter::format(R"({"a":1, "b":[1, "\"{,:\\"]})", "  ") ==
	      "{\n  \"a\": 1,\n  \"b\": [\n    1,\n    \"\\\"{,:\\\\\"\n  ]\n}");
	CHECK(JSONFormatter::format("{}", "    ") == "{\n    \n}");
	CHECK(JSONFormatter::format("}]1", "  ") == "\n}\n]1");
}

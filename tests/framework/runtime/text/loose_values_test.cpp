#include "engine/core/developer_build.h"
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "framework/runtime/collections/dictionary_extensions.h"
#include "framework/runtime/text/mini_json_extensions.h"

#include <doctest/doctest.h>

using namespace engine;
using D = hadrix::DictionaryExtensions;
using P = hadrix::ObjectParser;

ENUM(Speed, Slow = 0, Fast = 1, Light = 10)

TEST_CASE("Values are converted to numbers, booleans, texts, dates and enumeration members")
{
	const std::pair<Value, int> ints[] = {
	    {2.5, 2},      {3.5, 4},         {"12", 12},      {"12.0", -1},
	    {3e9, -1},     {true, 1},        {'a', 97},       {int64_t(1) << 40, -1},
	    {nullptr, -1}, {ValueMap{}, -1}, {uint8_t(7), 7}, {Speed::Fast, -1}};
	for (const auto& [value, expected] : ints)
		CHECK_MESSAGE(P::int_or_default(value, -1) == expected, value.text());
	const std::pair<Value, double> doubles[] = {{"2,048.5", 2048.5}, {"0.25", 0.25}, {true, 1},
	                                            {'1', -1},           {"x", -1},      {0.5f, 0.5}};
	for (const auto& [value, expected] : doubles) CHECK(P::double_or_default(value, -1) == expected);

	bool truth = false;
	CHECK(P::try_convert_to_bool(" True ", truth));
	CHECK(truth);
	CHECK_FALSE(P::is_bool(" true "));
	CHECK_FALSE(P::is_bool(int8_t(1)));
	CHECK_FALSE(P::try_convert_to_bool("yes", truth));
	CHECK_FALSE(truth);
	CHECK(P::string_or_default(true) == "True");
	CHECK(P::string_or_default(nullptr, "none") == "none");
	CHECK(P::date_time_or_default("2024-11-05", {}, "yyyy-MM-dd") == Date(2024, 11, 5));
	CHECK(P::date_time_or_default("2024-11-05", {}, "MM/dd/yyyy").is_none());
	CHECK(P::date_time_or_default(12).is_none());

	const std::pair<Value, Speed> speeds[] = {
	    {10.0, Speed::Light}, {2.0, Speed::Slow},           {"Fast", Speed::Fast}, {"fast", Speed::Slow},
	    {" 1 ", Speed::Fast}, {Speed::Light, Speed::Light}, {nullptr, Speed::Slow}};
	for (const auto& [value, expected] : speeds) CHECK(P::enum_or_default(value, Speed::Slow) == expected);
}

TEST_CASE("The values of a server's reply are read by key, with a default for missing ones")
{
	const auto reply = hadrix::MiniJsonExtensions::dictionary_from_json(
	    R"({"level":"7", "rate":0.5, "none":null, "inner":{"a":1}, "speed":"quick"})");
	CHECK(D::int_or_default(reply, "level") == 7);
	CHECK(D::int_or_default(reply, "inner", 7) == 7);
	CHECK(D::int_or_default(reply, "missing", 7) == 7);
	CHECK(D::int_or_default(std::optional<ValueMap>{}, "level", 5) == 5);
	CHECK(D::int_or_default(D::type_or_default<ValueMap>(reply, "inner"), "a") == 1);
	std::string text = "before";
	CHECK_FALSE(D::try_get_string(reply, "none", text));
	CHECK(text.empty());
	const D::Lookup<Speed> lookup{{"quick", Speed::Fast}};
	CHECK(D::enum_or_default(reply, "speed", lookup, Speed::Slow) == Speed::Fast);
	CHECK(D::enum_or_default(reply, "level", lookup, Speed::Light) == Speed::Light);
	const ValueList keys{"level", "none"}, more{"level", "x"};
	CHECK(D::contains_all_keys(reply, keys));
	CHECK_FALSE(D::contains_all_keys(reply, more));
	CHECK(D::contains_all_keys(ValueMap{}, {}));
}

static std::vector<std::string> s_messages;
static void keep_message(const std::string& text, const std::string&, LogKind) { s_messages.push_back(text); }

TEST_CASE("Failed conversions are logged, but only on developer builds")
{
	on_log_event().add<&keep_message>();
	P::int_or_default("x");
	set_developer_build(true);
	D::int_or_default(ValueMap{}, "key");
	P::int_or_default("x", 0, false);
	P::int_or_default(3.5);
	P::int_or_default(nullptr);
	P::enum_or_default("Quick", Speed::Slow);
	P::type_or_default<ValueMap>(1);
	CHECK(s_messages ==
	      std::vector<std::string>{
	          "DictionaryExtensions: value_or_default_int: Key not found in dictionary: key",
	          "ObjectExtensions: int_or_default: value does not match expected int formats: 3.5",
	          "ObjectExtensions: int_or_default: Invalid obj provided",
	          "DictionaryExtensions: enum_or_default: value does not match expected formats for enum type: "
	          "Speed value: Quick",
	          "ObjectExtensions: enum_or_default: Could not parse string: Quick to enum type: Speed",
	          "ObjectExtensions: type_or_default: Could not convert obj 1 to type: ValueMap"});
}

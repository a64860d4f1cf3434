#include "engine/system/files.h"
#include "engine/values/math.h"
#include "framework/runtime/collections/enum_extensions.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/text/csv_writer.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/runtime/text/string_extensions.h"
#include "framework/runtime/text/tag_expander.h"
#include "framework/runtime/text/xml_extensions.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace hadrix;
using S = StringExtensions;
using Lines = std::vector<std::string>;

ENUM(Weather, None = -1, HelloWorld, hello_world, XP_Bonus, ABCDef, Level2Boost)

TEST_CASE("Text helpers count characters, not bytes")
{
	CHECK(S::replace("Zoë1", 2, 1, "é!") == "Zoé!1");
	CHECK(S::truncate("ëëë", 2) == "ëë");
	CHECK(S::truncate("abc", 5) == "abc");
	CHECK(S::change_case("zoë", 2, true) == "zoË");
	CHECK(S::change_case("x", 0, true) == "X");
	CHECK(S::change_case("x", 1, true) == "x");
	CHECK(S::get_nth_index("bänana", 'a', 2) == 5);
	CHECK(S::get_nth_index("bAnana", 'a', 2, true) == 3);
	CHECK(S::get_nth_index("banana", 'a', 4) == -1);
	CHECK(S::contains("so GOOD", "good", StringComparison::InvariantCultureIgnoreCase));
	CHECK_FALSE(S::contains("so GOOD", "good", StringComparison::Ordinal));
}

TEST_CASE("Texts are split into lines, marked up with colours, and checked as email addresses")
{
	CHECK(S::split_lines("a\r\n\n \rb\n") == Lines{"a", "", " ", "b"});
	CHECK(S::split_lines("a\r\n\n \rb\n", true) == Lines{"a", "b"});
	CHECK(S::add_color_toolkit_markup("{1}", {1, 0.5f, 0, 0}) == "[FF8000]{1}");
	CHECK(S::add_color_html_markup("x", {0, 0, 0}) == "<color=#000000>x</color>");
	CHECK(S::escape_percent_signs_for_ios("5%") == "5%%");
	for (const auto& [address, is_valid] : std::vector<std::pair<std::string, bool>>{
	         {"a@b.c", true}, {"a@b", false}, {"a b@c.d", false}, {"", false}, {"Name@Example.com", false}})
		CHECK_MESSAGE(S::is_email_address_format_valid(address) == is_valid, address);
}

TEST_CASE("Tags are replaced once, and tags in the replacements are kept")
{
	TagExpander tags;
	tags.set_replacement("name", "${later} $");
	tags.set_replacement("later", "L");
	tags.set_replacement("gone", "");
	CHECK(tags.expand("${name}${name}, ${}${unknown}${gone}${") == "${later} $${later} $, ${}${unknown}${");
	CHECK(tags.expand("${name}${later}") == "L $L");
}

TEST_CASE("Enumeration members have a successor and a readable name")
{
	CHECK(EnumExtensions::get_next(Weather::HelloWorld) == Weather::hello_world);
	CHECK(EnumExtensions::get_next(Weather::Level2Boost) == Weather::None);
	CHECK(EnumExtensions::get_next(Weather::None) == Weather::HelloWorld);
	CHECK(EnumExtensions::get_next(Weather::None, false) == Weather::None);
	CHECK(EnumExtensions::get_next(Weather(77)) == Weather::HelloWorld);
	for (const auto& [member, name] :
	     std::vector<std::pair<Weather, std::string>>{{Weather::HelloWorld, "Hello World"},
	                                                  {Weather::hello_world, "Hello World"},
	                                                  {Weather::XP_Bonus, "XP Bonus"},
	                                                  {Weather::ABCDef, "ABCDef"},
	                                                  {Weather::Level2Boost, "Level2Boost"},
	                                                  {Weather(77), "77"}})
		CHECK(EnumExtensions::to_formatted_string(member) == name);
}

TEST_CASE("XML is formatted with line breaks and indentation")
{
	CHECK(XmlExtensions::to_string("<?xml version=\"1.0\"?><a b=\"1\"><c>x</c><d/></a>", 3) ==
	      "<?xml version=\"1.0\"?>\n<a b=\"1\">\n   <c>x</c>\n   <d />\n</a>\n");
	CHECK_THROWS(XmlExtensions::to_string("<a>", 2));
}

TEST_CASE("XML becomes a tree of elements, with blank texts only on request")
{
	const char* const xml = R"(<a b="1 &amp; 2"><c>x</c><d> </d></a>)";
	CHECK(engine::to_xml(XmlExtensions::to_xdocument(xml)) == R"(<a b="1 &amp; 2"><c>x</c><d/></a>)");
	CHECK(engine::to_xml(XmlExtensions::to_xdocument(xml, XmlExtensions::LoadOptions::PreserveWhitespace)) ==
	      xml);
	CHECK_THROWS(XmlExtensions::to_xdocument("<a>"));
}

TEST_CASE("CSV fields and rows are written to a file")
{
	const DataFolder scratch;
	{
		CsvWriter writer("a.csv");
		writer.write_field(1.5);
		writer.write_field("a,\"b");
		writer.write_field({});
	}
	CsvWriter writer("a.csv", ";", true);
	writer.write_field(2);
	writer.create_new_row();
	writer.Dispose();
	writer.Dispose();
	CHECK_THROWS(writer.write_field(3));
	CHECK(engine::read_file(writer.OutputFilepath()) == "1.5,a,\"b,\n2\n");
	CHECK_THROWS_WITH(CsvWriter(""), "csv_filename");
}

TEST_CASE("The app information holds the version and the name of the product")
{
	const AppInfo* info = AppInfo::Instance();
	REQUIRE(info);
	CHECK(info->Version() == 2.3f);
	CHECK(info->ProductName() == "Tallowick");
	CHECK_FALSE(info->DataSyncSKU().empty());
}

TEST_CASE("Unicode spaces are white space, and an unknown escaped character in JSON is dropped completely")
{
	CHECK(hadrix::StringExtensions::is_null_or_white_space(" \u00A0\u2003\u3000\n"));
	CHECK_FALSE(hadrix::StringExtensions::is_null_or_white_space("\u00A0\u00E9"));
	CHECK(hadrix::JSONUtility::decode_json("\"a\\\u00E9b\"").text() == "ab");
}

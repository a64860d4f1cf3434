// Dictionaries and pairs that are fields of components or are written as XML.
#include "engine/core/loop.h"
#include "engine/objects/copying.h"
#include "framework/runtime/collections/serializable_dictionary.h"
#include "framework/runtime/collections/serializable_pair.h"
#include "framework/runtime/collections/xml_serializable_dictionary.h"

#include <doctest/doctest.h>
#include <random>

using namespace hadrix;

namespace {

using Names = SerializableDictionary<int32_t, std::string>;

struct Owner : engine::Component {
	COMPONENT(Owner, engine::Component)
	Names m_names;
	SerializablePair<int32_t, int32_t> m_pair{15, 20};
	FIELDS(m_names, m_pair)
};

// All even keys have the same hash code.
const EqualityComparer<int32_t> COLLIDING{[](int32_t key) { return key % 2 ? -key : 8; },
                                          std::equal_to<int32_t>()};

} // namespace

TEST_CASE("A serializable dictionary behaves like a map, and reuses the slots of removed entries")
{
	Names names(0, COLLIDING);
	std::map<int32_t, std::string> plain;
	std::mt19937 random(1);
	for (int i = 0; i < 5000; ++i) {
		const auto key = int32_t(random() % 200);
		if (random() % 3) {
			names.set_Item(key, std::to_string(i));
			plain[key] = std::to_string(i);
		} else
			REQUIRE(names.Remove(key) == (plain.erase(key) == 1));
	}
	CHECK(names.AsDictionary() == plain);
	CHECK(names.Count() == int32_t(plain.size()));
	for (const auto& [key, value] : plain) CHECK(names.Item(key) == value);

	const std::pair<int32_t, int32_t> capacities[] = {{0, 3}, {5, 7}, {7, 7}, {10, 11}, {8000, 8419}};
	for (const auto& [asked, capacity] : capacities) CHECK(Names(asked).Capacity() == capacity);
	Names few(std::map<int32_t, std::string>{{1, "a"}, {2, "b"}, {3, "c"}});
	few.Remove(2);
	few.Add(9, "z");
	CHECK(few.Keys() == std::vector<int32_t>{1, 9, 3});
	few.Add(4, "d");
	CHECK(few.Capacity() == 7);
	CHECK_THROWS_WITH(few.Add(9, "y"), "Key already exists: 9");
	CHECK_THROWS_WITH(few.Item(5), "5");
	CHECK(few.Item(5, "none") == "none");
	Names::Enumerator entries = few.GetEnumerator();
	CHECK(entries.MoveNext());
	few.Clear();
	CHECK_THROWS(entries.MoveNext());
	CHECK_FALSE(few.ContainsKey(9));
}

TEST_CASE("Dictionaries and pairs are copied with their component")
{
	engine::SceneObject& root = engine::Loop::current().root();
	Owner& owner = root.add_child("owner").add<Owner>();
	for (int32_t i = 0; i < 20; ++i) owner.m_names.Add(i, std::to_string(i));
	owner.m_names.Remove(3);
	owner.m_pair.set(5, 10);
	const Owner& copy = *engine::copy_object(owner.object(), root).get<Owner>();
	CHECK(copy.m_names.AsDictionary() == owner.m_names.AsDictionary());
	CHECK(copy.m_names.Item(19) == "19");
	CHECK(copy.m_pair.Second == 10);
}

TEST_CASE("A dictionary is written to XML and read again, and malformed XML is refused")
{
	XMLSerializableDictionary<int32_t, std::string> names{{-1, " <a> & b\r\n"}, {2, ""}, {3, " "}}, read;
	const std::string xml = engine::to_xml({"Names", "", names.write()});
	CHECK(xml.starts_with("<Names><Item><Key><number>-1</number></Key><Value><text> &lt;a&gt;"));
	read.read(engine::parse_xml(xml).children);
	CHECK(read == names);
	CHECK_THROWS(read.read(engine::parse_xml(xml).children)); // the keys exist already
	for (const char* empty : {"<Names/>", "<Names></Names>"})
		CHECK(engine::parse_xml(empty).children.empty());
	for (const char* wrong :
	     {"<N><X/></N>", "<N><Item><Key><number>x</number></Key><Value><text/></Value></Item></N>"})
		CHECK_THROWS(read.read(engine::parse_xml(wrong).children));
	CHECK_THROWS(engine::parse_xml("<a>"));
}

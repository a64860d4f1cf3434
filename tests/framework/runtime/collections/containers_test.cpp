#include "engine/values/value.h"
#include "framework/runtime/collections/array_extensions.h"
#include "framework/runtime/collections/circular_buffer.h"
#include "framework/runtime/collections/enumerable_extensions.h"
#include "framework/runtime/collections/functional_comparer.h"
#include "framework/runtime/collections/list_extensions.h"
#include "framework/runtime/collections/read_only_dictionary.h"
#include "framework/runtime/collections/topological_sorter.h"

#include <array>
#include <deque>
#include <doctest/doctest.h>
#include <numeric>

using namespace hadrix;
using Ints = std::vector<int32_t>;

TEST_CASE("A circular buffer behaves like a deque that drops its front")
{
	for (const int32_t capacity : {1, 3, 8}) {
		CircularBuffer<int32_t> buffer(capacity);
		std::deque<int32_t> expected;
		for (int32_t i = 0; i < 20; ++i) {
			REQUIRE(buffer.ToArray() == Ints(expected.begin(), expected.end()));
			CHECK_THROWS_AS(buffer[buffer.Count()], std::out_of_range);
			buffer.Add(i);
			expected.push_back(i);
			if (int32_t(expected.size()) > capacity) expected.pop_front();
		}
	}
	CircularBuffer<int32_t> full(2, {1, 2});
	full.Add(3);
	full[0] = 7;
	CHECK(full.ToArray() == Ints{7, 3});
	CHECK_THROWS_WITH((CircularBuffer<int32_t>(1, {1, 2})),
	                  "Source has too many items for the specified capacity.");
	CHECK_THROWS_WITH((CircularBuffer<int32_t>(0, {1})), "Capacity must be greater than zero.");
	CHECK_THROWS_WITH(full[2], "Index 2 is out of range. The number of elements is 2.");
}

TEST_CASE("Topological sorting puts items after their dependencies, and reports a cycle")
{
	const Ints source{8, 6, 7, 5, 3, 0, 9};
	const auto smaller = [&](int32_t item) {
		Ints found;
		for (const int32_t other : {9, 8, 7, 6, 5, 3, 0})
			if (other < item) found.push_back(other);
		return found;
	};
	using Sorter = TopologicalSorter<int32_t>;
	CHECK(Sorter::TSort(source, smaller) == Ints{0, 3, 5, 6, 7, 8, 9});
	CHECK(Sorter::TSort(source, nullptr) == source);
	CHECK(Sorter::TSort({5}, [](int32_t item) { return item == 5 ? Ints{1} : Ints{}; }) == Ints{1, 5});
	const auto circle = [](int32_t item) { return item == 1 ? Ints{2} : item == 2 ? Ints{3} : Ints{2}; };
	CHECK_THROWS_WITH(Sorter::TSort({1, 2, 3}, circle), "Cyclical Dependency Found when sorting");
	CHECK(Sorter::LastCyclicOrder == Ints{1, 2, 3});
}

TEST_CASE("List helpers return a fallback for an index that is out of range")
{
	using L = ListExtensions;
	const Ints list{42, 43, 44}, none;
	for (const auto& [index, by_default, first, last, clamped] : std::vector<std::array<int32_t, 5>>{
	         {1, 43, 43, 43, 43}, {3, 50, 42, 44, 44}, {-1, 50, 42, 44, 42}}) {
		CHECK(L::value_or_default(list, index, 50) == by_default);
		CHECK(L::value_or_first(list, index) == first);
		CHECK(L::value_or_last(list, index) == last);
		CHECK(L::clamped_value_or_default(list, index) == clamped);
		CHECK(L::value_or_last(none, index) == -1);
		CHECK(L::clamped_value_or_default(none, index) == 0);
	}
	CHECK(L::first(none) == 0);
	CHECK(L::last(list) == 44);
	CHECK(L::value_or_default(std::vector<std::string>{}, 0) == "");
	CHECK(L::value_or_default_clamped(std::vector<double>{}, 3) == -1);

	Ints popped = list;
	CHECK(L::pop(popped) == 44);
	CHECK(L::pop(popped, 0) == 42);
	CHECK(L::pop(popped, 7) == 43);
	CHECK(L::pop(popped) == 0);
}

TEST_CASE("add_unique() adds only new values, and empty ones only on request")
{
	Ints list, grown;
	CHECK_FALSE(ListExtensions::add_unique(list, Ints{1, 2, 1, 3}));
	CHECK(list == Ints{1, 2});
	CHECK_FALSE(ListExtensions::add_unique(list, 2, grown));
	CHECK(grown.empty());
	CHECK(ListExtensions::add_unique(list, 5, grown));
	CHECK(grown == Ints{1, 2, 5});
	std::vector<std::string> texts;
	CHECK_FALSE(ListExtensions::add_unique(texts, ""));
	CHECK(ListExtensions::add_unique(texts, "", true));
	std::vector<std::shared_ptr<int>> references;
	CHECK_FALSE(ListExtensions::add_unique(references, nullptr));
	CHECK(ListExtensions::add_unique(references, std::make_shared<int>(1)));
	engine::ValueList values;
	CHECK_FALSE(ListExtensions::add_unique(values, engine::Value()));
	CHECK(ListExtensions::add_unique(values, engine::Value(1)));
}

TEST_CASE("Random streams are independent, and a seed repeats their numbers")
{
	const auto draw = [](const char* stream) { return RandomHelper::random(0, 1'000'000, stream); };
	Ints alone[2], mixed[2];
	for (const int s : {0, 1}) {
		RandomHelper::set_random_seed(s ? "one" : "two", s - 1);
		for (int i = 0; i < 20; ++i) alone[s].push_back(draw(s ? "one" : "two"));
	}
	RandomHelper::reset_random_seed("one");
	RandomHelper::reset_random_seed("two");
	engine::Random::global().set_seed(5);
	const int32_t expected = engine::Random(5).range(0, 1'000'000);
	for (int i = 0; i < 20; ++i)
		for (const int s : {0, 1}) {
			mixed[s].push_back(draw(s ? "one" : "two"));
			RandomHelper::random(0.0, 1.0, "one");
		}
	CHECK(alone[0] == mixed[0]);
	CHECK(alone[1] == mixed[1]);
	CHECK(alone[0] != alone[1]);
	CHECK(draw("unknown") == expected);
	CHECK_FALSE(RandomHelper::chance_check(0.0));
	CHECK(RandomHelper::chance_check(1.f));

	Ints cards(9), shuffled[2];
	std::iota(cards.begin(), cards.end(), 0);
	for (Ints& order : shuffled) {
		RandomHelper::set_random_seed("cards", 3);
		ListExtensions::shuffle(order = cards, "cards");
	}
	CHECK(shuffled[0] == shuffled[1]);
	CHECK(shuffled[0] != cards);
	CHECK(std::ranges::is_permutation(shuffled[0], cards));
	CHECK(ListExtensions::get_random_index(Ints{}) == -1);
	RandomHelper::clear_all_seeds();
}

TEST_CASE("Read-only views show later changes to their collection, and refuse to make any")
{
	engine::ValueMap map;
	ReadOnlyDictionary<std::string, engine::Value, engine::ValueMap> view(map);
	map["a"] = 1;
	engine::Value value;
	CHECK(view.Count() == 1);
	CHECK(view.TryGetValue("a", value));
	CHECK(view["a"] == value);
	CHECK_FALSE(view.TryGetValue("b", value));
	CHECK(value.is_nothing());
	CHECK_THROWS_WITH(view.Clear(), "This Dictionary is read-only");
	const std::map<int, int> plain{{1, 2}};
	CHECK(ReadOnlyDictionary<int, int>(plain)[1] == 2);
	CHECK_THROWS(ReadOnlyDictionary<int, int>(plain)[2]);

	Ints list;
	const auto but_last = EnumerableExtensions::without_last(list);
	CHECK(std::distance(but_last.begin(), but_last.end()) == 0);
	list = {1, 2, 25};
	CHECK(Ints(but_last.begin(), but_last.end()) == Ints{1, 2});
}

TEST_CASE("Collection helpers detect empty collections, check array indexes and make comparers")
{
	CHECK(CollectionExtensions::is_null_or_empty(std::optional<Ints>{}));
	CHECK(CollectionExtensions::is_null_or_empty(std::optional<Ints>{Ints{}}));
	CHECK_FALSE(CollectionExtensions::is_null_or_empty(Ints{1}));
	const int square[3][3] = {};
	for (const auto& [indexes, is_valid] : std::vector<std::pair<Ints, bool>>{{{2, 1}, true},
	                                                                          {{3, 0}, false},
	                                                                          {{0, -1}, false},
	                                                                          {{1}, false},
	                                                                          {{}, false},
	                                                                          {{0, 0, 0}, false}})
		CHECK(ArrayExtensions::is_index_valid_multi_dimensional(square, indexes) == is_valid);

	Ints sorted{1, 3, 2};
	std::ranges::sort(sorted,
	                  FunctionalComparer<int32_t>::Create([](int32_t x, int32_t y) { return y - x; }));
	CHECK(sorted == Ints{3, 2, 1});
	CHECK_THROWS(FunctionalComparer<int32_t>::Create(nullptr));
}

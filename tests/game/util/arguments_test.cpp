// How screens and popups find values in their untyped argument lists.
#include "engine/objects/scene_object.h"
#include "game/enums/currency_type.h"
#include "game/enums/rarity.h"
#include "game/util/arguments.h"

#include <doctest/doctest.h>

using namespace game;

namespace {

struct Fruit : engine::Record {};
struct Apple : Fruit {};
struct Stone : engine::Record {};

} // namespace

TEST_CASE("an integer, text, bool or float is found by its position, or first in a nested list before it")
{
	const struct {
		Arguments arguments;
		int32_t offset, found;
		bool is_success;
	} cases[] = {
	    {{5, 7}, 1, 7, true},
	    {{5, 7}, 2, -9, false},
	    {{5, 7}, -1, 5, true},
	    {{1, Arguments{7}, 2, 3}, 2, 7, true},
	    {{1, Arguments{7}, 2, 3}, 0, 1, true},
	    {{Arguments{}, 4}, 0, 4, true},
	    {{nullptr, Arguments{"7", Arguments{8}}, 4}, -1, 8, true},
	    {{Rarity::Rare, 1.f, 2.0, "3", true}, -1, -9, false},
	};
	for (const auto& c : cases) {
		bool is_success = !c.is_success;
		CHECK(QuibHelper::get_int(c.arguments, c.offset, -9, &is_success) == c.found);
		CHECK(is_success == c.is_success);
	}
	const Arguments mixed{2.0, "title", 1.5f, Arguments{"inner", true}, "line"};
	CHECK(QuibHelper::get_string(mixed, 0) == "title");
	CHECK(QuibHelper::get_string(mixed, 1) == "inner");
	CHECK(QuibHelper::get_string({1}, 0, "none") == "none");
	CHECK(QuibHelper::get_bool(mixed, 0, false));
	CHECK(QuibHelper::get_float(mixed, 0, 0) == 1.5f);
}

TEST_CASE("a double or a vector is not found behind a nested list, only before or inside it")
{
	CHECK(QuibHelper::get_double({Arguments{1.5}, 2.5}, 1, 0) == 0);
	CHECK(QuibHelper::get_double({Arguments{1.5}, 2.5}, 0, 0) == 1.5);
	CHECK(QuibHelper::get_double({2.5, Arguments{1.5}}, -1, 0) == 2.5);
	CHECK(QuibHelper::get_double({2.5, Arguments{1.5, 3.5}}, 1, 0) == 3.5);
	CHECK(QuibHelper::get_vector({1, Arguments{engine::Vec3(1, 2, 3)}}) == engine::Vec3(1, 2, 3));
	CHECK_FALSE(QuibHelper::get_vector({Arguments{}, engine::Vec3(1, 2, 3)}));
}

TEST_CASE("objects are found by class, in their order through all nested lists")
{
	const auto first = std::make_shared<Apple>(), second = std::make_shared<Apple>();
	const auto third = std::make_shared<Fruit>();
	const Arguments arguments{std::make_shared<Stone>(), first, Arguments{Arguments{}, second, 4}, third};
	CHECK(QuibHelper::get<Fruit>(arguments) == first);
	CHECK(QuibHelper::get<Fruit>(arguments, 1) == second);
	CHECK(QuibHelper::get<Fruit>(arguments, 2) == third);
	CHECK_FALSE(QuibHelper::get<Fruit>(arguments, 3));
	CHECK_FALSE(QuibHelper::get<Fruit>(arguments, -1));
	CHECK(QuibHelper::get_all<Apple>(arguments) == std::vector{first, second});

	int calls = 0;
	const Arguments others{engine::Callback([&] { ++calls; }), engine::Callback([&] { calls += 10; }),
	                       CurrencyType::Soft, Arguments{Rarity::Epic}, Rarity::Rare};
	QuibHelper::get<engine::Callback>(others, 1)();
	CHECK(calls == 10);
	CHECK_FALSE(QuibHelper::get<engine::SceneObject>(others));
	CHECK(EnumHelper::get_enum(others, Rarity::Invalid) == Rarity::Epic);
	CHECK(EnumHelper::get_enum({4}, Rarity::Common) == Rarity::Common);
}

#include "engine/core/loop.h"
#include "game/base/definition_base.h"
#include "game/base/gameplay_system.h"
#include "game/base/manager_singleton.h"

#include <doctest/doctest.h>

using namespace game;

namespace {

struct Farm : ManagerSingleton<Farm> {
	COMPONENT(Farm, ManagerSingleton<Farm>)
	int32_t m_size = 3;
	FIELDS(m_size)
};

} // namespace

TEST_CASE("Data() of a manager is its first validated instance, until that is destroyed")
{
	engine::SceneObject& root = engine::Loop::current().root();
	engine::RoutineSlot slot;
	bool is_called = false;
	const auto call = [&] { is_called = true; };
	engine::SceneObject& first = root.add_child("first", false);
	engine::find_field(first.add<Farm>(), "is_validated").as<bool>() = false;
	first.set_active(true);
	CHECK(Farm::Data() == nullptr);
	Farm::wait_to_call(call, slot);
	CHECK_FALSE(slot);

	engine::SceneObject& second = root.add_child("second");
	Farm* const farm = &second.add<Farm>();
	root.add_child("third").add<Farm>();
	CHECK(Farm::Data() == farm);
	Farm::wait_to_call(call, slot, 0.1);
	second.destroy();
	engine::Loop::current().step(0.2f);
	CHECK(is_called);
	CHECK(Farm::Data() == nullptr);
	Farm* const next = &root.add_child("fourth").add<Farm>();
	CHECK(Farm::Data() == next);
}

TEST_CASE("a feature is newly unlocked only when the player reaches its level")
{
	const GameplaySystem eggs{SystemType::Eggs, 5};
	const struct {
		int previous, next;
		bool is_unlocked;
	} cases[] = {{4, 5, true}, {4, 9, true}, {5, 6, false}, {5, 5, false}, {6, 4, false}};
	for (const auto& c : cases) CHECK(eggs.is_newly_unlocked(c.previous, c.next) == c.is_unlocked);
}

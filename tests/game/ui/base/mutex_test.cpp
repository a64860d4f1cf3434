// Mutex stays locked until every request is released or has ended.
#include "engine/core/loop.h"
#include "game/ui/base/mutex.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

using namespace game;
using namespace engine;

namespace {

struct Requester : Component {
	COMPONENT(Requester, Component)
	Routine wait(double seconds) { co_await after(seconds); }
};

struct Fixture {
	SceneObject& root = Loop::current().root();
	Requester &owner = root.add_child("Owner").add<Requester>(), &a = root.add_child("A").add<Requester>(),
	          &b = root.add_child("B").add<Requester>();
	std::string changes; // "+" for each lock, "-" for each unlock
	Mutex mutex{&owner, [this](bool is_locked) { changes += is_locked ? "+" : "-"; }};
};

} // namespace

TEST_CASE_FIXTURE(Fixture, "a mutex is locked by the first request and unlocked by the last release")
{
	mutex.latch(&a);
	mutex.latch(SceneNode(&a.object())); // the same request
	mutex.latch(&b);
	mutex.release(&a);
	CHECK(mutex.IsLocked());
	mutex.release(&a); // A has no request left.
	mutex.release(&b);
	CHECK(!mutex.IsLocked());
	CHECK(changes == "+-");
	mutex.clear(); // always reports an unlock
	CHECK(changes == "+--");
}

TEST_CASE_FIXTURE(Fixture,
                  "a lock request ends with its routine, or when its object is inactive or destroyed")
{
	mutex.latch(&a, a.start_routine(a.wait(0.1)));
	CHECK(mutex.IsLocked());
	Player::step(10);
	CHECK(!mutex.IsLocked());
	CHECK(changes == "+-");

	mutex.latch(&b);
	b.object().set_active(false);
	CHECK(!mutex.IsLocked());
	mutex.latch(&a);
	a.object().destroy();
	Player::step();
	CHECK(!mutex.IsLocked());
	mutex.latch<Requester>("key"); // ignored, because this mutex has no key validation
	CHECK(!mutex.IsLocked());
}

TEST_CASE_FIXTURE(Fixture,
                  "delayed releases happen together at the latest time, or at once if the owner is inactive")
{
	mutex.latch(&a);
	mutex.latch(&b);
	mutex.release(&a, 0.5f);
	Player::step(18);
	mutex.release(&b, 0.5f);
	Player::step(24); // 0.7 seconds after the first
	CHECK(mutex.NumLockRequests() == 2);
	Player::step(10);
	CHECK(mutex.NumLockRequests() == 0);

	mutex.latch(&a);
	mutex.release(&a, 5);
	mutex.on_stop_all_coroutines();
	CHECK(!mutex.IsLocked());
	owner.object().set_active(false);
	mutex.latch(&a);
	mutex.release(&a, 5);
	CHECK(!mutex.IsLocked());
}

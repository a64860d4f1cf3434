// Life cycle of objects and components, events, routines and reflection.
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"

#include <doctest/doctest.h>

using namespace engine;

namespace {

struct Probe : Component {
	COMPONENT(Probe, Component)
	CLASS_ENUM(Mood, Invalid = -1, Calm)
	std::string log;
	int frames = 0;
	std::function<void()> at_enable = [this] { log += "enable "; }, at_start = [] {}, at_destroy = [] {};
	RoutineSlot slot;
	Event<int> scored;
	int32_t m_lives = 3;
	std::string m_title;
	Ref<Probe> m_friend;
	Ref<SceneObject> m_place;
	std::vector<Mood> m_moods;
	FIELDS(m_lives, m_title, m_friend, m_place, m_moods)

	void on_wake() override { log += "wake "; }
	void on_enable() override { at_enable(); }
	void on_start() override { at_start(); }
	void on_frame(float) override { ++frames; }
	void on_disable() override { log += "disable "; }
	void on_destroy() override { at_destroy(); }
	void on_scored(int points) { log += std::to_string(points) + " "; }
	void leave_on_scored(int)
	{
		scored.remove<&Probe::on_scored>(this);
		scored.remove<&Probe::leave_on_scored>(this);
	}
	static void fail_on_scored(int) { throw std::runtime_error("listener"); }
	void on_click() { log += "click "; }
	void feel(Mood mood) { log += std::string(name_of(mood)) + " "; }
	void add_lives(int32_t lives) { m_lives += lives; }
	ACTIONS(on_click, feel, add_lives)

	Routine count(int steps)
	{
		for (int i = 0; i < steps; ++i) {
			log += std::to_string(i) + " ";
			co_await next_frame;
		}
		log += "counted ";
	}
	Routine deactivate_host()
	{
		co_await until([this] {
			object().set_active(false); // stops this very routine
			log += "after ";
			return true;
		});
		log += "never ";
	}
	Routine wait_for(Probe* other)
	{
		co_await count(1);
		try {
			co_await until([]() -> bool { throw std::runtime_error("caught "); });
		} catch (const std::exception& e) {
			log += e.what();
		}
		co_await other->slot;
		log += "alone ";
		co_await other->count(9); // ends when `other` is destroyed
		log += "still alone ";
	}
	Routine destroy_host_and_throw()
	{
		co_await next_frame;
		slot.stop();
		object().destroy();
		throw std::runtime_error("all at once");
	}
	Routine busy()
	{
		const std::shared_ptr<void> held(this, [this](void*) { log += "released "; });
		for (;;) co_await next_frame;
	}
};

SceneObject& root() { return Loop::current().root(); }
Probe& probe(bool active = true)
{
	Probe& made = root().add_child("probe", active).add<Probe>();
	made.log.clear();
	return made;
}

// Runs that many frames, then returns and clears the probe's log.
std::string log_of(Probe& p, int frames)
{
	while (frames--) Loop::current().step(0.1f);
	return std::exchange(p.log, {});
}

std::string s_failure;
void note_failure(const std::string& text, const std::string&, LogKind) { s_failure = text; }

} // namespace

TEST_CASE("an object wakes at its first activation, inside the call, and starts before its first frame")
{
	Probe &p = probe(false), &waker = probe();
	waker.at_start = [&] { p.object().set_active(true); };
	p.at_start = [&] { p.slot.call(&p, next_frame, [&] { p.log += std::to_string(p.frames); }); };
	CHECK(log_of(p, 1) == "wake enable ");
	CHECK(log_of(p, 1) == "2"); // not in the frame that it started in
	p.object().set_active(false);
	p.object().set_active(true);
	CHECK(log_of(p, 1) == "disable enable ");
}

TEST_CASE("callbacks may move objects while their parent is being activated or destroyed")
{
	SceneObject &from = root().add_child("from", false), &to = root().add_child("to");
	for (int i = 0; i < 3; ++i) {
		Probe& p = from.add_child("child").add<Probe>();
		p.at_enable = [&] { p.object().set_parent(to); };
	}
	from.set_active(true);
	CHECK(to.children().size() == 3);
	from.set_active(false);
	to.add<Probe>().at_destroy = [&] { to.children()[0]->set_parent(from); };
	to.destroy();
	Loop::current().step(0.1f);
	REQUIRE(from.children().size() == 1); // moved before its parent was destroyed, so it still exists
	CHECK(from.children()[0]->get<Probe>());
}

TEST_CASE("a destroyed object exists until the end of the frame, and references to it then turn false")
{
	Ref<Probe> p = &probe();
	p->object().destroy();
	CHECK(p);
	Loop::current().step(0.1f);
	CHECK_FALSE(p);
	CHECK_THROWS_AS(p->on_click(), NullReference);
	Ref<Probe> next = &probe(); // reuses the freed memory
	CHECK_FALSE(p);
	CHECK(next);
}

TEST_CASE("a component can be destroyed without its object")
{
	Probe &leaving = probe(), &staying = leaving.object().add<Probe>();
	staying.log.clear();
	Ref<Probe> ref = &leaving;
	leaving.at_destroy = [&] { staying.log += "gone "; };
	leaving.destroy();
	CHECK(log_of(staying, 1) == "gone ");
	CHECK_FALSE(ref);
	CHECK(staying.object().get<Probe>().get() == &staying);
}

TEST_CASE("starting a routine runs it up to its first wait")
{
	Probe& p = probe();
	p.slot.start(&p, p.count(2));
	CHECK(p.log == "0 ");
	CHECK(log_of(p, 2) == "0 1 counted ");
	CHECK_FALSE(p.slot);
	p.slot.start(&p, p.count(0));
	CHECK_FALSE(p.slot); // the routine ended at once, so the slot is empty
}

TEST_CASE("a routine that stops itself runs up to its next wait, and its awaiting routine is not resumed")
{
	Probe& p = probe();
	p.slot.start(&p, p.deactivate_host());
	CHECK(log_of(p, 3) == "disable after ");
}

TEST_CASE("a routine that stops itself, destroys its host and fails leaves nothing running")
{
	on_log_event().add<&note_failure>();
	const Ref<Probe> p = &probe();
	p->slot.start(p.get(), p->destroy_host_and_throw());
	CHECK(Loop::current().scheduler().count() == 1);
	Loop::current().step(0.1f);
	CHECK(s_failure.ends_with("all at once"));
	CHECK_FALSE(p);
	Loop::current().step(0.1f);
	CHECK(Loop::current().scheduler().count() == 0);
}

TEST_CASE("stopping a routine destroys its locals at once, and its handles turn false")
{
	Probe& p = probe();
	p.slot.start(&p, p.busy());
	const RoutineHandle lock = p.slot; // a handle, as an input lock keeps it
	Loop::current().step(0.1f);
	CHECK(lock);
	p.object().set_active(false);
	CHECK(log_of(p, 0) == "released disable ");
	CHECK_FALSE(lock);
}

TEST_CASE("a routine can await others: it catches their exceptions, and continues when they are stopped")
{
	Probe &p = probe(), &other = probe();
	other.slot.start(&other, other.busy());
	p.slot.start(&p, p.wait_for(&other));
	CHECK(log_of(p, 4) == "0 counted caught ");
	other.slot.stop();
	CHECK(log_of(p, 1) == "alone ");
	other.object().destroy();
	CHECK(log_of(p, 2) == "still alone ");
}

TEST_CASE("a new delayed call replaces the one pending in its slot, and the slot is empty when the call runs")
{
	Probe& p = probe();
	p.slot.call(&p, after(0.15), [&] { p.log += "first "; });
	p.slot.call(&p, after(0.15), [&] {
		p.log += p.slot ? "taken " : "second ";
		p.slot.call(&p, next_frame, [&] { p.log += "third "; });
	});
	CHECK(log_of(p, 1) == "");
	CHECK(log_of(p, 1) == "second ");
	CHECK(log_of(p, 2) == "third ");
}

TEST_CASE("on an inactive host, a delayed call keeps the routine in the slot, and a new routine stops it")
{
	Probe &p = probe(), &hidden = probe(false);
	p.slot.call(&p, after(0.2), [&] { p.log += "first "; });
	p.slot.call(&hidden, next_frame, [&] { p.log += "second "; });
	CHECK(log_of(p, 3) == "first ");
	p.slot.start(&p, p.busy());
	p.slot.start(&hidden, p.count(1));
	CHECK(log_of(p, 0) == "released ");
	CHECK_FALSE(p.slot);
}

TEST_CASE("an event skips listeners removed while it is raised, and continues after one that throws")
{
	Probe &p = probe(), &gone = probe();
	on_log_event().add<&note_failure>();
	p.scored.add<&Probe::fail_on_scored>();
	p.scored.add<&Probe::leave_on_scored>(&p);
	p.scored.add<&Probe::on_scored>(&p);
	p.scored.add<&Probe::on_scored>(&gone);
	gone.object().destroy();
	log_of(p, 1);
	p.scored(7); // must not call the removed or the destroyed listener
	CHECK(p.log == "7 ");
	CHECK(s_failure == "listener");
	p.scored(8);
	CHECK(p.log == "7 ");
}

ENUM(Shell, Invalid = -1, Golden = 2018050120, Plain = 1, Spotted)

TEST_CASE("classes, fields, actions and enumeration members are found by name")
{
	CHECK(name_of(Shell::Golden) == "Golden");
	CHECK(name_of(Shell(2)) == "Spotted");
	CHECK(parse_enum("golden", Shell::Invalid) == Shell::Invalid);

	Component* const made = root().add_child("made").add("Probe");
	REQUIRE(made);
	Probe& p = static_cast<Probe&>(*made);
	CHECK(root().add("Prob") == nullptr);
	find_field(p, "lives").as<int32_t>() = 5;
	find_field(p, "m_title").as<std::string>() = "made";
	CHECK(find_field(p, "friend").type->class_name == "Probe");
	CHECK(find_field(p, "moods").append().type->enum_table().name == "Mood");
	CHECK(p.m_title == "made");

	p.log.clear();
	CHECK(p.run_action("on_click"));
	CHECK(p.run_action("feel", "Calm"));
	CHECK(p.run_action("add_lives", "2"));
	CHECK_FALSE(p.run_action("feel", "calm"));
	CHECK_FALSE(p.run_action("add_lives", "2.5"));
	CHECK_FALSE(p.run_action("on_clack"));
	CHECK(p.log == "click Calm ");
	CHECK(p.m_lives == 7);
}

TEST_CASE("references between copied objects point to the copies")
{
	Probe &outside = probe(), &source = probe(false);
	Probe& inner = source.object().add_child("inner").add<Probe>();
	source.m_friend = &inner;
	source.m_place = &inner.object();
	source.m_lives = 9;
	inner.m_friend = &outside;
	source.object().set_position({1, 2, 3});

	SceneObject& copy = source.object().copy(outside.object());
	const Ref<Probe> top = copy.get<Probe>(), below = copy.child("inner")->get<Probe>();
	CHECK(top->m_friend == below);
	CHECK(top->m_place.get() == copy.child("inner"));
	CHECK(below->m_friend.get() == &outside);
	CHECK(top->m_lives == 9);
	CHECK(copy.position() == Vec3{1, 2, 3});
	CHECK(top->log == ""); // as inactive as the original
}

TEST_CASE("changing an object's parent keeps its world position and scale")
{
	SceneObject &first = root().add_child("first"), &second = root().add_child("second");
	first.set_local({{10, 0, 0}, Quaternion::from_euler({0, 0, 90}), {2, 2, 2}});
	SceneObject& moved = first.add_child("moved");
	moved.set_position({1, 0, 0});
	CHECK((moved.world_position() - Vec3{10, 2, 0}).length() < 0.001f);
	moved.set_parent(second);
	CHECK((moved.position() - Vec3{10, 2, 0}).length() < 0.001f);
	CHECK(moved.scale() == Vec3{2, 2, 2});
	second.set_position({0, 5, 0});
	CHECK((moved.world_position() - Vec3{10, 7, 0}).length() < 0.001f);
}

TEST_CASE("a scene change destroys all but surviving objects, and every component wakes before any starts")
{
	Ref<Probe> old = &probe(), lasting = &probe();
	lasting->object().survive_scene_changes();
	std::string order;
	Loop::current().change_scene("Main", [&](SceneObject& top) {
		CHECK_FALSE(old);
		SceneObject& scene = top.add_child("scene", false);
		for (int i = 0; i < 2; ++i) {
			Probe& p = scene.add_child("part").add<Probe>();
			p.at_enable = [&] { order += "wake "; };
			p.at_start = [&] { order += "start "; };
		}
		scene.set_active(true);
	});
	CHECK(old);
	Loop::current().step(0.1f);
	CHECK(Loop::current().scene_name() == "Main");
	CHECK(lasting);
	Loop::current().step(0.1f);
	CHECK(order == "wake wake start start ");
}

TEST_CASE("closing the loop disables every component before it destroys any")
{
	Probe &first = probe(), &last = probe();
	last.at_destroy = [&] { CHECK(first.log == "disable "); };
	first.at_destroy = [&] { CHECK(last.log == "disable "); };
	Loop::current().close();
}

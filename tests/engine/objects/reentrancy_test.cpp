// Callbacks that destroy, disable or restart the objects and routines which are being processed. A mistake
// here writes into freed memory or never ends.
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/objects/callback_list.h"

#include <doctest/doctest.h>

using namespace engine;

namespace {

struct Reward : Record {
	RECORD(Reward, Record)
};

// A component whose callbacks run the functions that a test sets.
struct Reentrant : Component {
	COMPONENT(Reentrant, Component)
	std::function<void()> at_enable = [] {}, at_stopped = [] {}, at_disable = [] {}, at_destroy = [] {};
	std::string log;
	RoutineSlot slot;
	std::shared_ptr<Reward> m_reward = std::make_shared<Reward>();
	FIELDS(m_reward)

	void on_enable() override { at_enable(); }
	void on_routines_stopped() override { at_stopped(); }
	void on_disable() override { at_disable(); }
	void on_destroy() override
	{
		log += "destroyed ";
		at_destroy();
	}
	void on_click(int32_t) { log += "click "; }
	ACTIONS(on_click)

	Routine busy()
	{
		const std::shared_ptr<void> held(this, [this](void*) { log += "released "; });
		log += "began ";
		for (;;) co_await next_frame;
	}
	Routine restart_at_end()
	{
		const std::shared_ptr<void> held(this, [this](void*) { slot.start(this, busy()); });
		for (;;) co_await next_frame;
	}
	Routine leave_and_call()
	{
		object().set_active(false); // stops this very routine
		co_await busy();
	}
};

// A service whose only owner is `holder`. A component hosts its routines.
struct Service : Living {
	std::shared_ptr<Service>& holder;
	std::string& log;
	Service(std::shared_ptr<Service>& h, std::string& l) : holder(h), log(l) {}

	static Routine drop(std::shared_ptr<Service>* dropped, int frames)
	{
		while (frames--) co_await next_frame;
		dropped->reset();
	}
	Routine work(int frames)
	{
		std::string& noted = log;
		co_await drop(&holder, frames);
		noted += "went on ";
	}
	Routine sleep()
	{
		const std::shared_ptr<void> lock(&log, [](void* l) { *static_cast<std::string*>(l) += "unlocked "; });
		co_await after(60);
	}
};

Reentrant& add_reentrant(SceneObject& parent = Loop::current().root())
{
	return parent.add_child("reentrant").add<Reentrant>();
}
void step(int frames = 1)
{
	while (frames--) Loop::current().step(0.1f);
}

} // namespace

TEST_CASE("a destroyed component cannot enable itself or start routines from its last callbacks")
{
	Reentrant& staying = add_reentrant();
	Reentrant& leaving = staying.object().add<Reentrant>();
	leaving.at_disable = [&] { leaving.set_enabled(true); };
	leaving.at_enable = [&] { staying.log += "enabled "; };
	leaving.at_destroy = [&] {
		staying.log += leaving.is_enabled() ? "on " : "off ";
		leaving.slot.start(&leaving, staying.busy()); // refused, as the host is about to be freed
	};
	leaving.destroy();
	step(3);
	CHECK(staying.log == "off ");
	CHECK(Loop::current().scheduler().count() == 0);
}

TEST_CASE("a component that disables itself in on_routines_stopped() is disabled once")
{
	Reentrant& s = add_reentrant();
	s.at_stopped = [&] {
		s.log += "stopped ";
		s.set_enabled(false);
	};
	s.set_enabled(false);
	CHECK(s.log == "stopped ");
}

TEST_CASE("on_destroy() runs once for each sibling, also if one of them reorders the siblings")
{
	SceneObject& parent = Loop::current().root().add_child("parent");
	std::string log;
	Reentrant* all[4];
	for (int i = 0; i < 4; ++i) {
		all[i] = &add_reentrant(parent);
		all[i]->at_destroy = [&, i] {
			log += std::to_string(i);
			if (i == 1) all[3]->object().set_sibling_index(0);
		};
	}
	parent.destroy();
	step();
	CHECK(log == "0123");
}

TEST_CASE("a scene change requested during another one follows it, and each scene has its own name")
{
	std::string names;
	const auto note = [&](SceneObject&) { names += Loop::current().scene_name() + " "; };
	add_reentrant().at_destroy = [&] { Loop::current().change_scene("Second", note); };
	Loop::current().change_scene("First", note);
	step(2);
	CHECK(names == "First Second ");
}

TEST_CASE("an object can be copied into its own child, and null records stay null in the copy")
{
	Reentrant& source = add_reentrant();
	SceneObject& inner = source.object().add_child("inner");
	source.m_reward = nullptr;
	const SceneObject& copy = source.object().copy(inner);
	CHECK(copy.get<Reentrant>()->m_reward == nullptr);
	REQUIRE(copy.children().size() == 1);
	CHECK(copy.children()[0]->children().empty());
}

TEST_CASE("a routine that was stopped does not start the routine that it awaits next")
{
	Reentrant& s = add_reentrant();
	s.slot.start(&s, s.leave_and_call());
	CHECK(s.log == "");
}

TEST_CASE("a routine started while its slot replaces another one ends when the slot is stopped")
{
	Reentrant& s = add_reentrant();
	s.slot.start(&s, s.restart_at_end());
	s.slot.start(&s, s.busy());
	s.slot.stop();
	step();
	CHECK(Loop::current().scheduler().count() == 0);
}

TEST_CASE("a routine ends when the object whose member function it is gets destroyed")
{
	Reentrant& host = add_reentrant();
	for (const int frames : {0, 2}) {
		std::shared_ptr<Service> service = std::make_shared<Service>(service, host.log);
		host.slot.start(&host, service->work(frames));
		step(4);
		CHECK(service == nullptr);
		CHECK(host.log == "");
		CHECK_FALSE(host.slot);
	}
	std::shared_ptr<Service> service = std::make_shared<Service>(service, host.log);
	host.slot.start(&host, service->sleep());
	service.reset();
	step();
	CHECK(host.log == "unlocked ");
}

TEST_CASE("a callback list continues after an exception, and skips a call whose number is out of range")
{
	Reentrant& s = add_reentrant();
	CallbackList calls;
	calls.add([] { throw 1; });
	calls.add(&s, "on_click", "1e20");
	calls.add(&s, "on_click", "1");
	calls();
	CHECK(s.log == "click ");
}

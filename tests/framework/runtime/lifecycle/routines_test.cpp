// The framework's routines, singletons, calls from other threads and scene helpers.
#include "engine/core/loop.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"
#include "framework/runtime/lifecycle/main_thread_dispatcher.h"
#include "framework/runtime/lifecycle/singleton.h"
#include "framework/runtime/lifecycle/singleton_object.h"
#include "framework/runtime/scene/component_extensions.h"
#include "framework/runtime/scene/transform_extensions.h"

#include <doctest/doctest.h>

#include <thread>

using namespace hadrix;
using engine::Loop;

namespace {

struct Host : CoroutineBehaviour {
	COMPONENT(Host, CoroutineBehaviour)
	int stops = 0;
	int32_t m_lives = 0;
	FIELDS(m_lives)
	void on_stop_all_coroutines() override { ++stops; }
};

Host& host() { return Loop::current().root().add_child("host").add<Host>(); }
void step(int frames)
{
	while (frames--) Loop::current().step(0.1f);
}

engine::Routine for_frames(int count, std::string* log)
{
	for (int i = 0; i < count; ++i) {
		*log += std::to_string(i);
		co_await engine::next_frame;
	}
	*log += ".";
}

engine::Routine stop_own_name(const void* owner)
{
	CoroutineManager::Instance().stop_coroutine(owner, "x");
	co_await engine::next_frame;
	FAIL("the routine continued after it was stopped");
}

engine::Routine fail_later()
{
	co_await engine::next_frame;
	throw std::runtime_error("source");
}

struct Service : Singleton<Service> {
	static inline int s_made = 0;
	Service() { ++s_made; }
};

} // namespace

TEST_CASE("a delayed call runs after its frames or seconds, and replaces the one pending in its slot")
{
	Host& h = host();
	engine::RoutineSlot slot;
	std::string log;
	CoroutineHelper::wait_x_frames(&h, [&] { log += "now "; }, slot, 0);
	CHECK(log == "now ");
	CoroutineHelper::wait_x_frames(&h, [&] { log += "third "; }, slot, 3);
	step(2);
	CHECK(log == "now ");
	step(1);
	CHECK(log == "now third ");
	CoroutineHelper::wait_to_call(&h, [&] { log += "replaced "; }, slot, 0.2f);
	CoroutineHelper::wait_to_call(&h, nullptr, slot); // nothing to call: the pending one stays
	CoroutineHelper::wait_to_call(&h, [&] { log += "late "; }, slot, 0.3f);
	step(3);
	CHECK(log == "now third late ");
	h.set_enabled(false);
	CHECK(h.stops == 1);
}

TEST_CASE("a delay within a hundredth of a second of a common wait is rounded to it")
{
	const std::pair<double, double> cases[] = {{1.01, 1}, {0.25, 0.25}, {30.004, 30},
	                                           {45, 45},  {0, 0},       {-1, 0}};
	for (const auto& [asked, seconds] : cases)
		CHECK(CoroutineHelper::get_yield(asked).seconds == doctest::Approx(seconds));
}

TEST_CASE("the coroutine manager runs one routine for each owner and name")
{
	CoroutineManager& manager = CoroutineManager::Instance();
	std::string log;
	int a = 0, b = 0;
	CHECK(manager.start_coroutine(&a, "x", for_frames(2, &log)));
	CHECK_FALSE(manager.start_coroutine(&a, "x", for_frames(9, &log)));
	CHECK(manager.start_coroutine(&b, "x", stop_own_name(&b)));
	step(2);
	CHECK(log == "01.");
	CHECK(manager.start_coroutine(&a, "x", for_frames(9, &log)));
	manager.stop_coroutine(&a, "x");
	step(2);
	CHECK(log == "01.0");

	CoroutineThrowable throwable(fail_later());
	manager.start_coroutine(&a, "x", throwable.coroutine());
	step(2);
	CHECK(throwable.CoroutineException);
}

TEST_CASE("singletons have separate instances while unit testing is active")
{
	Service& live = Service::Instance();
	UnitTestManager::set_unit_testing_active(true);
	Service& test = Service::Instance();
	CHECK(&test != &live);
	CHECK(&test == &Service::Instance());
	UnitTestManager::set_unit_testing_active(false);
	CHECK(&live == &Service::Instance());
	CHECK(Service::s_made == 2);

	SingletonObject<Host> holder;
	CHECK(holder.Instance() == nullptr);
	Host& h = host();
	CHECK(holder.Instance() == &h);
	CHECK(holder.create_unit_test_instance(nullptr, {{"m_lives", 3}}).m_lives == 3);
	CHECK(holder.Instance() != &h);
}

TEST_CASE("calls from other threads run in order on the main thread, also after one has thrown")
{
	MainThreadDispatcher::initialize();
	std::vector<std::thread> threads;
	std::vector<int> last(8, -1);
	bool is_in_order = true;
	for (int t = 0; t < 8; ++t)
		threads.emplace_back([&, t] {
			for (int i = 0; i < 100; ++i)
				MainThreadDispatcher::call_on_main([&, t, i] {
					is_in_order &= last[t] == i - 1;
					last[t] = i;
					if (i == 99) MainThreadDispatcher::call_on_main([&, t] { last[t] = 1000; });
					if (i == 50) throw std::runtime_error("step");
				});
		});
	for (std::thread& thread : threads) thread.join();
	step(1);
	CHECK(is_in_order);
	CHECK(last == std::vector<int>(8, 1000));
}

TEST_CASE("scene helpers return paths and sorted components, and copy an object beside the original")
{
	engine::SceneObject& panel = Loop::current().root().add_child("Root").add_child("Panel");
	for (const char* name : {"b", "a", "c|S:3"}) panel.add_child(name).add<Host>();
	panel.children()[0]->set_active(false);
	CHECK(TransformExtensions::get_hierarchy(panel.children()[2].get()) == "Root/Panel/c");
	CHECK(TransformExtensions::get_hierarchy(panel.children()[2].get(), "Panel") == "Panel/c");
	const auto names = [](const std::vector<Host*>& hosts) {
		std::string all;
		for (const Host* h : hosts) all += h->object().name.substr(0, 1);
		return all;
	};
	CHECK(names(ComponentExtensions::get_sorted_components_in_direct_children<Host>(&panel, true)) == "abc");
	CHECK(names(ComponentExtensions::get_components_in_direct_children<Host>(&panel)) == "ac");
	CHECK(names(ComponentExtensions::get_sorted_components_in_children<Host>(panel.parent(), 1)) == "ac");
	panel.set_position({1, 2, 0});
	const engine::SceneObject* const copy = ComponentExtensions::clone(&panel, true);
	CHECK(copy->parent() == panel.parent());
	CHECK(copy->position() == panel.position());
}

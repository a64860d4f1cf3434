// Subscribing to events from static functions and from objects.
#include "game/base/listening.h"

#include <doctest/doctest.h>

using namespace game;

namespace {

engine::Event<int> s_event;
std::string s_calls;

std::string calls_for(int number)
{
	s_calls.clear();
	s_event(number);
	return s_calls;
}

struct Manager : StaticListening<Manager> {
	static void with_argument(int number) { s_calls += std::to_string(number); }
	static void without_argument() { s_calls += "-"; }
};

struct Object : Listening<> {
	using Listening::listen;
	using Listening::stop_listening;
	void with_argument(int number) { s_calls += std::to_string(number); }
	void without_argument() { s_calls += "-"; }
};

} // namespace

TEST_CASE("a function that subscribes again is called last, and only once")
{
	Manager::listen<&Manager::with_argument>(s_event);
	Manager::listen<&Manager::without_argument>(s_event);
	CHECK(calls_for(1) == "1-");
	Manager::listen<&Manager::with_argument>(s_event);
	CHECK(calls_for(2) == "-2");
	Manager::stop_listening<&Manager::without_argument>(s_event);
	CHECK(calls_for(3) == "3");
	Manager::stop_listening();
	CHECK(calls_for(4) == "");
}

TEST_CASE("each object has its own subscriptions, which end with the object")
{
	{
		Object first, second;
		first.listen<&Object::with_argument>(s_event);
		first.listen<&Object::without_argument>(s_event);
		second.listen<&Object::with_argument>(s_event);
		second.listen<&Object::with_argument>(s_event);
		CHECK(calls_for(1) == "1-1");
		first.stop_listening<&Object::with_argument>(s_event);
		CHECK(calls_for(2) == "-2");
		first.stop_listening();
		CHECK(calls_for(3) == "3");
	}
	CHECK(calls_for(4) == "");
}

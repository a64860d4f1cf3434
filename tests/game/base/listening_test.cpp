// Subscribing to events from static functions and from objects.
#include "game/base/listening.h"

#include <doctest/doctest.h>

using namespace game;

namespace {

engine::Event<int> s_event;
std::string s_heard;

std::string raise(int number)
{
	s_heard.clear();
	s_event(number);
	return s_heard;
}

struct Manager : StaticListening<Manager> {
	static void with_argument(int number) { s_heard += std::to_string(number); }
	static void without_argument() { s_heard += "-"; }
};

struct Object : Listening<> {
	using Listening::listen;
	using Listening::stop_listening;
	void with_argument(int number) { s_heard += std::to_string(number); }
	void without_argument() { s_heard += "-"; }
};

} // namespace

TEST_CASE("listening again moves a function to the end, and never subscribes it twice")
{
	Manager::listen<&Manager::with_argument>(s_event);
	Manager::listen<&Manager::without_argument>(s_event);
	CHECK(raise(1) == "1-");
	Manager::listen<&Manager::with_argument>(s_event);
	CHECK(raise(2) == "-2");
	Manager::stop_listening<&Manager::without_argument>(s_event);
	CHECK(raise(3) == "3");
	Manager::stop_listening();
	CHECK(raise(4) == "");
}

TEST_CASE("an object's subscriptions are its own and end with it")
{
	{
		Object first, second;
		first.listen<&Object::with_argument>(s_event);
		first.listen<&Object::without_argument>(s_event);
		second.listen<&Object::with_argument>(s_event);
		second.listen<&Object::with_argument>(s_event);
		CHECK(raise(1) == "1-1");
		first.stop_listening<&Object::with_argument>(s_event);
		CHECK(raise(2) == "-2");
		first.stop_listening();
		CHECK(raise(3) == "3");
	}
	CHECK(raise(4) == "");
}

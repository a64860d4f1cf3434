// Runs the game and builds small test objects in it.
#pragma once

#include "engine/content/builder.h"
#include "engine/content/document.h"
#include "engine/core/loop.h"
#include "game/app/main.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

inline void wait_until_unpaused()
{
	run_until([] { return game::Main::IsGamePlayable() && !game::Main::IsPaused(); });
}

inline void play_game(const std::function<void()>& script)
{
	GameFolder().play([&] {
		wait_until_unpaused();
		script();
	});
}

// Returns an active instance of the template text, at the top of the scene, where local units are world
// units.
inline engine::SceneObject& build(const std::string& text)
{
	const auto document = engine::Document::parse("test", text);
	engine::SceneObject* const object =
	    engine::Builder().build(*document, document->root, "Test", engine::Loop::current().root());
	REQUIRE(object);
	object->set_active(true);
	return *object;
}

template<class E> std::vector<E> values_of()
{
	std::vector<E> values;
	for (const auto& member : engine::members_of<E>()) values.push_back(E(member.value));
	return values;
}

inline double now() { return engine::Loop::current().time().now; }

// Returns an approximate value with a tolerance of a few frames, for seconds and for values that change by
// about 1 a second.
inline doctest::Approx about(double value)
{
	return doctest::Approx(value).epsilon(0.07 / (1 + std::abs(value)));
}

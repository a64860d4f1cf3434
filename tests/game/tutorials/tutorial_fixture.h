// Plays tutorial steps as a player does who follows the hand.
#pragma once

#include "engine/motion/tween_values.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/tutorials/tutorial_interaction.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/newcomer.h"

namespace tutorial_test {

using namespace game;

inline std::string current_step()
{
	const TutorialBase* const step = TutorialManager::get_active();
	return step ? step->ClassName() : std::string();
}

inline engine::SceneObject* find_shown(engine::SceneObject& root, std::string_view name)
{
	engine::SceneObject* const found = root.find(name);
	return found && found->active_in_hierarchy() ? found : nullptr;
}

// Waits until the step is current and, if it points at a control, until its hand is there.
inline TutorialBase& wait_for_step(const std::string& name, double seconds = 10)
{
	INFO("waiting for " << name);
	run_until([&] { return current_step() == name; }, seconds);
	const engine::Ref<TutorialBase> step = TutorialManager::get_active();
	if (step->is_a(TutorialInteraction::CLASS_NAME))
		run_until([&] { return find_shown(step->object(), "tap_hand") || find_shown(step->object(), "drag_hand"); }, 3);
	run_for(0.7);
	REQUIRE(current_step() == name);
	return *step;
}

// Returns where the hand's drag starts and ends.
inline std::pair<engine::Vec2, engine::Vec2> way_of(engine::SceneObject& hand)
{
	const auto place_at = [&](float factor) {
		hand.get<engine::TweenValues>()->sample(factor, /*is_finished=*/false);
		return Player::place_of(hand);
	};
	return {place_at(0), place_at(1)};
}

// Makes the gesture that the step shows, or taps anywhere if it shows no hand.
inline void follow_hand(TutorialBase& step)
{
	if (engine::SceneObject* const hand = find_shown(step.object(), "drag_hand")) {
		const auto [from, to] = way_of(*hand);
		Player::drag(from, to, 30);
	} else {
		const engine::SceneObject* const finger = find_shown(step.object(), "tap_hand");
		Player::click(finger ? Player::place_of(*finger) : engine::Vec2{0, -200});
	}
}

inline void play_step(const std::string& name)
{
	TutorialBase& step = wait_for_step(name);
	for (int gesture = 0; gesture < 2 && current_step() == name; ++gesture) {
		if (gesture > 0) run_for(0.7);
		follow_hand(step);
		Player::step(3);
	}
	REQUIRE_MESSAGE(current_step() != name, name);
}

// Taps through the hatch, and through any other screen that follows it, until the habitat is back.
inline void watch_hatch()
{
	REQUIRE(ScreenManager::is_on_stack<ScreenEggHatch>());
	for (int tap = 0; tap < 30 && !ScreenManager::is_active<ScreenHabitat>(); ++tap) {
		run_for(1);
		if (!ScreenManager::is_active<ScreenHabitat>()) Player::click(engine::Vec2{0, -540});
		Player::step(3);
	}
}

inline std::string intro_step(int index) { return "TutorialIntro_0" + std::to_string(index); }

// Plays the intro's steps from `first` up to, but not including, `end`.
inline void play_intro(int first, int end)
{
	for (int index = first; index < end; ++index) {
		play_step(intro_step(index));
		if (index == 1) watch_hatch();
	}
}

} // namespace tutorial_test

// Plays tutorial steps like a player who follows the hand.
#pragma once

#include "engine/motion/tween_values.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/save/save_system.h"
#include "game/tutorials/tutorial_interaction.h"
#include "game/ui/managers/popup_manager.h"
#include "game/util/class_tests.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/ads.h"
#include "tests/support/film.h"
#include "tests/support/newcomer.h"

#include <algorithm>
#include <cstdlib>

namespace tutorial_test {

using namespace game;

inline std::string current_step()
{
	const TutorialBase* const step = TutorialManager::get_active();
	return step ? step->ClassName() : std::string();
}

// Starts at this player level with every chain complete except this one. Call it before any frame is stepped.
inline void start_with_only(const std::string& chain_name, int32_t player_level)
{
	start_with_tutorials();
	for (const std::string_view step : QuibHelper::get_types<TutorialBase>())
		if (TutorialManager::get_chain_name(step) != chain_name)
			SaveSystem::set_bool(TutorialManager::get_save_key(step), true);
	run_until([] { return Main::IsGamePlayable(); });
	PlayerManager::set_Level(player_level);
	CandyManager::refresh();
	// Random boxes would change the board that the test arranges.
	CandyManager::stop_all_coroutines();
	CandyManager::set_IsSpawnReady(false);
}

// Earns the next level and taps through its screens, back to the habitat.
inline void level_up()
{
	const int32_t level = PlayerManager::Level();
	CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_needed(), CurrencySource::Debug);
	run_for(1);
	HUD::Bottom()->on_player_level_up_click();
	for (int tap = 0;
	     tap < 30 && (PlayerManager::Level() == level || !ScreenManager::is_active<ScreenHabitat>()); ++tap) {
		run_for(1);
		if (!ScreenManager::is_active<ScreenHabitat>()) Player::click(engine::Vec2{0, -540});
		Player::step(3);
	}
	REQUIRE(PlayerManager::Level() == level + 1);
}

// Plays from the previous level up to `level`, with every chain complete except this one.
inline void reach_level(int32_t level, const std::string& chain_name)
{
	start_with_only(chain_name, level - 1);
	start_ads();
	habitat_test::start_in_meadow(2);
	PopupManager::dismiss_all();
	REQUIRE(current_step().empty());
	level_up();
}

// Saves a picture if TALLOWICK_FILM names a folder.
inline void shoot(const std::string& name)
{
	if (const char* const path = std::getenv("TALLOWICK_FILM")) Film(path).shoot(name);
}

inline Ptr<Animal> hungry_animal() { return AnimalManager::get_animal_oldest(/*is_on_disk=*/true); }

inline engine::SceneObject* find_shown(engine::SceneObject& root, std::string_view name)
{
	engine::SceneObject* const found = root.find(name);
	return found && found->active_in_hierarchy() ? found : nullptr;
}

// Waits until the step is current and, if it lifts a control, until that and the hand, if it has one, are
// there.
inline TutorialBase& wait_for_step(const std::string& name, double seconds = 10)
{
	INFO("waiting for " << name);
	run_until([&] { return current_step() == name; }, seconds);
	const engine::Ref<TutorialBase> step = TutorialManager::get_active();
	if (step->is_a(TutorialInteraction::CLASS_NAME))
		run_until(
		    [&] {
			    engine::SceneObject& root = step->object();
			    if (!root.find("tap_hand") && !root.find("drag_hand"))
				    return bool(static_cast<const TutorialInteraction&>(*step).TransformTarget());
			    return find_shown(root, "tap_hand") || find_shown(root, "drag_hand");
		    },
		    3);
	run_for(0.7);
	REQUIRE(current_step() == name);
	if (engine::SceneObject* const hand = find_shown(step->object(), "hand")) // also over an enlarged board
		CHECK(hand->world().scale.x == doctest::Approx(step->object().world().scale.x));
	shoot(name);
	return *step;
}

// How dark the game is beneath steps and popups, from 0 to 1. The faint dimmer does not count.
inline float darkness()
{
	return UIManager::Data()->object().child("Dimmer")->get<engine::UIPanel>()->alpha();
}

// Returns whether a visible label of the current step contains the text.
inline bool step_says(const std::string& text)
{
	return std::ranges::any_of(
	    TutorialManager::get_active()->object().all_in_children<engine::UILabel>(/*with_inactive=*/false),
	    [&](const engine::UILabel* label) { return label->text().find(text) != std::string::npos; });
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

// Taps the upper edge, at which no step points.
inline void tap_beside_hand()
{
	Player::click(engine::Vec2{0, 610});
	Player::step(3);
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
	run_until([] { return ScreenManager::is_active<ScreenEggHatch>(); }, 2);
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

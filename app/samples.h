// The sample game in which screenshots of screens and popups are taken.
#pragma once

#include "game/util/arguments.h"

#include <functional>
#include <string>
#include <string_view>

namespace game {

// Each feature adds files of its own:
//	content/samples/saves/<feature>.json      saved values, written before the game starts
//	content/samples/arguments/<Class>.json    the list of plain arguments that the class is shown with
//	app/samples/<feature>.cpp                 state and arguments that need code:
//
//	static const Sample s_state{[] { CurrencyManager::...; }};
//	static const Sample s_popup{PopupReward::CLASS_NAME, [] { return Arguments{make_reward()}; }};
class Sample {
public:
	// Runs once, when the sample game has become playable. The order between files is unspecified.
	explicit Sample(void (*prepare_state)());
	// Runs just before that class is shown, and may also change the game's state. Replaces the class's file
	// of arguments.
	Sample(std::string_view class_name, Arguments (*make_arguments)());

	static bool has_function(const std::string& class_name); // one was registered for that class
	static void write_save();
	// For a sample whose changes would spoil other pictures: `undo` runs before the next piece is prepared.
	static void undo_before_next(std::function<void()> undo);
	static void prepare_state();
	static Arguments arguments_of(const std::string& class_name); // ends with UISource::DebugMenu
};

} // namespace game

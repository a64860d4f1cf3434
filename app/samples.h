// The sample game in which screenshots of screens, popups, toasts, tutorial steps and widgets are taken.
#pragma once

#include "game/enums/ui_source.h"
#include "game/util/arguments.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {
class SceneObject;
}

namespace game {

// Each feature adds files of its own:
//	content/samples/saves/<feature>.json      saved values, written before the game starts
//	content/samples/arguments/<Class>.json    the list of plain arguments that the class is shown with
//	app/samples/<feature>.cpp                 state and arguments that need code:
//
//	static const Sample s_state{[] { CurrencyManager::...; }};
//	static const Sample s_popup{PopupReward::CLASS_NAME, [] { return Arguments{make_reward()}; }};
//
// A widget or fly-off with a `fill` function is drawn on a plain backdrop. One with only a `make_arguments`
// function must be brought into view by that function.
class Sample {
public:
	using Fill = void (*)(engine::SceneObject& piece);

	// Runs once, when the sample game has become playable. The order between files is unspecified.
	explicit Sample(void (*prepare_state)());
	// Runs just before that class is shown, and may also change the game's state. Replaces the class's file
	// of arguments. `fill` runs once the piece is shown. Either may be null.
	Sample(std::string_view class_name, Arguments (*make_arguments)(), Fill fill = nullptr);

	static bool has_function(const std::string& class_name); // one was registered for that class
	static Fill fill_of(const std::string& class_name);      // null if there is none
	static void write_save();
	// For a sample whose changes would spoil other pictures: `undo` runs before the next piece is prepared.
	static void undo_before_next(std::function<void()> undo);
	static void prepare_state();
	static Arguments arguments_of(const std::string& class_name); // ends with UISource::DebugMenu

	// ---- For the samples
	static void run_for(double seconds);
	static void run_until(bool (*is_done)()); // gives up after a minute of game time
	static void start_ads();                  // connects, and waits until videos and the offerwall can be had
};

// The same sample for each of several classes.
template<class... T> struct SampleOfEach {
	SampleOfEach(Arguments (*make_arguments)(), Sample::Fill fill = nullptr)
	{
		(Sample(T::CLASS_NAME, make_arguments, fill), ...);
	}
};

} // namespace game

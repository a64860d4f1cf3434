// Tells a script outside the program what a player would see, so that it can play with the real mouse.
#pragma once

namespace game {

// Prints one line at the start of every frame. It only watches: the game gets no input from it.
//
//	frame=812 screen=ScreenHabitat step=TutorialIntro_04 animals=1 meal=0 candies=2 can_save=0 touch=0
//	hand=270,700
//
// `screen` and `step` are the active screen and tutorial step; `screen` is "-" while the game loads. `meal`
// is the candy level of the last goal that the oldest animal was fed, and `candies` is their number on the
// board. `touch` is 1 while the mouse button is down. `hand` is the window pixel at which the tutorial's hand
// points, followed by a second one if it shows a drag. What is absent is "-".
class Narrator {
public:
	static void start();
};

} // namespace game

// Compares what a player sees and is paid just before the game is closed with the same after the next start.
// A difference means that a value was out of date, or was not saved.
//
//	GameFolder folder;
//	GameFolder restarted;
//	folder.play_and_kill([&] { ...; describe_before_restart(folder.path(), restarted.path()); });
//	restarted.play_and_kill([&] { check_after_restart(restarted.path()); });
#pragma once

#include <string>

// Closes whatever is open, saves, and copies the game's data from `folder` to `restarted`, with a description
// of the game. Also checks that recalculating everything changes nothing. The game's clock stands still from
// then on.
void describe_before_restart(const std::string& folder, const std::string& restarted);
// The second launch calls this before its first frame.
void check_after_restart(const std::string& restarted);

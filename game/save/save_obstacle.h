// What keeps the game from saving, and how to tell the player.
#pragma once

#include <string>

namespace game {

// A cause is a value of errno; 0 means that the game can save.
class SaveObstacle {
public:
	// Writes a file in the save's folder and deletes it. A full disk is no obstacle once there is a save,
	// because each new one takes the room of an older copy.
	static int find();
	static std::string describe(int cause); // in the player's language, with the folder
};

} // namespace game

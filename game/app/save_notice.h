// Tells the player that progress is not being saved.
#pragma once

#include <string>

namespace game {

class SaveNotice {
public:
	// While the last save has failed, opens a popup at the first moment without another one or a lesson.
	// Opens it once, and again only if saving has worked in between.
	static void update();
	static bool IsRead() { return s_is_read; } // The player knows about the present trouble.
	static std::string get_reason();           // the likely one, with the folder of the save

private:
	static inline bool s_is_read = false;
};

} // namespace game

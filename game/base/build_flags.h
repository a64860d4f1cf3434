// The flags that turn the game into a tool for the support staff.
#pragma once

namespace game {

// Both are false in the players' program, which has no way to set them. app/main_support.cpp sets one before
// the game starts.
struct BuildFlags {
	static inline bool IsAdminTool = false;           // the game, with ScreenCloudPatch in its settings
	static inline bool IsCustomerSupportTool = false; // only ScreenCloudPatch; no save is written
};

} // namespace game

// The top HUD's list of quests.
#pragma once

namespace game {

// Placeholder: the widget is not implemented.
class WidgetQuestDisplay {
public:
	static bool IsUnlocked() { return false; }
};

} // namespace game

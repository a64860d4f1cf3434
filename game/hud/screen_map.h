// The map, the first screen.
#pragma once

namespace game {

class ScreenMap {
public:
	static bool IsLoading() { return false; }
};

} // namespace game

// The shop's row that offers a rewarded video.
#pragma once

namespace game {

// Placeholder: the row is not implemented.
class WidgetShopRowVideo {
public:
	static bool IsAvailable() { return false; }
};

} // namespace game

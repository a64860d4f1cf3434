// Panel depths of the UI's layers; higher depths draw on top. A group's dimmer is drawn at the depth just
// below the group's range, which panels of the group beneath must leave free.
#pragma once

namespace engine {

struct PanelDepth {
	struct Range {
		int first;
		int last;
		bool contains(int depth) const { return depth >= first && depth <= last; }
		int dimmer() const { return first - 1; }
	};
	static constexpr Range SCREENS{1, 19};           // shown inside the frame: map, habitat, shop, settings
	static constexpr Range FRAME{20, 49};            // the frame and the board
	static constexpr Range COVERING_SCREENS{50, 99}; // hatching, a new animal, a level gained, rewards
	static constexpr Range POPUPS{100, 149};
	static constexpr Range TUTORIALS{150, 199};
	static constexpr Range LIFTED_COUNTERS{200, 209};
	static constexpr int FLYOFFS_LOW = 210;
	static constexpr int FLYOFFS_HIGH = 230;
	static constexpr int LOADING = 240;
	static constexpr int INPUT_BLOCK = 250;
};

} // namespace engine

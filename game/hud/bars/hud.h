// The frame around the screens: the bar at the bottom with the board, the one at the top, and the toaster.
#pragma once

#include "engine/core/living.h"
#include "game/enums/ui_source.h"

namespace engine {
class SceneObject;
}

namespace game {

class HUDBottom;
class HUDTop;
class UIBase;

// Any of the three parts may be missing and is then skipped.
class HUD {
public:
	static HUDBottom* Bottom();
	static HUDTop* Top();
	static UIBase* Toaster();

	static void setup(UIBase* bottom, UIBase* top, UIBase* toaster, engine::SceneObject* parent);
	static void show(UISource source);
	static void dismiss(UISource source);
	static void refresh();    // refreshes the visible parts
	static bool is_visible(); // true if every part is shown and uncovered
	static void validate_disable_input_requests();

	static void toggle_board_overlay(bool is_visible); // darkens the board
	static bool IsBoardBusy();

private:
	static inline engine::Ref<HUDBottom> s_bottom;
	static inline engine::Ref<HUDTop> s_top;
	static inline engine::Ref<UIBase> s_parts[3];
};

} // namespace game

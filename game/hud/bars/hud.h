// The frame around the screens: the bottom bar with the board, the top bar, and the toaster.
#pragma once

#include "engine/core/routine.h"
#include "engine/objects/living.h"
#include "game/base/scene_node.h"

#include <array>
#include <string_view>

namespace game {

class HUDBottom;
class HUDTop;
class Toaster;
class UIBase;
enum class UISource : int32_t;

// Gives access to the three parts, which are null before setup(), and passes requests on to them in the order
// bottom, top, toaster. A part is active while it is shown or its show is in progress.
class HUD {
public:
	static HUDBottom* Bottom();
	static HUDTop* Top();
	static game::Toaster* Toaster();

	static void setup(HUDBottom* hud_bottom, HUDTop* hud_top, game::Toaster* toaster,
	                  engine::SceneObject* parent);
	static void show(UISource source);
	static void dismiss(UISource source);
	static void refresh();    // skips parts that are not idle
	static bool is_visible(); // true if all parts are idle and none is occluded
	template<class T> static bool is_active() { return is_active(T::CLASS_NAME); }

	// ---- Input locks of the active parts; see Mutex for the kinds of request
	static void disable_input(SceneNode requester);
	static void disable_input(const engine::Component* requester, engine::RoutineHandle routine);
	static void enable_input(SceneNode requester);
	static void enable_input(const engine::Component* requester, engine::RoutineHandle routine);
	static void validate_disable_input_requests();

	// ---- Shortcuts to the bottom bar that tolerate its absence
	static void toggle_board_overlay(bool is_visible);
	static bool IsBoardBusy();

private:
	static std::array<UIBase*, 3> parts();
	static bool is_active(std::string_view class_name);

	static inline engine::Ref<HUDBottom> s_bottom;
	static inline engine::Ref<HUDTop> s_top;
	static inline engine::Ref<game::Toaster> s_toaster;
};

} // namespace game

// Opens, touches and reads the interface of the running game as a player does. Hidden buttons and labels do
// not count.
#pragma once

#include "game/base/scene_node.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/support/game_run.h"

#include <concepts>
#include <doctest/doctest.h>
#include <iosfwd>
#include <string>
#include <string_view>

namespace engine {
class UIButton;
}

// A scene object or a component, given by pointer, Ref or reference.
struct Piece : game::SceneNode {
	using SceneNode::SceneNode;
	Piece(engine::SceneObject& object) : SceneNode(&object) {}
	Piece(const engine::Component& component) : SceneNode(&component) {}
};

// Returns the first visible button that calls the action, such as "on_claim_click", of the piece or of a
// piece inside it. Returns null if there is none.
engine::UIButton* find_button(Piece piece, std::string_view action);

// Touches that button, then runs the game on for `seconds`. Fails the test if there is no such button.
void tap(Piece piece, std::string_view action, double seconds = 0);

// Whether a label with the wanted text was found. A failed check prints all visible texts of the piece.
struct LabelSearch {
	Piece piece;
	bool is_found;

	operator bool() const { return is_found; }
	friend std::ostream& operator<<(std::ostream& out, const LabelSearch& search);
};

LabelSearch shows(Piece piece, std::string_view text);    // a label inside has exactly this text
LabelSearch mentions(Piece piece, std::string_view part); // a label inside contains this

// Waits until the popup or screen is open and has come to rest. Never returns null.
template<class T> T* wait_for()
{
	INFO("waiting for ", std::string(T::CLASS_NAME));
	if constexpr (std::derived_from<T, game::PopupBase>) {
		run_until([] { return game::PopupManager::is_active<T>(); });
		run_for(0.5);
		REQUIRE(game::PopupManager::get<T>());
		return game::PopupManager::get<T>();
	} else {
		run_until(
		    [] { return game::ScreenManager::is_idle<T>() && !game::ScreenManager::is_any_transitioning(); });
		run_for(0.5);
		REQUIRE(game::ScreenManager::get<T>());
		return game::ScreenManager::get<T>();
	}
}

// Shows the popup or screen, which may be a dormant one, and waits for it. Its source is the debug menu
// unless the arguments name another.
template<class T> T* open(game::Arguments arguments = {})
{
	arguments.emplace_back(game::UISource::DebugMenu);
	game::UITemplateManager::register_dormant<T>();
	if constexpr (std::derived_from<T, game::PopupBase>)
		game::PopupManager::show<T>(arguments);
	else
		game::ScreenManager::show<T>(arguments);
	return wait_for<T>();
}

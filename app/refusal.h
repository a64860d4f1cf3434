// The window that says why the game does not start.
#pragma once

#include "engine/objects/component.h"

#include <string>

namespace engine {
class UILabel;
}

namespace game {

class Refusal : public engine::Component {
	COMPONENT(Refusal, engine::Component)
	FIELDS(m_label_reason)
	ACTIONS(on_close_click)

	// Returns when the player has closed the window. Without a display it returns at once. Nothing else of
	// the game may have been started.
	static void show(const std::string& reason);

	void on_close_click();

private:
	engine::Ref<engine::UILabel> m_label_reason;
};

} // namespace game

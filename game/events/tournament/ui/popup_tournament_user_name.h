// Asks for the name under which the player appears on the leaderboard. Dormant.
#pragma once

#include "game/ui/base/popup_base.h"

namespace engine {
class UIInput;
}

namespace game {

// It only stores the name. TournamentManager enrolls the player when the confirm button has dismissed it.
class PopupTournamentUserName : public PopupBase {
	COMPONENT(PopupTournamentUserName, PopupBase)
	FIELDS(m_input)
	ACTIONS(on_confirm_click, on_input_changed, on_input_selected)

	void show(const Arguments& arguments) override;
	void on_confirm_click();
	void on_input_changed();
	void on_input_selected();

private:
	engine::Ref<engine::UIInput> m_input;
};

} // namespace game

// Lists the species that only tournaments award. Dormant, and there is no such species.
#pragma once

#include "game/ui/lists/popup_scrollable.h"

namespace game {

class PopupAnimalTournament : public PopupScrollable {
	COMPONENT(PopupAnimalTournament, PopupScrollable)
	FIELDS(m_label_timer, m_display_empty)

	void refresh() override;

protected:
	ScrollViewLayout::Entries get_data() override;
	double get_timer_seconds(Label label) override;

private:
	Label m_label_timer;
	engine::Ref<engine::SceneObject> m_display_empty;
};

} // namespace game

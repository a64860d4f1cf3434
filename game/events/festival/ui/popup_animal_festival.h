// Lists the species that the gacha offers only during festivals. Dormant, and no species is such.
#pragma once

#include "game/ui/lists/popup_scrollable.h"

namespace game {

class PopupAnimalFestival : public PopupScrollable {
	COMPONENT(PopupAnimalFestival, PopupScrollable)
	FIELDS(m_label_timer)

	void refresh() override;

protected:
	ScrollViewLayout::Entries get_data() override;
	double get_timer_seconds(Label label) override;

private:
	Label m_label_timer;
};

} // namespace game

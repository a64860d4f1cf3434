// The player's level; a click shows what the next ones give.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class WidgetPlayer : public WidgetBase {
	COMPONENT(WidgetPlayer, WidgetBase)
	FIELDS(m_label_level)
	ACTIONS(on_click)

	void on_click();
	void refresh() override;
	void set_level(int32_t level);
	void set_level_from_xp(double xp);

private:
	engine::Ref<engine::UILabel> m_label_level;
};

} // namespace game

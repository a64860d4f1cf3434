// A button that leads to the offerwall, or to the points that wait to be collected.
#pragma once

#include "game/enums/incent_type.h"
#include "game/ui/base/widget_base.h"

namespace game {

class WidgetOfferwall : public WidgetBase {
	COMPONENT(WidgetOfferwall, WidgetBase)
	FIELDS(m_display_default, m_display_points, m_label_points)
	ACTIONS(on_offerwall_click)

	void populate(game::IncentType type); // Invalid dismisses the widget
	void refresh() override;
	game::IncentType IncentType() const { return m_incent_type; }
	void on_offerwall_click();

protected:
	void add_listeners() override;

private:
	engine::Ref<engine::SceneObject> m_display_default;
	engine::Ref<engine::SceneObject> m_display_points;
	Label m_label_points;
	game::IncentType m_incent_type = game::IncentType::Invalid;
};

} // namespace game

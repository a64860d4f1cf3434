// A tab button. Selecting it deselects the other tabs under the same parent.
#pragma once

#include "game/enums/alert_type.h"
#include "game/enums/system_type.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

class WidgetAlertType;

class WidgetButtonSelection : public WidgetButton {
	COMPONENT(WidgetButtonSelection, WidgetButton)
	FIELDS(m_widgets_alert_type, m_system_type, m_display_selected, m_label_level, m_is_suppressed_on_click,
	       m_is_selected)

	static inline engine::Event<WidgetButtonSelection*> on_widget_button_selection_event;

	bool IsSelected() const { return m_is_selected; }
	void set_selected(bool is_selected); // raises the selection event if the value changes
	game::AlertType AlertType() const;   // type of its first active badge

	void on_click() override;
	void refresh() override;

protected:
	void add_listeners() override;
	void on_enable() override;

private:
	void on_widget_button_selection_listener(WidgetButtonSelection* other);

	std::vector<engine::Ref<WidgetAlertType>> m_widgets_alert_type;
	SystemType m_system_type = SystemType::Invalid; // the feature that the tab opens
	engine::Ref<engine::SceneObject> m_display_selected;
	engine::Ref<engine::UILabel> m_label_level; // shows the level that unlocks the feature
	bool m_is_suppressed_on_click = false;      // a click suppresses the badge for this session
	bool m_is_selected = false;
};

} // namespace game

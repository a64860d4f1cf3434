// One tab of several: those beside it, on the same parent, give way when it is selected.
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
	void set_selected(bool is_selected); // and tells, when that changes it
	game::AlertType AlertType() const;   // of its first badge that is active

	void on_click() override;
	void refresh() override;

protected:
	void add_listeners() override;
	void on_enable() override;

private:
	void on_widget_button_selection_listener(WidgetButtonSelection* other);

	std::vector<engine::Ref<WidgetAlertType>> m_widgets_alert_type;
	SystemType m_system_type = SystemType::Invalid; // what the tab leads to
	engine::Ref<engine::SceneObject> m_display_selected;
	engine::Ref<engine::UILabel> m_label_level; // that unlocks it
	bool m_is_suppressed_on_click = false;      // its badge, for this session
	bool m_is_selected = false;
};

} // namespace game

// Base of the animal cards that the player can select.
#pragma once

#include "game/habitat_ui/collection/widget_animal_info.h"

namespace game {

// A selecting screen derives its own card and overrides the three queries.
class WidgetAnimalSelect : public WidgetAnimalInfo {
	COMPONENT(WidgetAnimalSelect, WidgetAnimalInfo)
	FIELDS(m_display_selected, m_display_valid)

	static inline engine::Event<WidgetAnimalSelect*> on_widget_animal_select_click_event;
	static inline engine::Event<WidgetAnimalSelect*> on_widget_animal_select_change_event;

	virtual bool is_selected() const { return false; }
	virtual bool is_valid() const { return false; }
	virtual bool is_selectable(std::string& error_message) const;

	void refresh() override;
	void on_click() override;

private:
	engine::Ref<engine::SceneObject> m_display_selected;
	engine::Ref<engine::SceneObject> m_display_valid;
};

} // namespace game

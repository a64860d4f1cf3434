// The menu that opens when the player taps an animal.
#pragma once

#include "game/habitat_ui/habitat/widget_animal_overlay.h"

namespace game {

class WidgetAnimalInfo;

// Shows the animal's card and leads to its page. Almost anything else that happens closes it.
class WidgetAnimalRadial : public WidgetAnimalOverlay {
	COMPONENT(WidgetAnimalRadial, WidgetAnimalOverlay)
	FIELDS(m_widget_animal_info, m_display_background, m_screen_padding, m_offset_back_row)
	ACTIONS(on_dismiss_click, on_info_click)

	static inline engine::Event<WidgetAnimalRadial*> on_widget_animal_radial_show_event;
	static inline engine::Event<WidgetAnimalRadial*> on_widget_animal_radial_dismiss_event;

	void on_dismiss_click() { dismiss(); }
	void on_info_click();

protected:
	void add_listeners() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	void update_position() override;

private:
	void on_widget_animal_radial_show_listener(WidgetAnimalRadial* radial);

	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
	engine::Ref<engine::SceneObject> m_display_background;
	// Least distance of the menu's middle from either side, as a fraction of the view's width.
	float m_screen_padding = 0;
	engine::Vec3 m_offset_back_row; // Added for an animal of the back row, in units of the view.
};

} // namespace game

// Shows one perk: its name, description, value and two icons.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace game {

class PerkDefinition;
class WidgetImage;

class WidgetPerkInfo : public WidgetBase {
	COMPONENT(WidgetPerkInfo, WidgetBase)
	FIELDS(m_label_name, m_label_description, m_label_value, m_widgets_image_type, m_widgets_image_area,
	       m_widget_image)
	ACTIONS(on_dismiss_click)

	static inline engine::Event<WidgetPerkInfo*> on_widget_perk_info_show_event;
	static inline engine::Event<WidgetPerkInfo*> on_widget_perk_info_dismiss_event;

	const Ptr<PerkDefinition>& Definition() const { return m_definition; }
	void populate(Ptr<PerkDefinition> definition); // Null dismisses the widget.
	void refresh() override;
	void on_dismiss_click() { dismiss(); }

	// The icon of what a perk changes, and the icon of where it applies.
	static std::string get_sprite_name_type(const PerkDefinition& definition);
	static std::string get_sprite_name_area(const PerkDefinition& definition);

protected:
	void on_wake() override;
	void send_events_on_show() override { on_widget_perk_info_show_event(this); }
	void send_events_on_dismiss() override { on_widget_perk_info_dismiss_event(this); }

private:
	Label m_label_name;
	Label m_label_description;
	Label m_label_value;
	List<WidgetImage> m_widgets_image_type;
	List<WidgetImage> m_widgets_image_area;
	engine::Ref<WidgetImage> m_widget_image; // Serves as the area image if that list is empty.
	Ptr<PerkDefinition> m_definition;
};

} // namespace game

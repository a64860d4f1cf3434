// An alert badge that tells the player that something needs attention.
#pragma once

#include "game/enums/alert_type.h"
#include "game/ui/widgets/widget_enum_display.h"

namespace game {

// Watches several kinds of alert and shows the first that is active.
class WidgetAlertType : public WidgetEnumDisplay<AlertType> {
	class Display : public EnumDisplay<AlertType> {
		RECORD(Display, EnumDisplayBase)
		FIELDS(m_alert_types, m_is_bang_for_one, m_is_bang_for_all)
		const std::vector<game::AlertType>& Values() const override { return m_alert_types; }
		using EnumDisplay::set_text;
		void set_text(game::AlertType value) override { set_text(build_text(value)); }
		std::string build_text(game::AlertType value) const; // the alert count, or "!"

	private:
		std::vector<game::AlertType> m_alert_types;
		bool m_is_bang_for_one = false;
		bool m_is_bang_for_all = false;
	};

	COMPONENT(WidgetAlertType, WidgetEnumDisplay<game::AlertType>)
	FIELDS(m_alert_types, m_alert_type, m_displays)

	game::AlertType AlertType() const { return m_alert_type; }
	void populate(game::AlertType type);
	void refresh() override;

protected:
	void add_listeners() override;
	std::vector<EnumDisplay<game::AlertType>*> Displays() override { return all_of(m_displays); }
	void cache_value() override { m_value = m_alert_type; }

private:
	void on_alert_active_listener(game::AlertType, int32_t) { refresh(); }

	std::vector<game::AlertType> m_alert_types; // the most important first
	game::AlertType m_alert_type = game::AlertType::Invalid;
	std::vector<Display> m_displays;
};

} // namespace game

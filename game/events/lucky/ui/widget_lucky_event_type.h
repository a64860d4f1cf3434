// Shows which timed lucky event is running.
#pragma once

#include "game/enums/lucky_event_type.h"
#include "game/ui/widgets/widget_enum_display.h"

namespace game {

// Supplies the base widget with its displays, each of which carries a list of lucky event types
// rather than a single one, so one display can serve several types. The base reads that list
// through Values and gets the displays through Displays.
class WidgetLuckyEventType : public WidgetEnumDisplay<LuckyEventType> {
	class Display : public EnumDisplay<LuckyEventType> {
		RECORD(Display, EnumDisplayBase)
		FIELDS(m_lucky_event_types)
		const std::vector<LuckyEventType>& Values() const override { return m_lucky_event_types; }

	private:
		std::vector<LuckyEventType> m_lucky_event_types;
	};

	COMPONENT(WidgetLuckyEventType, WidgetEnumDisplay<LuckyEventType>)
	FIELDS(m_displays)

protected:
	std::vector<EnumDisplay<LuckyEventType>*> Displays() override { return all_of(m_displays); }
	void cache_value() override { m_value = LuckyEventType::Invalid; }

private:
	std::vector<Display> m_displays;
};

} // namespace game

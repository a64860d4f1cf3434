// Enum displays for the type of a candy box and the source of a candy.
#pragma once

#include "game/enums/candy_box_type.h"
#include "game/enums/candy_source.h"
#include "game/ui/widgets/widget_enum_display.h"

namespace game {

class WidgetCandyBoxType : public WidgetEnumDisplay<CandyBoxType> {
	class Display : public EnumDisplay<CandyBoxType> {
		RECORD(Display, EnumDisplayBase)
		FIELDS(m_candy_box_types)
		const std::vector<CandyBoxType>& Values() const override { return m_candy_box_types; }

	private:
		std::vector<CandyBoxType> m_candy_box_types;
	};

	COMPONENT(WidgetCandyBoxType, WidgetEnumDisplay<CandyBoxType>)
	FIELDS(m_displays)

protected:
	std::vector<EnumDisplay<CandyBoxType>*> Displays() override { return all_of(m_displays); }
	void cache_value() override { m_value = INVALID; }

private:
	std::vector<Display> m_displays;
};

class WidgetCandySource : public WidgetEnumDisplay<CandySource> {
	class Display : public EnumDisplay<CandySource> {
		RECORD(Display, EnumDisplayBase)
		FIELDS(m_candy_sources)
		const std::vector<CandySource>& Values() const override { return m_candy_sources; }

	private:
		std::vector<CandySource> m_candy_sources;
	};

	COMPONENT(WidgetCandySource, WidgetEnumDisplay<CandySource>)
	FIELDS(m_displays)

protected:
	std::vector<EnumDisplay<CandySource>*> Displays() override { return all_of(m_displays); }
	void cache_value() override { m_value = INVALID; }

private:
	std::vector<Display> m_displays;
};

} // namespace game

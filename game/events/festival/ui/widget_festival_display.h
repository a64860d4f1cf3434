// Shows a text and the festival's decorations, in the states of the festival that its displays name.
#pragma once

#include "game/enums/feature_state.h"
#include "game/events/festival/ui/decoration_attach_point.h"
#include "game/ui/widgets/widget_enum_display.h"

namespace game {

class WidgetFestivalDisplay : public WidgetEnumDisplay<FeatureState> {
	class Display : public EnumDisplay<FeatureState> {
		RECORD(Display, EnumDisplayBase)
		FIELDS(m_feature_states, m_decorations)
		const std::vector<FeatureState>& Values() const override { return m_feature_states; }
		const std::vector<Ptr<DecorationAttachPoint>>& Decorations() const { return m_decorations; }

	private:
		std::vector<FeatureState> m_feature_states;
		std::vector<Ptr<DecorationAttachPoint>> m_decorations;
	};

	COMPONENT(WidgetFestivalDisplay, WidgetEnumDisplay<FeatureState>)
	FIELDS(m_displays)

	void populate(const std::string& text = {}); // An empty text leaves the labels as they are.
	void refresh() override;                     // follows the state; does not load the decorations again

protected:
	std::vector<EnumDisplay<FeatureState>*> Displays() override { return all_of(m_displays); }
	void cache_value() override {}
	void add_listeners() override;
	void on_enable() override;
	void on_disable() override;

private:
	void load_decorations();

	std::vector<Display> m_displays;
};

} // namespace game

// Shows an enum value by activating the displays that are assigned to it.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/ui/widgets/enum_display.h"

namespace game {

// Derived widgets write COMPONENT(WidgetRarity, WidgetEnumDisplay<Rarity>).
template<class T> class WidgetEnumDisplay : public WidgetBase {
public:
	static constexpr T INVALID = T(-1);

	// An empty `text` shows the value's display name. INVALID dismisses all displays but not the widget
	// itself.
	void populate(T value, const std::string& text = {})
	{
		m_text = text;
		m_value = value;
		if (value == INVALID) return dismiss_all();
		for (EnumDisplay<T>* const display : Displays()) display->show(value, text);
		// Showing an idle widget below a hidden parent refreshes it at once, and a refresh may populate it.
		if (!IsIdle() || object().active_in_hierarchy()) show();
	}
	EnumDisplay<T>* get(T value)
	{
		for (EnumDisplay<T>* const display : Displays())
			if (display->contains(value)) return display;
		return nullptr;
	}
	void dismiss_all()
	{
		for (EnumDisplay<T>* const display : Displays()) display->dismiss();
	}

protected:
	virtual std::vector<EnumDisplay<T>*> Displays() = 0;
	virtual void cache_value() = 0; // sets m_value to the authored value
	template<class Display> static std::vector<EnumDisplay<T>*> all_of(std::vector<Display>& displays)
	{
		std::vector<EnumDisplay<T>*> all;
		for (Display& display : displays) all.push_back(&display);
		return all;
	}

	void on_wake() override
	{
		if (m_value == INVALID) cache_value(); // A value that populate() has set already stays.
		WidgetBase::on_wake();
	}
	void on_enable() override
	{
		WidgetBase::on_enable();
		if (m_value != INVALID) populate(m_value, std::string(m_text));
	}
	void on_disable() override
	{
		WidgetBase::on_disable();
		dismiss_all();
	}

	T m_value = INVALID;
	std::string m_text;
};

} // namespace game

// Shows one value of an enumeration by the displays that stand for it.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/ui/widgets/enum_display.h"

namespace game {

// Derived widgets write COMPONENT(WidgetRarity, WidgetEnumDisplay<Rarity>).
template<class T> class WidgetEnumDisplay : public WidgetBase {
public:
	static constexpr T INVALID = T(-1);

	// An empty text shows what the value is called. With INVALID nothing is left of the displays, but the
	// widget stays as it is.
	void populate(T value, const std::string& text = {})
	{
		m_text = text;
		m_value = value;
		if (value == INVALID) return dismiss_all();
		for (EnumDisplay<T>* const display : Displays()) display->show(value, text);
		show();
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
	virtual void cache_value() = 0; // m_value as it was authored
	template<class Display> static std::vector<EnumDisplay<T>*> all_of(std::vector<Display>& displays)
	{
		std::vector<EnumDisplay<T>*> all;
		for (Display& display : displays) all.push_back(&display);
		return all;
	}

	void on_wake() override
	{
		if (m_value == INVALID) cache_value(); // else it was populated while it was hidden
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

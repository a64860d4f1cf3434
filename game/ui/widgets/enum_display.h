// A group of objects, labels and tweens that a widget shows for certain enum values.
#pragma once

#include "engine/values/value.h"
#include "game/base/definition_base.h"

#include <algorithm>
#include <string>
#include <vector>

namespace engine {
class Tween;
class UILabel;
} // namespace engine

namespace game {

class TweenController;

class EnumDisplayBase : public DefinitionBase {
	RECORD(EnumDisplayBase, DefinitionBase)
	FIELDS(m_tweens, m_tween_controllers, m_labels, m_targets)

	std::string DisplayName() const override { return "Display"; }
	virtual void set_text(const std::string& text);
	void set_loc(const std::string& localization_key, const engine::ValueList& arguments = {});
	void dismiss();

protected:
	void show_targets();
	bool has_labels() const { return !m_labels.empty(); }

private:
	std::vector<engine::Ref<engine::Tween>> m_tweens;
	std::vector<engine::Ref<TweenController>> m_tween_controllers;
	std::vector<engine::Ref<engine::UILabel>> m_labels;
	std::vector<engine::Ref<engine::SceneObject>> m_targets; // active while this display is shown
};

// Derived records write RECORD(Display, EnumDisplayBase) and have a field for their values.
template<class T> class EnumDisplay : public EnumDisplayBase {
public:
	virtual const std::vector<T>& Values() const = 0; // the values it is shown for
	bool contains(T value) const { return std::ranges::find(Values(), value) != Values().end(); }
	using EnumDisplayBase::set_text;
	virtual void set_text(T /*value*/) {} // sets the labels to the value's display name

	// Dismisses the display if `value` is not in Values().
	void show(T value, const std::string& text)
	{
		if (!contains(value)) return dismiss();
		show_targets();
		if (has_labels()) text.empty() ? set_text(value) : set_text(text);
	}
};

} // namespace game

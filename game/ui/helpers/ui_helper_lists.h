// Applies one operation to a list of widgets. Null widgets are skipped.
#pragma once

#include "engine/objects/living.h"
#include "game/base/scene_helpers.h"

#include <vector>

namespace game {

class WidgetButton;

namespace UIHelper {

using engine::Ref;

// Passes the data to populate() of each widget:
//	UIHelper::populate(m_widgets_egg_info, egg);
template<class W, class... A> void populate(const std::vector<Ref<W>>& widgets, const A&... data)
{
	for (const Ref<W>& widget : widgets)
		if (widget) widget->populate(data...);
}

// Gives widget i the item data[i], or a default-constructed item if `data` is too short.
template<class W, class T> void populate_each(const std::vector<Ref<W>>& widgets, const std::vector<T>& data)
{
	for (size_t i = 0; i < widgets.size(); ++i)
		if (widgets[i]) widgets[i]->populate(i < data.size() ? data[i] : T());
}

// For animal widgets, which show a silhouette while hidden. populate_animals() can turn that off.
template<class W> void toggle_hidden(const std::vector<Ref<W>>& widgets, bool is_hidden)
{
	for (const Ref<W>& widget : widgets)
		if (widget) widget->toggle_hidden(is_hidden);
}
template<class W, class T>
void populate_animals(const std::vector<Ref<W>>& widgets, const T& animal, bool is_hidden_disabled)
{
	populate(widgets, animal);
	if (is_hidden_disabled) toggle_hidden(widgets, false);
}
template<class W, class AnimalType>
W* get_active(const std::vector<Ref<W>>& widgets, AnimalType type, bool is_active_in_hierarchy)
{
	for (const Ref<W>& widget : widgets)
		if (QuibHelper::is_active(widget, is_active_in_hierarchy) && widget->AnimalType() == type)
			return widget.get();
	return nullptr;
}

template<class W> void dismiss(const std::vector<Ref<W>>& widgets, bool is_tween_skipped = false)
{
	for (const Ref<W>& widget : widgets)
		if (widget) widget->dismiss(is_tween_skipped);
}
template<class W> void refresh(const std::vector<Ref<W>>& widgets)
{
	for (const Ref<W>& widget : widgets)
		if (widget) widget->refresh();
}
template<class W> void reset(const std::vector<Ref<W>>& widgets) // for reward widgets
{
	for (const Ref<W>& widget : widgets)
		if (widget) widget->reset();
}
// Pauses currency counters while fly-offs travel to them.
template<class W>
void pause(const std::vector<Ref<W>>& widgets, const engine::Component* requester, float pull_delay)
{
	for (const Ref<W>& widget : widgets)
		if (widget) widget->pause(requester, pull_delay);
}
template<class W> void unpause(const std::vector<Ref<W>>& widgets, const engine::Component* requester)
{
	for (const Ref<W>& widget : widgets)
		if (widget) widget->unpause(requester);
}

void set_available(const std::vector<Ref<WidgetButton>>& buttons, bool is_available);
bool is_any_available(const std::vector<Ref<WidgetButton>>& buttons);

} // namespace UIHelper
} // namespace game

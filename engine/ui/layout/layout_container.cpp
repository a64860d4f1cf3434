#include "engine/ui/layout/layout_container.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/widget.h"

namespace engine {

// The widget may have looked for its container before this one was added.
void UILayoutContainer::on_wake()
{
	if (const Ref<UIWidget> widget = object().get<UIWidget>()) widget->parent_has_changed();
}

void UILayoutContainer::on_enable()
{
	m_dirty_counter = DIRTY_COUNT;
	update();
}

void UILayoutContainer::on_frame(float) { update(); }

void UILayoutContainer::update()
{
	Reposition();
	if (m_dirty_counter-- > 1) return;
	m_dirty_counter = 0;
	set_enabled(false);
}

void UILayoutContainer::repositionNow(bool is_asked)
{
	if (!is_asked) return;
	m_dirty_counter = DIRTY_COUNT;
	set_enabled(true);
}

void UILayoutContainer::set_loose(bool is_loose)
{
	m_is_loose = is_loose;
	if (is_loose) set_enabled(false);
}

void UILayoutContainer::Reposition()
{
	if (const Ref<UIWidget> widget = object().get<UIWidget>()) widget->layout_changed();
	arrange(true);
}

std::vector<UIWidget*> UILayoutContainer::items() const
{
	std::vector<UIWidget*> all;
	for (const auto& child : object().children())
		if (child->active_self())
			if (const Ref<UIWidget> widget = child->get<UIWidget>()) all.push_back(widget.get());
	return all;
}

} // namespace engine

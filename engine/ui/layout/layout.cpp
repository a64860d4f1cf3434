#include "engine/ui/layout/layout.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/find_component.h"
#include "engine/ui/layout/layout_container.h"
#include "engine/ui/panel.h"
#include "engine/ui/widget.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

std::vector<Ref<UIWidget>>& requests()
{
	static std::vector<Ref<UIWidget>> all;
	return all;
}

// The container that positions the widget instead of its anchors.
UILayoutContainer* container_of(const UIWidget& widget)
{
	const UIWidget* const above = widget.above();
	return above && &above->object() == widget.object().parent() ? above->container() : nullptr;
}

bool is_arranged(const UIWidget& widget)
{
	const UILayoutContainer* const container = container_of(widget);
	return container && !container->is_loose();
}

// The rectangle available to the widget, in its parent's space. A parent without a widget acts as a point
// with as much room around it as the nearest ancestor widget has.
Rect surroundings(const UIWidget& widget)
{
	const UIWidget* const above = widget.above();
	if (!above) return {};
	if (&above->object() == widget.object().parent()) return above->rect();
	return {-above->width() / 2, -above->height() / 2, above->width(), above->height()};
}

Rect rect_of(const UIEdge& edge, const UIWidget& widget, const Rect& parent)
{
	const Ref<UIWidget> target = edge.target ? edge.target->get<UIWidget>() : nullptr;
	const SceneObject* const inside = widget.object().parent();
	if (!target || !inside || edge.target.get() == inside) return parent;
	const Rect rect = target->rect();
	const Pose &from = target->object().world(), &to = inside->world();
	const Vec3 low = to.apply_inverse(from.apply({rect.x, rect.y}));
	const Vec3 high = to.apply_inverse(from.apply({rect.x + rect.width, rect.y + rect.height}));
	return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// One axis of a widget: where it begins, and its length.
struct Span {
	float begin, length;
};

struct HeldAt {
	bool is_held;
	float at;
};

HeldAt find(const UIEdge& edge, Span target)
{
	return {edge.is_held, target.begin + edge.relative * target.length + edge.absolute};
}

Span fit(Span parent, HeldAt low, HeldAt high, float wanted, bool fills)
{
	if (fills && !low.is_held) low.at = parent.begin;
	if (fills && !high.is_held) high.at = parent.begin + parent.length;
	if (fills || (low.is_held && high.is_held)) return {low.at, std::max(high.at - low.at, 0.f)};
	if (low.is_held) return {low.at, wanted};
	if (high.is_held) return {high.at - wanted, wanted};
	return {parent.begin + (parent.length - wanted) / 2, wanted};
}

// Shortens one axis of a square widget to `length`. An axis that is anchored at one end stays there; any
// other is centred in the span.
Span shorten(Span span, bool holds_low, bool holds_high, float length)
{
	const float rest = span.length - length;
	return {span.begin + (holds_low == holds_high ? rest / 2 : holds_low ? 0 : rest), length};
}

// Collects the object's own widget, or else the topmost widgets among its descendants.
void collect_outermost(SceneObject& object, std::vector<Ref<UIWidget>>& found)
{
	if (const Ref<UIWidget> widget = object.get<UIWidget>()) return found.push_back(widget);
	for (const auto& child : object.children()) collect_outermost(*child, found);
}

} // namespace

void UILayout::request(UIWidget& widget)
{
	UIWidget* top = &widget;
	top->m_needs_layout = true;
	while (is_arranged(*top)) {
		top = top->above();
		top->m_needs_layout = true;
		if (top->m_width_from != UIWidget::SizeFrom::Content &&
		    top->m_height_from != UIWidget::SizeFrom::Content)
			break;
	}
	requests().push_back(top);
}

void UILayout::update()
{
	// Layout may request more layout, so the number of passes is limited.
	for (int round = 0; round < 4 && !requests().empty(); ++round)
		for (const Ref<UIWidget>& widget : std::exchange(requests(), {}))
			if (widget && widget->is_enabled() && widget->m_needs_layout) place(*widget);
}

void UILayout::update(UIWidget& widget)
{
	widget.m_needs_layout = true;
	place(widget);
}

bool UILayout::is_at_home(const UIWidget& widget)
{
	return !widget.m_home || (widget.above() && widget.m_home->above == widget.above()->id() &&
	                          widget.m_home->parent == widget.object().parent()->id());
}

void UILayout::move_keeping_place(SceneObject& object, SceneObject& parent)
{
	std::vector<Ref<UIWidget>> widgets;
	collect_outermost(object, widgets);
	std::erase_if(widgets, [](const auto& widget) {
		return !widget->is_anchored() || !widget->above() || widget->m_placed_in == Id{};
	});
	for (const auto& widget : widgets)
		if (is_at_home(*widget))
			widget->m_home = {widget->object().parent()->id(), widget->above()->id(),
			                  container_of(*widget) ? widget->rect() : surroundings(*widget)};

	const Vec3 before = object.position();
	object.set_parent(parent);
	for (const auto& widget : widgets) {
		if (!widget) continue;
		if (&widget->object() == &object) widget->m_place += (object.position() - before).xy();
		place(*widget, /*keeps_place=*/true);
		if (is_arranged(*widget)) request(*widget);
	}
}

void UILayout::place(UIWidget& widget, bool keeps_place)
{
	if (is_arranged(widget)) return lay_out_content(widget);
	if (!widget.above() || container_of(widget)) { // no parent widget, or its container leaves it to code
		Vec2 size = widget.wanted_size();
		if (widget.m_width_from == UIWidget::SizeFrom::Parent) size.x = widget.width();
		if (widget.m_height_from == UIWidget::SizeFrom::Parent) size.y = widget.height();
		widget.resize(size);
		return lay_out_content(widget);
	}

	const bool has_new_parent = widget.take_new_parent();
	if (is_at_home(widget) || (has_new_parent && !keeps_place)) widget.m_home.reset();
	const Rect parent = widget.m_home ? widget.m_home->surroundings : surroundings(widget);
	const auto across = [&](const UIEdge& edge) {
		const Rect rect = rect_of(edge, widget, parent);
		return find(edge, {rect.x, rect.width});
	};
	const auto up = [&](const UIEdge& edge) {
		const Rect rect = rect_of(edge, widget, parent);
		return find(edge, {rect.y, rect.height});
	};
	const HeldAt left = across(widget.m_left), right = across(widget.m_right), bottom = up(widget.m_bottom),
	             top = up(widget.m_top);

	// Labels shrink rather than overflow, but the content of a clipping panel may be larger than the panel.
	const bool is_limited = !dynamic_cast<UIPanel*>(widget.above());
	const float room = parent.width - (left.is_held ? left.at - parent.x : 0) -
	                   (right.is_held ? parent.x + parent.width - right.at : 0);
	const bool fills_width = widget.m_width_from == UIWidget::SizeFrom::Parent,
	           fills_height = widget.m_height_from == UIWidget::SizeFrom::Parent;
	const Vec2 limit{is_limited ? std::max(room, 0.f) : 0, 0};
	Vec2 wanted = widget.wanted_size(limit);
	if (is_limited && widget.container() && widget.m_width_from == UIWidget::SizeFrom::Content)
		wanted.x = std::min(wanted.x, std::max(room, 0.f));
	Span x = fit({parent.x, parent.width}, left, right, wanted.x, fills_width);
	if (x.length != widget.width() && widget.m_height_from == UIWidget::SizeFrom::Content) {
		widget.resize({x.length, widget.height()});
		wanted.y = widget.wanted_size(limit).y; // A text wraps at its new width.
	}
	Span y = fit({parent.y, parent.height}, bottom, top, wanted.y, fills_height);
	if (widget.m_is_square && fills_width && fills_height) {
		const float side = std::min(x.length, y.length);
		x = shorten(x, left.is_held, right.is_held, side);
		y = shorten(y, bottom.is_held, top.is_held, side);
	}

	const Vec2 size{x.length, y.length};
	Vec2 place = Vec2{x.begin, y.begin} + widget.m_pivot * size + widget.m_move;
	if (keeps_place && widget.m_home) {
		widget.m_home->surroundings.x += widget.m_place.x - place.x;
		widget.m_home->surroundings.y += widget.m_place.y - place.y;
		place = widget.m_place;
	} else if (keeps_place) {
		widget.m_place = place;
	} else if (has_new_parent) { // an unanchored widget keeps its position
		const Vec3 position = widget.object().position();
		widget.m_place = {left.is_held || right.is_held ? position.x : place.x,
		                  bottom.is_held || top.is_held ? position.y : place.y};
	}
	widget.settle(size, place, false);
	lay_out_content(widget);
}

void UILayout::lay_out_content(UIWidget& widget)
{
	if (!widget.m_needs_layout && !widget.m_has_new_size) return;
	widget.m_needs_layout = widget.m_has_new_size = false;
	if (widget.container() && !widget.container()->is_loose()) return widget.container()->arrange(false);

	const auto visit = [](auto& self, SceneObject& object) -> void {
		for (const auto& child : object.children()) {
			if (!child->active_self()) continue;
			if (UIWidget* const on = find_component<UIWidget>(*child))
				place(*on);
			else
				self(self, *child);
		}
	};
	visit(visit, widget.object());
}

} // namespace engine

#include "engine/ui/widget.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/find_component.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/layout/layout_container.h"
#include "engine/ui/panel.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/widget_painting.h"

namespace engine {

// Rises when any widget is made or deleted. Enabling or moving a widget leaves the lookups of the others
// valid.
static uint32_t s_population = 1;

static void population_changed()
{
	++s_population;
	UIPanel::all_widgets_changed();
	UIPanel::order_changed();
}

// Call it when a widget appeared, disappeared or changed its place in the drawing order.
static void tell_panel(const UIWidget& widget)
{
	UIPanel* const panel = widget.panel();
	if (!panel) return;
	panel->widgets_changed();
	if (&panel->object() == &widget.object()) UIPanel::order_changed();
}

UIWidget::UIWidget() { population_changed(); }
UIWidget::~UIWidget() { population_changed(); }

void UIWidget::on_enable()
{
	m_population = 0;
	tell_panel(*this);
	Invalidate(true);
	layout_changed();
}

void UIWidget::on_disable()
{
	tell_panel(*this);
	layout_changed(); // the others may move up
}

void UIWidget::on_parent_changed()
{
	if (m_population == s_population && m_panel) m_panel->widgets_changed(); // the panel that it leaves
	m_population = 0;
	tell_panel(*this);
	Invalidate(true);
	layout_changed();
}

bool UIWidget::take_new_parent()
{
	const Id parent = object().parent() ? object().parent()->id() : Id{};
	const Id before = std::exchange(m_placed_in, parent);
	return before != Id{} && before != parent;
}

void UIWidget::cache_hierarchy() const
{
	if (m_population == s_population) return;
	m_population = s_population;
	m_above = nullptr;
	for (SceneObject* o = object().parent(); o && !m_above; o = o->parent())
		m_above = find_component<UIWidget>(*o);
	m_is_first = find_component<UIWidget>(object()) == this;
	m_container = find_component<UILayoutContainer>(object());
	m_panel = find_component<UIPanel>(object());
	if (!m_panel && m_above) m_panel = m_above->panel();
}

UIWidget* UIWidget::above() const
{
	cache_hierarchy();
	return m_above;
}

UILayoutContainer* UIWidget::container() const
{
	cache_hierarchy();
	return m_container;
}

UIPanel* UIWidget::panel() const
{
	cache_hierarchy();
	return m_panel;
}

// ---- Colour ---------------------------------------------------------------------

void UIWidget::set_color(const Color& color)
{
	if (color == m_color) return;
	const bool fades = color.a != m_color.a;
	m_color = color;
	Invalidate(fades);
}

void UIWidget::set_alpha(float alpha) { set_color(m_color.with_alpha(alpha)); }

float UIWidget::total_alpha() const
{
	const UIWidget* const on = above();
	return on ? m_color.a * on->total_alpha() : m_color.a;
}

// A disabled widget still fades its descendants.
void UIWidget::Invalidate(bool include_children)
{
	if (m_painting) m_painting->is_valid = false;
	if ((is_enabled() || include_children) && panel())
		panel()->content_changed(); // also covers the widget's descendants
}

void UIWidget::set_depth(int depth)
{
	if (depth == m_depth) return;
	m_depth = depth;
	tell_panel(*this);
}

int UIWidget::render_queue() const
{
	if (!is_enabled() || !panel()) return -1;
	return m_own_queue >= 0 ? m_own_queue : panel()->first_queue();
}

void UIWidget::set_render_queue(int queue)
{
	if (queue == m_own_queue) return;
	m_own_queue = queue;
	Invalidate(false);
}

// ---- Size -----------------------------------------------------------------------

void UIWidget::set_size(Vec2 size)
{
	m_width_from = m_height_from = SizeFrom::Itself;
	set_own_size(size);
}

void UIWidget::set_width(float width)
{
	m_width_from = SizeFrom::Itself;
	set_own_size({width, m_size.y});
}

void UIWidget::set_height(float height)
{
	m_height_from = SizeFrom::Itself;
	set_own_size({m_size.x, height});
}

// If both edges are anchored, the one at the pivot stays anchored. If neither is, the pivot stays in place.
void UIWidget::set_own_size(Vec2 size)
{
	if (size == m_size) return;
	if (size.x != m_size.x && m_left.is_held && m_right.is_held)
		(m_pivot.x > 0.5f ? m_left : m_right).is_held = false;
	if (size.y != m_size.y && m_bottom.is_held && m_top.is_held)
		(m_pivot.y > 0.5f ? m_bottom : m_top).is_held = false;
	const Vec2 shift = (m_pivot - Vec2{0.5f, 0.5f}) * (size - m_size);
	if (!m_left.is_held && !m_right.is_held) m_place.x += shift.x;
	if (!m_bottom.is_held && !m_top.is_held) m_place.y += shift.y;
	resize(size);
	layout_changed();
}

void UIWidget::resize(Vec2 size)
{
	if (size == m_size) return;
	m_size = size;
	m_has_new_size = true;
	on_size_changed();
	fit_touch_area();
	Invalidate(false);
}

void UIWidget::set_size_from(SizeFrom width, SizeFrom height)
{
	m_width_from = width;
	m_height_from = height;
	layout_changed();
}

void UIWidget::set_pivot(Vec2 pivot)
{
	const Vec2 shift = (pivot - m_pivot) * m_size;
	m_pivot = pivot;
	m_place += shift;
	object().set_position(object().position() + object().local().rotation * (object().scale() * Vec3{shift}));
	fit_touch_area();
	Invalidate(false);
}

void UIWidget::fit_touch_area()
{
	for (const auto& component : object().components())
		if (auto* const collider = dynamic_cast<Collider*>(component.get())) collider->fit(rect());
}

// ---- Layout ---------------------------------------------------------------------

bool UIWidget::is_anchored() const
{
	return m_left.is_held || m_right.is_held || m_bottom.is_held || m_top.is_held ||
	       m_width_from == SizeFrom::Parent || m_height_from == SizeFrom::Parent;
}

void UIWidget::update_anchors() { UILayout::update(*this); }

void UIWidget::place_anew()
{
	m_place = object().position().xy();
	m_placed_in = {};
	m_home.reset();
	layout_changed();
}

void UIWidget::layout_changed()
{
	cache_hierarchy();
	if (m_is_first) UILayout::request(*this);
}

Vec2 UIWidget::wanted_size(Vec2 limit) const
{
	Vec2 size = m_size;
	if (m_width_from == SizeFrom::Content || m_height_from == SizeFrom::Content) {
		const Vec2 content = container() ? container()->content_size() : content_size(limit);
		if (m_width_from == SizeFrom::Content) size.x = content.x;
		if (m_height_from == SizeFrom::Content) size.y = content.y;
	}
	if (m_width_from == SizeFrom::Parent) size.x = 0;
	if (m_height_from == SizeFrom::Parent) size.y = 0;
	return size;
}

void UIWidget::settle(Vec2 size, Vec2 place, bool is_exact)
{
	is_exact |= take_new_parent();
	resize(size);
	const Vec2 way = place - m_place;
	m_place = place;
	const Vec3 position = object().position();
	if (is_exact)
		object().set_position({place, position.z});
	else if (way != Vec2{})
		object().set_position(position + Vec3{way});
}

} // namespace engine

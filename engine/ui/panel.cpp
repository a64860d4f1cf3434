#include "engine/ui/panel.h"

#include "engine/objects/scene_object.h"
#include "engine/render/atlas.h"
#include "engine/render/camera.h"
#include "engine/render/draw_list.h"
#include "engine/render/screen.h"
#include "engine/ui/find_component.h"
#include "engine/ui/ui_camera.h"
#include "engine/ui/widget_painting.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <numbers>

namespace engine {

// The cached result of the panel's last draw.
struct UIPanel::Drawing {
	std::deque<DrawList> lists{1}; // the first is its own; the others have queues of their own
	DrawList joined;               // the result of last_drawing()
	std::vector<Pose> poses;       // of its widgets
	Camera camera;
};

namespace {

struct Panels {
	std::vector<UIPanel*> active, sorted;
	bool is_sorted = false;
};
Panels& panels()
{
	static Panels all;
	return all;
}

// Compares two objects in hierarchy order; a parent precedes its descendants.
bool is_before(const SceneObject& a, const SceneObject& b)
{
	const auto path = [](const SceneObject* object) {
		std::vector<size_t> indices;
		for (; object->parent(); object = object->parent()) indices.push_back(object->sibling_index());
		std::ranges::reverse(indices);
		return indices;
	};
	return path(&a) < path(&b);
}

bool is_same(const Camera& a, const Camera& b)
{
	return a.position == b.position && a.rotation == b.rotation && a.field_of_view == b.field_of_view;
}

// The sprite cache drops the pictures that were painted longest ago. Widgets are therefore repainted after
// every few new sprites, which keeps the pictures in view from being dropped.
int cache_round(const Screen& screen) { return screen.atlas().num_deliveries() / 32; }

// Removes floating-point error from a scale that should be 1.
float clean(float scale) { return std::round(scale * 8192) / 8192; }

float degrees(float x, float y) { return std::atan2(y, x) * 180 / std::numbers::pi_v<float>; }

// Returns where the camera shows the middle of a widget, with its scale and rotation.
Place find_place(const UIWidget& widget, const Camera& camera)
{
	const Pose& pose = widget.object().world();
	const Vec3 middle = widget.local_center(), seen = camera.world_to_view(pose.apply(middle));
	constexpr float STEP = 100;
	const Vec2 right = (camera.world_to_view(pose.apply(middle + Vec3{STEP, 0})) - seen).xy() / STEP;
	const Vec2 up = (camera.world_to_view(pose.apply(middle + Vec3{0, STEP})) - seen).xy() / STEP;
	if (right.y == 0 && up.x == 0 && right.x > 0 && up.y > 0) // upright, as most are
		return {.position = seen.xy(), .scale = {clean(right.x), clean(up.y)}};
	const float side = right.x * up.y - right.y * up.x < 0 ? -1.f : 1.f; // below 0: seen in a mirror
	const float turn = degrees(right.x, right.y), upright = degrees(up.y * side, -up.x * side);
	const float lean = std::remainder(upright - turn, 360.f);
	return {.position = seen.xy(),
	        .scale = {clean(right.length()), clean(up.length()) * side},
	        .turn = std::abs(turn) < 0.01f ? 0 : turn,
	        .lean = std::abs(lean) < 0.01f ? 0 : lean};
}

} // namespace

UIPanel::UIPanel() : m_drawing(std::make_unique<Drawing>()) {}
UIPanel::~UIPanel() = default;

void UIPanel::on_enable()
{
	panels().active.push_back(this);
	order_changed();
	UIWidget::on_enable();
}

void UIPanel::on_disable()
{
	std::erase(panels().active, this);
	order_changed();
	UIWidget::on_disable();
}

void UIPanel::order_changed() { panels().is_sorted = false; }

const std::vector<UIPanel*>& UIPanel::all()
{
	auto& [active, sorted, is_sorted] = panels();
	if (std::exchange(is_sorted, true)) return sorted;
	sorted = active;
	std::ranges::sort(sorted, [](const UIPanel* a, const UIPanel* b) {
		const int depth_a = a->depth(), depth_b = b->depth();
		return depth_a != depth_b ? depth_a < depth_b : a != b && is_before(a->object(), b->object());
	});
	return sorted;
}

UIPanel* UIPanel::outer() const { return above() ? above()->panel() : nullptr; }

int UIPanel::depth() const { return m_depth_above + (outer() ? outer()->depth() : 0); }

void UIPanel::set_depth(int depth)
{
	const int change = depth - this->depth();
	if (change == 0) return;
	m_depth_above += change;
	order_changed();
}

// ---- Clipping -------------------------------------------------------------------

void UIPanel::set_clipping(bool is_clipping) { m_is_clipping = is_clipping; }
void UIPanel::set_clip_offset(Vec2 offset) { m_clip_offset = offset; }

Rect UIPanel::clip() const
{
	const Rect own = rect();
	return {own.x + m_clip_offset.x, own.y + m_clip_offset.y, own.width, own.height};
}

bool UIPanel::shows(Vec3 world) const
{
	if (m_is_clipping && !clip().contains(object().world().apply_inverse(world).xy())) return false;
	return !outer() || outer()->shows(world);
}

// Sets `clip` to what this panel and its outer panels leave visible, in view units. Returns false if none
// clips.
bool UIPanel::find_clip(const Camera& camera, Rect& clip) const
{
	const bool is_within = outer() && outer()->find_clip(camera, clip);
	if (!m_is_clipping) return is_within;
	const Rect own = this->clip();
	const Pose& pose = object().world();
	const Vec3 low = camera.world_to_view(pose.apply({own.x, own.y}));
	const Vec3 high = camera.world_to_view(pose.apply({own.x + own.width, own.y + own.height}));
	const Rect seen{low.x, low.y, high.x - low.x, high.y - low.y};
	clip = is_within ? clip.intersection(seen) : seen;
	return true;
}

// ---- What it draws --------------------------------------------------------------

void UIPanel::collect(SceneObject& object, std::vector<UIWidget*>& into) const
{
	if (!object.active_self()) return;
	if (UIWidget* const widget = find_component<UIWidget>(object)) {
		if (&object != &this->object() && find_component<UIPanel>(object) == widget) return;
		widget->cache_hierarchy(); // so that it can tell this panel when it moves away
		if (widget->is_enabled()) into.push_back(widget);
	}
	for (const auto& child : object.children()) collect(*child, into);
}

const std::vector<UIWidget*>& UIPanel::widgets()
{
	if (std::exchange(m_collected, s_widgets_version) == s_widgets_version) return m_widgets;
	std::vector<UIWidget*> found;
	found.reserve(m_widgets.size());
	if (is_enabled()) collect(object(), found);
	if (std::ranges::any_of(found, [](const UIWidget* w) { return w->depth() != 0; }))
		std::ranges::stable_sort(found, {}, &UIWidget::depth);
	if (found != m_widgets) m_is_changed = true;
	m_widgets = std::move(found);
	return m_widgets;
}

int UIPanel::draw_count()
{
	return int(std::ranges::count_if(widgets(), [](const UIWidget* w) { return w->is_drawn(); }));
}

// ---- Drawing --------------------------------------------------------------------

bool UIPanel::has_moved(const Camera& camera)
{
	std::vector<Pose>& poses = m_drawing->poses;
	bool has_moved = poses.size() != m_widgets.size();
	if (!is_same(camera, m_drawing->camera))
		for (UIWidget* const widget : m_widgets) widget->UIWidget::Invalidate(false);
	poses.resize(m_widgets.size());
	for (size_t i = 0; i < poses.size(); ++i) {
		const Pose& pose = m_widgets[i]->object().world();
		if (pose == poses[i]) continue;
		poses[i] = pose;
		has_moved = true;
	}
	m_drawing->camera = camera;
	return has_moved;
}

void UIPanel::draw(Screen& screen)
{
	widgets();
	const Camera camera = UICamera::of(object().layer);
	const bool has_moved = this->has_moved(camera);
	const auto is_stale = [&](const DrawList& list) { return list.is_stale(screen); };
	if (has_moved || m_is_changed || std::ranges::any_of(m_drawing->lists, is_stale)) build(screen, camera);

	Rect clip;
	const bool is_clipped = find_clip(camera, clip);
	m_drawing->lists[0].queue = first_queue();
	for (DrawList& list : m_drawing->lists) {
		if (list.count() == 0) continue;
		list.alpha = total_alpha();
		list.is_clipped = is_clipped;
		list.clip = clip;
		screen.draw(list);
	}
}

// Includes the widgets that have a render queue of their own, in the order of their queues.
const DrawList& UIPanel::last_drawing() const
{
	std::vector<const DrawList*> drawn;
	for (const DrawList& list : m_drawing->lists)
		if (list.count() > 0) drawn.push_back(&list);
	if (drawn.size() < 2) return drawn.empty() ? m_drawing->lists[0] : *drawn[0];
	std::ranges::stable_sort(drawn, {}, &DrawList::queue);
	m_drawing->joined = *drawn[0];
	for (size_t i = 1; i < drawn.size(); ++i) m_drawing->joined.append(*drawn[i]);
	return m_drawing->joined;
}

void UIPanel::build(Screen& screen, const Camera& camera)
{
	m_is_changed = false;
	for (DrawList& list : m_drawing->lists) list.begin(screen);
	for (UIWidget* const widget : m_widgets) add(*widget, camera, screen);
}

void UIPanel::add(UIWidget& widget, const Camera& camera, Screen& screen)
{
	if (!widget.is_drawn()) return;
	float alpha = 1; // that of the panel holds for the whole list
	for (const UIWidget* on = &widget; on && on != this; on = on->above()) alpha *= on->alpha();
	if (alpha <= 0) return;

	if (!widget.m_painting) widget.m_painting = std::make_unique<Painting>();
	const Painting& painting = *widget.m_painting;
	if (!painting.is_valid || painting.alpha != alpha || painting.pose != widget.object().world() ||
	    painting.list.is_stale(screen) || painting.cache_round != cache_round(screen))
		repaint(widget, alpha, camera, screen);
	if (!painting.is_valid) m_is_changed = true;
	if (painting.list.count() > 0) list_of_queue(widget.m_own_queue, screen).append(painting.list);
}

// The painting stays invalid while it is rendered for a scale other than the displayed one.
void UIPanel::repaint(UIWidget& widget, float alpha, const Camera& camera, Screen& screen)
{
	Painting& painting = *widget.m_painting;
	painting.list.begin(screen);
	painting.pose = widget.object().world();
	painting.alpha = alpha;
	painting.cache_round = cache_round(screen);
	painting.is_valid = true;
	Place place = find_place(widget, camera);
	const float scale = std::max(place.scale.x, std::abs(place.scale.y));
	if (scale <= 0) return;

	// Pictures are rendered at the exact scale once it stops changing. Until then they use the nearest power
	// of two; a widget growing from zero starts at half size.
	constexpr int REST = 3; // frames
	painting.steady_scale_frames = scale == painting.last_scale ? painting.steady_scale_frames + 1 : 0;
	painting.last_scale = scale;
	if (scale > painting.detail * 1.5f)
		painting.detail = std::max(std::exp2(std::round(std::log2(scale))), 0.5f);
	if (painting.steady_scale_frames >= REST) painting.detail = scale;
	place.detail = painting.detail;
	painting.is_valid = painting.detail == scale;
	widget.paint(painting.list, place, alpha);
}

// A negative queue stands for the panel's own.
DrawList& UIPanel::list_of_queue(int queue, Screen& screen)
{
	std::deque<DrawList>& lists = m_drawing->lists;
	if (queue < 0) return lists[0];
	const auto found = std::ranges::find(lists.begin() + 1, lists.end(), queue, &DrawList::queue);
	if (found != lists.end()) return *found;
	DrawList& list = lists.emplace_back();
	list.queue = queue;
	list.begin(screen);
	return list;
}

} // namespace engine

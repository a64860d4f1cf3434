#include "engine/ui/touch/popup_list.h"

#include "engine/core/loop.h"
#include "engine/render/view.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/sprite.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button.h"
#include "engine/ui/touch/late_taps.h"
#include "engine/ui/touch/scroll_view.h"

namespace engine {

static constexpr float MARGIN = 14;         // around the items
static constexpr int DEPTH_ABOVE = 5;       // of what its screen draws
static constexpr float CHOSEN_ALPHA = 0.5f; // alpha of the currently selected item
static constexpr size_t MAX_ITEMS_UNSCROLLED = 16;
static constexpr float ITEMS_IN_VIEW_SCROLLED = 7.5f; // the half item shows that there are more

void UIPopupList::on_wake()
{
	UITouch::on_press_event().add<&UIPopupList::on_press>(this);
	set_value(m_value);
}

void UIPopupList::set_value(std::string value)
{
	m_value = std::move(value);
	if (m_label) m_label->set_text(m_value);
}

void UIPopupList::OnClick()
{
	if (m_open_on != OpenOn::Click) return;
	is_open() ? close() : open();
}

void UIPopupList::OnDoubleClick()
{
	if (m_open_on == OpenOn::DoubleClick) open();
}

void UIPopupList::on_press(SceneObject* touched, bool is_pressed)
{
	if (!is_pressed || !is_open() || Loop::current().time().frame == m_frame_opened) return;
	if (!touched || !(touched->is_within(*m_drop_down) || touched->is_within(object()))) close();
}

// ---- The open list

static UIPanel* outermost_panel(const SceneObject& object)
{
	UIPanel* panel = object.in_parents<UIPanel>().get();
	while (panel && panel->outer()) panel = panel->outer();
	return panel;
}

// Adds a scroll view that fills the open list, and returns the object that takes the items.
static SceneObject& add_scroll_view(SceneObject& list, Vec2 size)
{
	SceneObject& view = list.add_child("Scroll View");
	UIPanel& panel = view.add<UIPanel>();
	panel.set_size({size.x, size.y - MARGIN});
	panel.set_clipping(true);
	view.add<UIScrollView>();
	return view;
}

void UIPopupList::open()
{
	UIPanel* const around = outermost_panel(object());
	const auto own = object().get<UIWidget>();
	if (is_open() || !is_enabled() || !around || !own || m_items.empty()) return;
	m_frame_opened = Loop::current().time().frame;

	SceneObject& list = around->object().add_child("Drop-down List", false);
	m_drop_down = &list;
	UIPanel& panel = list.add<UIPanel>();
	const bool is_scrolled = m_items.size() > MAX_ITEMS_UNSCROLLED;
	const float items_in_view = is_scrolled ? ITEMS_IN_VIEW_SCROLLED : float(m_items.size());
	const Vec2 size{own->width(), m_item_height * items_in_view + 2 * MARGIN};
	panel.set_size(size);
	UISprite& background = list.add_child("Background").add<UISprite>();
	background.object().add<BoxCollider2D>(); // blocks touches to objects beneath
	background.set_sprite_name(m_background);
	background.set_size(size);
	m_drop_down_background = &background;
	SceneObject& rows = is_scrolled ? add_scroll_view(list, size) : background.object();
	for (size_t i = 0; i < m_items.size(); ++i) add_item(rows, i, size);
	list.set_active(true);
	panel.set_depth(own->panel()->depth() + DEPTH_ABOVE);
	if (is_scrolled) rows.get<UIPanel>()->set_depth(panel.depth() + 1);

	// The list opens below its object, or above it if it would leave the view there.
	const Vec3 middle = around->object().world().apply_inverse(object().world().apply(own->local_center()));
	const float way = (own->height() + size.y) / 2;
	const bool has_room = middle.y - way - size.y / 2 > View::BOUNDS.y;
	list.set_position({middle.x, middle.y + (has_room ? -way : way), 0});
}

void UIPopupList::add_item(SceneObject& background, size_t index, Vec2 size)
{
	SceneObject& row = background.add_child(m_items[index]);
	UIWidget& area = row.add<UIWidget>();
	area.set_size({size.x, m_item_height});
	area.top().is_held = true;
	area.top().relative = 1;
	area.top().absolute = -MARGIN - m_item_height * float(index);
	row.add<BoxCollider2D>();
	row.add<UIButton>().on_click().set([this, item = m_items[index]] { choose(item); }, this);

	SceneObject& text = row.add_child("Label");
	UILabel& label = text.add<UILabel>();
	label.set_style(m_style);
	label.set_size({size.x - 2 * MARGIN, m_item_height});
	label.set_text(m_items[index]);
	if (m_items[index] == m_value) label.set_alpha(CHOSEN_ALPHA);
	m_item_labels.push_back(&label);
}

void UIPopupList::choose(const std::string& item)
{
	ignore_second_tap(); // A double tap must not press what the list has covered.
	close();
	if (item == m_value) return;
	set_value(item);
	m_on_change();
}

void UIPopupList::close()
{
	if (!is_open()) return;
	m_drop_down->set_active(false);
	m_drop_down->destroy();
	m_drop_down = nullptr;
	m_item_labels.clear();
}

SceneObject* UIPopupList::DropDownList() const { return m_drop_down.get(); }

Vec3 UIPopupList::get_label_position(int index) const
{
	if (!is_open() || index < 0 || size_t(index) >= m_item_labels.size()) return {};
	return m_item_labels[size_t(index)]->object().world_position();
}

float UIPopupList::background_width() const
{
	return m_drop_down_background ? m_drop_down_background->width() : 0;
}

} // namespace engine

// The base of everything that has a place and a size in the interface.
#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

#include <optional>

namespace engine {

class DrawList;
class UILayoutContainer;
class UIPanel;
struct Place;

// Holds one edge of a widget to a spot between two edges of a target.
class UIEdge : public Record {
	RECORD(UIEdge, Record)
	FIELDS(target, relative, absolute, is_held)

	Ref<SceneObject> target; // none: the parent
	float relative = 0;      // 0: the target's left or lower edge; 1: the right or upper one
	float absolute = 0;      // units from there, to the right or upwards
	bool is_held = false;
};

// A rectangle with a colour that others give a look: labels, sprites, textures. By itself it is seen by
// nobody.
//
// Its object stands at the widget's pivot. The layout sizes and places it when something changed that
// matters, and moves it only by as much as its place changed, so that what code and tweens do to the position
// stays. Widgets are drawn in the order of the tree: later ones cover earlier ones.
class UIWidget : public Component {
	COMPONENT(UIWidget, Component)
	FIELDS(m_color, m_size, m_pivot, m_move, m_place, m_width_from, m_height_from, m_left, m_right, m_bottom,
	       m_top, m_is_square, m_depth)

public:
	UIWidget();
	~UIWidget() override;

	const Color& color() const { return m_color; }
	void set_color(const Color& color); // its own alpha too
	float alpha() const { return m_color.a; }
	void set_alpha(float alpha); // fades all that stands on it
	float total_alpha() const;   // with all above it

	// ---- Size, in units of the view
	Vec2 size() const { return m_size; }
	float width() const { return m_size.x; }
	float height() const { return m_size.y; }
	void set_size(Vec2 size); // from now on it has this size, whatever it had before; its pivot stays
	void set_width(float width);
	void set_height(float height);
	CLASS_ENUM(SizeFrom, Itself, Content, Parent)
	void set_size_from(SizeFrom width, SizeFrom height);
	SizeFrom width_from() const { return m_width_from; }
	SizeFrom height_from() const { return m_height_from; }
	// Parts of the size: 0.5 0.5 is the middle, 0 0 the lower left corner.
	Vec2 pivot() const { return m_pivot; }
	void set_pivot(Vec2 pivot); // the widget stays where it is seen
	Vec2 local_center() const { return (Vec2{0.5f, 0.5f} - m_pivot) * m_size; }
	// In its own units, from its object.
	Rect rect() const { return {-m_pivot.x * m_size.x, -m_pivot.y * m_size.y, m_size.x, m_size.y}; }
	bool contains(Vec3 world) const; // seen from the front

	// ---- Place
	UIEdge& left() { return m_left; } // after changing edges call update_anchors()
	UIEdge& right() { return m_right; }
	UIEdge& bottom() { return m_bottom; }
	UIEdge& top() { return m_top; }
	bool is_anchored() const;              // to edges, or sized by its parent
	void update_anchors();                 // sizes and places it at once
	Vec2 place() const { return m_place; } // where the layout has put its object; motion counts from here

	// ---- Drawing
	UIPanel* panel() const; // which draws it; a panel draws itself; none outside of all panels
	int depth() const { return m_depth; }
	void set_depth(int depth);        // above those of a lower one in its panel, whatever the tree says
	int render_queue() const;         // that of the things it is drawn with; -1 while it is not drawn
	void set_render_queue(int queue); // moves it there alone; -1 gives it back to its panel
	virtual bool is_drawn() const { return false; } // it has something to show
	virtual void paint(DrawList& /*list*/, const Place& /*place*/, float /*alpha*/) {}

	// Its look has changed, and with `include_children` that of all on it. Runs when colour or alpha change.
	virtual void Invalidate(bool include_children);
	void parent_has_changed() { on_parent_changed(); } // its object tells it by itself
	void fit_touch_area(); // its object's colliders take its size, as they do whenever that changes

	// ---- For layouts
	void layout_changed();                // its content needs another size, or it stands elsewhere
	UIWidget* above() const;              // the nearest widget around it
	UILayoutContainer* container() const; // that lays out what is on it
	// Before it is placed; 0 where its parent decides. A limit of 0 is none.
	Vec2 wanted_size(Vec2 limit = {}) const;
	virtual bool can_be_narrower() const { return false; } // than it wants, where there is too little room
	// Sizes it and moves its object from its last place to this one; exactly: right there, wherever it was.
	void settle(Vec2 size, Vec2 place, bool is_exact);

protected:
	void on_enable() override;
	void on_disable() override;
	void on_parent_changed() override;
	virtual Vec2 content_size(Vec2 /*limit*/) const { return m_size; }
	virtual void on_size_changed() {}

private:
	friend class UILayout;
	friend class UIPanel;
	friend struct UIElements;
	void cache_hierarchy() const;
	bool take_new_parent(); // true once after it was placed and then moved to another one
	void resize(Vec2 size);
	void set_own_size(Vec2 size);

	Color m_color;
	Vec2 m_size{100, 100}, m_pivot{0.5f, 0.5f}, m_move, m_place;
	SizeFrom m_width_from = SizeFrom::Itself, m_height_from = SizeFrom::Itself;
	UIEdge m_left, m_right, m_bottom, m_top;
	int32_t m_depth = 0;
	int m_own_queue = -1;
	bool m_is_square = false;    // the smaller side counts for both
	bool m_needs_layout = true;  // it, or something on it
	bool m_has_new_size = false; // since what is on it was laid out
	Id m_placed_in;              // its parent when it was placed

	// Set while UILayout::move_keeping_place() has taken the widget away from where it was laid out.
	struct Home {
		Id parent;
		Id above;
		Rect surroundings; // what its edges go on measuring from, in the units of its present parent
	};
	std::optional<Home> m_home;

	// The scale for which its pictures are made. It follows the true one once that rests.
	float m_detail = 0, m_last_scale = 0;
	int m_rested = 0;

	// What is around it, as long as nothing in the tree has changed.
	mutable UIWidget* m_above = nullptr;
	mutable UIPanel* m_panel = nullptr;
	mutable UILayoutContainer* m_container = nullptr;
	mutable bool m_is_first = true; // of the widgets of its object: it alone sizes and places that
	mutable uint32_t m_tree = 0;
};

} // namespace engine

// The base class of all UI elements that have a position and a size.
#pragma once

#include "engine/objects/component.h"
#include "engine/values/math.h"

#include <memory>
#include <optional>

namespace engine {

class DrawList;
class UILayoutContainer;
class UIPanel;
struct Place;

// Anchors one edge of a widget to a point between two edges of a target.
class UIEdge : public Record {
	RECORD(UIEdge, Record)
	FIELDS(target, relative, absolute, is_held)

	Ref<SceneObject> target; // null means the parent
	float relative = 0;      // 0: the target's left or lower edge; 1: the right or upper one
	float absolute = 0;      // units from there, to the right or upwards
	bool is_held = false;
};

// A rectangle with a colour. It draws nothing itself; subclasses such as labels, sprites and textures do.
//
// The object's position is the widget's pivot. Layout moves the object only by the change in its layout
// position, so offsets applied by code or tweens are preserved. Widgets are drawn in hierarchy order, later
// ones on top.
class UIWidget : public Component {
	COMPONENT(UIWidget, Component)
	FIELDS(m_color, m_size, m_pivot, m_move, m_place, m_width_from, m_height_from, m_left, m_right, m_bottom,
	       m_top, m_is_square, m_depth)

public:
	UIWidget();
	~UIWidget() override;

	const Color& color() const { return m_color; }
	void set_color(const Color& color); // includes alpha
	float alpha() const { return m_color.a; }
	void set_alpha(float alpha); // also fades all descendants
	float total_alpha() const;   // multiplied by the alpha of all ancestors

	// ---- Size, in units of the view
	Vec2 size() const { return m_size; }
	float width() const { return m_size.x; }
	float height() const { return m_size.y; }
	void set_size(Vec2 size); // sets a fixed size, overriding SizeFrom; the pivot stays in place
	void set_width(float width);
	void set_height(float height);
	CLASS_ENUM(SizeFrom, Itself, Content, Parent)
	void set_size_from(SizeFrom width, SizeFrom height);
	SizeFrom width_from() const { return m_width_from; }
	SizeFrom height_from() const { return m_height_from; }
	// In fractions of the size: (0.5, 0.5) is the centre and (0, 0) the lower left corner.
	Vec2 pivot() const { return m_pivot; }
	void set_pivot(Vec2 pivot); // the widget does not move on screen
	Vec2 local_center() const { return (Vec2{0.5f, 0.5f} - m_pivot) * m_size; }
	// In the object's local space.
	Rect rect() const { return {-m_pivot.x * m_size.x, -m_pivot.y * m_size.y, m_size.x, m_size.y}; }

	// ---- Place
	UIEdge& left() { return m_left; } // after changing edges call update_anchors()
	UIEdge& right() { return m_right; }
	UIEdge& bottom() { return m_bottom; }
	UIEdge& top() { return m_top; }
	bool is_anchored() const;              // true if an edge is anchored or the parent sets its size
	void update_anchors();                 // sizes and places it at once
	Vec2 place() const { return m_place; } // the layout position; animations are offsets from it

	// ---- Drawing
	UIPanel* panel() const; // the panel that draws it (itself, for a panel); null outside any panel
	int depth() const { return m_depth; }
	void set_depth(int depth);        // order within the panel; takes precedence over hierarchy order
	int render_queue() const;         // -1 while the widget is not drawn
	void set_render_queue(int queue); // overrides the queue for this widget only; -1 restores the panel's
	virtual bool is_drawn() const { return false; } // true if it has something to draw
	virtual void paint(DrawList& /*list*/, const Place& /*place*/, float /*alpha*/) {}

	// Marks the widget for repainting. Call it whenever paint() would give another result for the same place
	// and alpha. `include_children` says that the alpha changed.
	virtual void Invalidate(bool include_children);
	void parent_has_changed() { on_parent_changed(); } // rarely needed: reparenting already does this
	void fit_touch_area(); // resizes the object's colliders to the widget; also runs on every resize

	// ---- For layouts
	void layout_changed();                // requests layout after its content size or position changed
	UIWidget* above() const;              // the nearest ancestor widget
	UILayoutContainer* container() const; // the container that lays out its children, or null
	// Returns the preferred size, with 0 on an axis that the parent decides. A limit of 0 means unlimited.
	Vec2 wanted_size(Vec2 limit = {}) const;
	virtual bool can_be_narrower() const { return false; } // true if it may shrink below wanted_size()
	// Applies a layout result. Moves the object by the change in layout position, or, with `is_exact`,
	// exactly to `place`.
	void settle(Vec2 size, Vec2 place, bool is_exact);
	void place_anew(); // makes the next layout place it like a new widget, wherever it was before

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
	bool take_new_parent(); // returns true once after a placed widget was reparented
	void resize(Vec2 size);
	void set_own_size(Vec2 size);

	Color m_color;
	Vec2 m_size{100, 100};
	Vec2 m_pivot{0.5f, 0.5f};
	Vec2 m_move;
	Vec2 m_place;
	SizeFrom m_width_from = SizeFrom::Itself;
	SizeFrom m_height_from = SizeFrom::Itself;
	UIEdge m_left;
	UIEdge m_right;
	UIEdge m_bottom;
	UIEdge m_top;
	int32_t m_depth = 0;
	int m_own_queue = -1;
	bool m_is_square = false;    // uses the smaller side for both width and height
	bool m_needs_layout = true;  // this widget or a descendant needs layout
	bool m_has_new_size = false; // resized since its children were last laid out
	Id m_placed_in;              // its parent when it was placed

	// Set while UILayout::move_keeping_place() has taken the widget away from where it was laid out.
	struct Home {
		Id parent;
		Id above;
		Rect surroundings; // the rectangle from which its edges still count, in the new parent's space
	};
	std::optional<Home> m_home;

	struct Painting;
	std::unique_ptr<Painting> m_painting; // made by the panel when it first draws the widget

	// Cached hierarchy lookups, valid until the widget moves or any widget is made or deleted.
	mutable UIWidget* m_above = nullptr;
	mutable UIPanel* m_panel = nullptr;
	mutable UILayoutContainer* m_container = nullptr;
	mutable bool m_is_first = true; // only the first widget on an object sizes and positions the object
	mutable uint32_t m_population = 0;
};

} // namespace engine

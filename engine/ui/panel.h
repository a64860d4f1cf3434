// Widgets that are drawn together.
#pragma once

#include "engine/ui/widget.h"

#include <memory>
#include <vector>

namespace engine {

class Screen;
struct Camera;

// Draws its descendant widgets, except those under a nested panel. Panels of higher depth draw on top; ties
// follow hierarchy order. The draw list is rebuilt only when its content changes.
class UIPanel : public UIWidget {
	COMPONENT(UIPanel, UIWidget)
	FIELDS(m_depth_above, m_is_clipping, m_clip_offset)

public:
	UIPanel();
	~UIPanel() override;

	static const std::vector<UIPanel*>& all(); // active panels, lowest depth first

	int depth() const;         // absolute depth, including that of the enclosing panel
	void set_depth(int depth); // nested panels keep their relative depth
	UIPanel* outer() const;    // the enclosing panel, or null

	bool is_clipping() const { return m_is_clipping; }
	void set_clipping(bool is_clipping);
	Rect clip() const; // the panel's rectangle plus clip_offset(), in local space
	Vec2 clip_offset() const { return m_clip_offset; }
	void set_clip_offset(Vec2 offset);
	bool shows(Vec3 world) const; // false if this panel or an enclosing one clips the point

	// Leaves queues for 3D models between depths.
	static constexpr int FIRST_QUEUE = 3000;
	static constexpr int QUEUES_A_DEPTH = 10;
	int first_queue() const { return FIRST_QUEUE + depth() * QUEUES_A_DEPTH; }

	const std::vector<UIWidget*>& widgets(); // active widgets, including the panel, in drawing order
	int draw_count();                        // number of widgets with something to draw; needs no rendering

	void content_changed() { m_is_changed = true; }
	void draw(Screen& screen);
	const DrawList& last_drawing() const; // with the alpha and clip of that frame; empty if never drawn

	// These invalidate the cached orders: of this panel's widgets, of every panel's widgets, and of all().
	void widgets_changed() { m_collected = 0; }
	static void all_widgets_changed() { ++s_widgets_version; }
	static void order_changed();

protected:
	void on_enable() override;
	void on_disable() override;

private:
	friend struct UIElements;
	struct Drawing;
	void collect(SceneObject& object, std::vector<UIWidget*>& into) const;
	bool has_moved(const Camera& camera);
	void build(Screen& screen, const Camera& camera);
	void add(UIWidget& widget, const Camera& camera, Screen& screen);
	static void repaint(UIWidget& widget, float alpha, const Camera& camera, Screen& screen);
	DrawList& list_of_queue(int queue, Screen& screen);
	bool find_clip(const Camera& camera, Rect& clip) const;

	static inline uint32_t s_widgets_version = 1;
	int32_t m_depth_above = 0;
	bool m_is_clipping = false;
	Vec2 m_clip_offset;
	std::vector<UIWidget*> m_widgets;
	uint32_t m_collected = 0; // s_widgets_version when m_widgets was collected
	bool m_is_changed = true;
	std::unique_ptr<Drawing> m_drawing;
};

} // namespace engine

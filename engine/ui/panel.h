// Widgets that are drawn together.
#pragma once

#include "engine/ui/widget.h"

#include <memory>
#include <vector>

namespace engine {

class Screen;
struct Camera;
struct Pose;

// Draws all widgets below it, down to the next panels. Higher depths cover lower ones; among equal ones the
// tree decides. The list of what it draws is built again only when something in it changed.
class UIPanel : public UIWidget {
	COMPONENT(UIPanel, UIWidget)
	FIELDS(m_depth_above, m_is_clipping, m_clip_offset)

public:
	UIPanel();
	~UIPanel() override;

	static const std::vector<UIPanel*>& all(); // that are active, the lowest first

	int depth() const;         // with that of the panel around it, above which it stands
	void set_depth(int depth); // panels inside follow
	UIPanel* outer() const;    // the panel around it

	bool is_clipping() const { return m_is_clipping; }
	void set_clipping(bool is_clipping);
	Rect clip() const; // in its own units: its rectangle, moved by the offset
	Vec2 clip_offset() const { return m_clip_offset; }
	void set_clip_offset(Vec2 offset);
	bool shows(Vec3 world) const; // no clip, its own or one around it, hides that point

	static constexpr int FIRST_QUEUE = 3000, QUEUES_A_DEPTH = 10; // room for models between two depths
	int first_queue() const { return FIRST_QUEUE + depth() * QUEUES_A_DEPTH; }

	const std::vector<UIWidget*>& widgets(); // that are active, itself among them, the lowest first
	int draw_count();                        // of widgets with something to show; known without drawing

	void content_changed() { m_is_changed = true; }
	void draw(Screen& screen);
	const DrawList& last_drawing() const; // with the alpha and clip of that frame; empty if never drawn

	// The state of the tree: who stands where, who is active, who lies above whom.
	static uint32_t tree() { return s_tree; }
	static void tree_changed() { ++s_tree; }

protected:
	void on_enable() override;
	void on_disable() override;

private:
	friend struct UIElements;
	struct Drawing;
	void collect(SceneObject& object, std::vector<UIWidget*>& into) const;
	bool has_moved(const Camera& camera);
	void build(Screen& screen, const Camera& camera);
	bool add(UIWidget& widget, const Camera& camera, Screen& screen);
	bool find_clip(const Camera& camera, Rect& clip) const;

	static inline uint32_t s_tree = 1;
	int32_t m_depth_above = 0;
	bool m_is_clipping = false;
	Vec2 m_clip_offset;
	std::vector<UIWidget*> m_widgets;
	uint32_t m_collected = 0; // the state of the tree then
	bool m_is_changed = true;
	std::unique_ptr<Drawing> m_drawing;
};

} // namespace engine

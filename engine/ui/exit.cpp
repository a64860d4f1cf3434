#include "engine/ui/exit.h"

#include "engine/content/element.h"
#include "engine/motion/tween_values.h"
#include "engine/objects/scene_object.h"
#include "engine/render/draw_list.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"

#include <algorithm>

namespace engine {

// Draws a copy of a panel's last frame.
class UIStill : public UIWidget {
	COMPONENT(UIStill, UIWidget)

public:
	DrawList drawing;

	bool is_drawn() const override { return true; }
	void paint(DrawList& list, const Place& place, float) override { list.append(drawing, place.scale.x); }
};

// Removes its object when it has finished.
class TweenExit : public TweenValues {
	COMPONENT(TweenExit, TweenValues)

public:
	void OnUpdate(float factor, bool is_finished) override
	{
		TweenValues::OnUpdate(factor, is_finished);
		if (is_finished) object().destroy();
	}
};

static void add_still(SceneObject& into, const UIPanel& source, int depth)
{
	const DrawList& drawing = source.last_drawing();
	SceneObject& object = into.add_child("Still");
	UIPanel& panel = object.add<UIPanel>();
	panel.set_depth(depth);
	panel.set_alpha(drawing.alpha);
	if (drawing.is_clipped) {
		const Rect& clip = drawing.clip;
		panel.set_size({clip.width, clip.height});
		panel.set_clip_offset({clip.x + clip.width / 2, clip.y + clip.height / 2});
		panel.set_clipping(true);
	}
	object.add_child("Drawing").add<UIStill>().drawing = drawing;
}

void UIExit::set(float scale, float alpha, float duration)
{
	m_scale = scale;
	m_alpha = alpha;
	m_duration = duration;
}

// Copies the last frame of `object`. The copy moves to the given scale and alpha, then removes itself. It
// keeps the depths of the object's panels, or lies beneath all other panels.
static void play_still(SceneObject& object, bool is_beneath_all, float scale, float alpha, float duration)
{
	SceneObject* root = &object;
	while (root && !root->get<UIRoot>()) root = root->parent();
	if (!root || !object.active_in_hierarchy()) return;
	std::vector<UIPanel*> panels = object.all_in_children<UIPanel>(/*with_inactive=*/false);
	// A panel that is still invisible would bring back the frame of an earlier visit.
	std::erase_if(panels, [](const UIPanel* panel) {
		return panel->total_alpha() <= 0 || panel->last_drawing().count() == 0;
	});
	if (panels.empty()) return;
	std::ranges::stable_sort(panels, {}, &UIPanel::depth);

	SceneObject& copy = root->add_child("Leaving");
	copy.layer = object.layer;
	if (!is_beneath_all) copy.set_sibling_index(0); // beneath whatever arrives at the same depth
	copy.add<UIWidget>();
	// Several copies may lie beneath all. With one depth for all their panels, the newest copy covers the
	// others.
	constexpr int BENEATH_ALL = -10'000;
	for (const UIPanel* const panel : panels)
		add_still(copy, *panel, is_beneath_all ? BENEATH_ALL : panel->depth());
	TweenExit& tween = copy.add<TweenExit>();
	tween.set_scale({1, 1, 1}, {scale, scale, 1});
	tween.set_alpha(1, alpha);
	tween.set_duration(duration);
	tween.play();
}

void UIExit::play() { play_still(object(), /*is_beneath_all=*/false, m_scale, m_alpha, m_duration); }

void UIExit::linger(SceneObject& object, float seconds)
{
	play_still(object, /*is_beneath_all=*/true, 1, 1, seconds);
}

static Component* make_exit(SceneObject& around, Attributes& attributes)
{
	UIExit& exit = around.add<UIExit>();
	exit.set(attributes.number("scale", 1), attributes.number("alpha", 1), attributes.number("time", 0.12f));
	return &exit;
}

static const bool s_is_registered = (add_element_kind({"leave", nullptr, make_exit}), true);

} // namespace engine

// What a widget painted last, kept so that its panel repaints only the widgets that changed.
#pragma once

#include "engine/objects/scene_object.h"
#include "engine/render/draw_list.h"
#include "engine/ui/widget.h"

namespace engine {

struct UIWidget::Painting {
	DrawList list;
	bool is_valid = false; // false when the widget has changed since
	Pose pose;
	float alpha = 0;
	int cache_round = 0;

	// The scale at which pictures are rendered. It follows the actual scale once that stops changing.
	float detail = 0;
	float last_scale = 0;
	int steady_scale_frames = 0;
};

} // namespace engine

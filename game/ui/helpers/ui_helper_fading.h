// Fades a widget, with all that is inside it, from its present alpha to another.
#pragma once

#include "game/base/scene_node.h"

#include <vector>

namespace game::UIHelper {

// Times are in seconds. Replaces a running fade of that object; without a duration it applies at once.
void fade(SceneNode node, float alpha, float duration, float delay = 0);

template<class T> void fade(const std::vector<engine::Ref<T>>& nodes, float alpha, float duration)
{
	for (const engine::Ref<T>& node : nodes) fade(node, alpha, duration);
}

} // namespace game::UIHelper

// Switches the optional parts of a template on and off. Missing parts are skipped.
#pragma once

#include "game/base/scene_node.h"

#include <vector>

namespace game::UIHelper {

inline void set_displayed(SceneNode node, bool is_displayed)
{
	if (node) node->set_active(is_displayed);
}

template<class T> void set_displayed(const std::vector<engine::Ref<T>>& nodes, bool is_displayed)
{
	for (const engine::Ref<T>& node : nodes) set_displayed(node, is_displayed);
}

} // namespace game::UIHelper

// The two layers of the scene that the game uses.
#pragma once

#include "engine/objects/scene_object.h"
#include "engine/ui/ui_camera.h"

#include <string>

namespace game {

class LayerDefinitions {
public:
	static int32_t UI() { return engine::Layer::UI; }
	static int32_t World() { return engine::Layer::WORLD; }
	static std::string get_name(int32_t layer)
	{
		return layer == UI() ? "UI" : layer == World() ? "World" : "TODO";
	}
	static bool is_world(const engine::Component* component)
	{
		return component && component->object().layer == World();
	}
};

} // namespace game

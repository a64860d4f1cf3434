// Short effects for the eye.
#pragma once

#include "engine/core/math.h"
#include "game/base/manager_singleton.h"
#include "game/base/scene_node.h"
#include "game/enums/visual_effect_type.h"

namespace game {

// An effect is known by the name of its type. It plays above the screens, and stays where it began.
class VisualEffectsManager : public ManagerSingleton<VisualEffectsManager> {
	COMPONENT(VisualEffectsManager, ManagerSingleton<VisualEffectsManager>)
	static void setup() {}
	static void spawn(VisualEffectType type, SceneNode at);
	static void spawn(VisualEffectType type, engine::Vec3 place);
};

} // namespace game

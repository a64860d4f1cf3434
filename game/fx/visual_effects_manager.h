// Short effects for the eye.
#pragma once

#include "engine/core/math.h"
#include "game/enums/visual_effect_type.h"
#include "game/app/manager_singleton.h"

namespace game {

class VisualEffectsManager : public ManagerSingleton<VisualEffectsManager> {
	COMPONENT(VisualEffectsManager, ManagerSingleton<VisualEffectsManager>)
	static void setup() {}
	static void spawn(VisualEffectType, engine::Vec3 /*place*/) {}
};

} // namespace game

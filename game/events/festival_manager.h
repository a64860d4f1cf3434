// The festivals of the year.
#pragma once

#include "game/app/manager_singleton.h"
#include "game/enums/feature_state.h"

namespace game {

class FestivalManager : public ManagerSingleton<FestivalManager> {
	COMPONENT(FestivalManager, ManagerSingleton<FestivalManager>)
	static void setup() {}
	static void refresh() {}
	static game::FeatureState FeatureState() { return game::FeatureState::Invalid; }
};

} // namespace game

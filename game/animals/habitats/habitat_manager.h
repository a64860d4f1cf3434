// The places where animals live.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/enums/habitat_type.h"

#include <memory>
#include <vector>

namespace game {

class Animal;

class HabitatManager : public ManagerSingleton<HabitatManager> {
	COMPONENT(HabitatManager, ManagerSingleton<HabitatManager>)
	static void setup() {}
	static void refresh() {}
	static HabitatType ActiveHabitatType() { return HabitatType::Invalid; }
	static std::vector<std::shared_ptr<Animal>> get_animals(HabitatType) { return {}; }
};

} // namespace game

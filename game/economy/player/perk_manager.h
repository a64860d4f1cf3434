// Lasting advantages.
#pragma once

#include "game/enums/perk_type.h"

namespace game {

class PerkManager {
public:
	static void setup() {}
	static double get_total_value(PerkType) { return 0; }
};

} // namespace game

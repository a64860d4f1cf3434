// One animal of the player.
#pragma once

#include "engine/core/event.h"

namespace game {

class Animal {
public:
	static inline engine::Event<> on_animal_acquired_event;
	static inline engine::Event<> on_animal_evolved_event;
};

} // namespace game

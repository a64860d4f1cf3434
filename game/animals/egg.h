// An egg on the board.
#pragma once

#include "engine/core/event.h"
#include "game/enums/egg_type.h"

namespace game {

class Animal;

class Egg {
public:
	game::EggType EggType() const { return game::EggType::Invalid; }

	// The events are static, so a listener subscribes once for the class and learns from the first
	// argument which egg is concerned.
	static inline engine::Event<const std::shared_ptr<Egg>&, const std::shared_ptr<Animal>&,
	                            bool /*duplicate*/>
	    on_egg_hatched_event;
	static inline engine::Event<const std::shared_ptr<Egg>&> on_egg_incubation_event;
};

} // namespace game

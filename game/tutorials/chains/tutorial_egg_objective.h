// The chain that shows how feeding earns eggs.
#pragma once

#include "game/tutorials/chains/tutorial_feed.h"

namespace game {

// Has the player feed an animal, once eggs are unlocked.
class TutorialEggObjective_00 : public TutorialFeed {
	COMPONENT(TutorialEggObjective_00, TutorialFeed)

	static void register_step();

protected:
	Ptr<Animal> get_animal() override { return s_animal_and_candy.first; }
	Ptr<Candy> get_candy() override;

private:
	static void cache_animal_candy() { s_animal_and_candy = get_animal_candy(); }
	static bool is_due();

	static inline AnimalCandy s_animal_and_candy;
};

// Points at the egg objective in the top bar.
class TutorialEggObjective_01 : public TutorialInteraction {
	COMPONENT(TutorialEggObjective_01, TutorialInteraction)

	static void register_step();

protected:
	engine::SceneObject* get_target_transform() override;
};

} // namespace game

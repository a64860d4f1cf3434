// The steps that show the way from a full habitat to the next one.
#pragma once

#include "game/tutorials/tutorial_interaction.h"

namespace game {

// Points at the objective in the top bar once the player has closed the celebration of a full habitat. Both
// steps wait for the same event, so the second is shown only in a later run.
class TutorialHabitatComplete : public TutorialInteraction {
	COMPONENT(TutorialHabitatComplete, TutorialInteraction)

protected:
	engine::SceneObject* get_target_transform() override;
	void set_text(const std::string& key); // with the name of the next habitat
};

// Says which habitat comes next.
class TutorialHabitatComplete_00 : public TutorialHabitatComplete {
	COMPONENT(TutorialHabitatComplete_00, TutorialHabitatComplete)

	static void register_step();

protected:
	void on_show_start() override;
};

// Reminds the player of the objective.
class TutorialHabitatComplete_01 : public TutorialHabitatComplete {
	COMPONENT(TutorialHabitatComplete_01, TutorialHabitatComplete)

	static void register_step();

protected:
	void on_show_start() override;
};

} // namespace game

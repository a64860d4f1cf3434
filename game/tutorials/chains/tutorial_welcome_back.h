// The chain that explains what the animals earn while the player is away.
#pragma once

#include "game/tutorials/tutorial_interaction.h"

namespace game {

// Points at the amount in the welcome-back popup. Never shown in the first session.
class TutorialWelcomeBack_00 : public TutorialInteraction {
	COMPONENT(TutorialWelcomeBack_00, TutorialInteraction)

	static void register_step();

protected:
	engine::SceneObject* get_target_transform() override;
};

// Names the limit of the time away. Whether to collect or to double the earnings is left to the player.
class TutorialWelcomeBack_01 : public TutorialInteraction {
	COMPONENT(TutorialWelcomeBack_01, TutorialInteraction)
	FIELDS(m_label_time_cap)

	static void register_step();

protected:
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;
	void add_listeners() override;

private:
	Label m_label_time_cap;
};

} // namespace game

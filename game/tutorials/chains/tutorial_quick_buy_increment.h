// The step that teaches raising the level of the quick-buy candy.
#pragma once

#include "game/tutorials/tutorial_interaction.h"

namespace game {

// Lifts the quick-buy widget's plus button, and ends when the level changes.
class TutorialQuickBuyIncrement_00 : public TutorialInteraction {
	COMPONENT(TutorialQuickBuyIncrement_00, TutorialInteraction)

	static void register_step();

protected:
	void add_listeners() override;
	engine::SceneObject* get_target_transform() override;
};

} // namespace game

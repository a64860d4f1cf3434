// The step that introduces lucky events.
#pragma once

#include "game/tutorials/tutorial_interaction.h"

namespace game {

// Points at a lucky-event box on the board. A player who has collected one skips it.
class TutorialLuckyEvent_00 : public TutorialInteraction {
	COMPONENT(TutorialLuckyEvent_00, TutorialInteraction)

	static void register_step();
	static bool is_feature_used();

protected:
	engine::SceneObject* get_target_transform() override;
};

} // namespace game

// The chain that leads to the first spin of the fortune wheel. A player who has spun skips it.
#pragma once

#include "game/tutorials/tutorial_toast.h"

namespace game {

// Points at the wheel's toast once the player has a token.
class TutorialFortuneWheel_00 : public TutorialToast {
	COMPONENT(TutorialFortuneWheel_00, TutorialToast)

	static void register_step();
	static bool is_feature_used();
	std::string_view ToastType() const override;

protected:
	void add_listeners() override;
};

// Points at the spin button.
class TutorialFortuneWheel_01 : public TutorialInteraction {
	COMPONENT(TutorialFortuneWheel_01, TutorialInteraction)

	static void register_step();
	static bool is_feature_used();

protected:
	void add_listeners() override;
	engine::SceneObject* get_target_transform() override;
};

// After a spin, points at the video that gives another.
class TutorialFortuneWheel_02 : public TutorialInteraction {
	COMPONENT(TutorialFortuneWheel_02, TutorialInteraction)

	static void register_step();

protected:
	void add_listeners() override;
	engine::SceneObject* get_target_transform() override;
};

} // namespace game

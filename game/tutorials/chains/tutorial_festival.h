// The steps that introduce a festival and the rewards of its objectives.
#pragma once

#include "game/tutorials/tutorial_toast.h"

namespace game {

// Points at the festival tab, in place of the popup that announces an active festival.
class TutorialFestival_00 : public TutorialInteraction {
	COMPONENT(TutorialFestival_00, TutorialInteraction)

	static void register_step();

protected:
	void add_listeners() override;
	engine::SceneObject* get_target_transform() override;
};

// Points at the toast of a reward that is ready.
class TutorialFestivalReward_00 : public TutorialToast {
	COMPONENT(TutorialFestivalReward_00, TutorialToast)

	static void register_step();
	std::string_view ToastType() const override;

protected:
	void add_listeners() override;
};

// Points at the first objective of the first track while its reward is ready.
class TutorialFestivalReward_01 : public TutorialInteraction {
	COMPONENT(TutorialFestivalReward_01, TutorialInteraction)

	static void register_step();

protected:
	void add_listeners() override;
	engine::SceneObject* get_target_transform() override;
};

} // namespace game

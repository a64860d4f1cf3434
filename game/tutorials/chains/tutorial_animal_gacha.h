// The chain that leads to a free first spin of the animal gacha.
#pragma once

#include "game/tutorials/tutorial_toast.h"

namespace game {

// Points at the gacha's toast. A player who has spun skips the chain.
class TutorialAnimalGacha_00 : public TutorialToast {
	COMPONENT(TutorialAnimalGacha_00, TutorialToast)

	static void register_step();
	static bool is_feature_used();
	std::string_view ToastType() const override;

protected:
	void add_listeners() override;
	void on_show_start() override;
};

// Makes the bronze spin free, and points at it.
class TutorialAnimalGacha_01 : public TutorialInteraction {
	COMPONENT(TutorialAnimalGacha_01, TutorialInteraction)

	static void register_step();

protected:
	void add_listeners() override;
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;
};

} // namespace game

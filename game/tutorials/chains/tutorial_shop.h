// The steps that point at the shop when it opens, and at its better offers after each shop level.
#pragma once

#include "game/tutorials/tutorial_interaction.h"

namespace game {

// Base of the steps that point at the shop tab and end when any screen is dismissed.
class TutorialShopTab : public TutorialInteraction {
	COMPONENT(TutorialShopTab, TutorialInteraction)

protected:
	void add_listeners() override;
	engine::SceneObject* get_target_transform() override;
};

// Shown when the player returns to a habitat and the shop is unlocked.
class TutorialShop_00 : public TutorialShopTab {
	COMPONENT(TutorialShop_00, TutorialShopTab)

	static void register_step();
};

// Shown once for each shop level. Makes the cash offers show the amounts of the level before.
class TutorialShopLevelUp_00 : public TutorialShopTab {
	COMPONENT(TutorialShopLevelUp_00, TutorialShopTab)

	static constexpr const char* SAVE_KEY_IS_VIEWED = "TutorialShopLevelUp_00:IsViewed{0}";

	static void register_step();

protected:
	void on_dismiss_start() override;
	void on_show_start() override;
};

// Shown in the shop once for each shop level. Reveals the new amounts, from the last cash offer to the first.
class TutorialShopLevelUp_01 : public TutorialBase {
	COMPONENT(TutorialShopLevelUp_01, TutorialBase)
	FIELDS(m_delay_animation, m_delay_animation_free)

	static constexpr const char* SAVE_KEY_IS_VIEWED = "TutorialShopLevelUp_01:IsViewed{0}";

	static void register_step();

protected:
	void add_listeners() override;
	void on_dismiss_start() override;
	void on_show_start() override;

private:
	engine::Routine animation_routine();

	float m_delay_animation = 0;      // seconds before each offer's reveal
	float m_delay_animation_free = 0; // the same for an offer that is free
	engine::RoutineSlot m_coroutine_animation;
};

} // namespace game

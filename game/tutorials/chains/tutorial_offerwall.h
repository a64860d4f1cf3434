// The chain that shows the offerwall to a player who is short of gems.
#pragma once

#include "game/tutorials/tutorial_interaction.h"

namespace game {

// Points at the shop tab, unless the player has seen the offerwall in this run or has points from it.
class TutorialOfferwall_00 : public TutorialInteraction {
	COMPONENT(TutorialOfferwall_00, TutorialInteraction)

	static void register_step();

protected:
	void add_listeners() override;
	engine::SceneObject* get_target_transform() override;
};

// Points at the offerwall's row in the shop.
class TutorialOfferwall_01 : public TutorialInteraction {
	COMPONENT(TutorialOfferwall_01, TutorialInteraction)

	static void register_step();
	game::IncentType IncentTypeOfferwall() const override { return game::IncentType::TapjoyTutorial; }
	void on_offerwall_click() override {}

protected:
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;
};

// Offers a video for a few offerwall points, and opens the offerwall after it.
class TutorialOfferwall_02 : public TutorialBase {
	COMPONENT(TutorialOfferwall_02, TutorialBase)

	static void register_step();
	void on_watch_video_click() override; // credits the points at once
	bool on_incent_complete(game::IncentType type, int32_t points) override;
};

} // namespace game

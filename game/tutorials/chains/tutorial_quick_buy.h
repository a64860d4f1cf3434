// The steps that teach the quick-buy button.
#pragma once

#include "game/tutorials/tutorial_interaction.h"

namespace game {

// Lifts the quick-buy widget and gives the player any cash that is missing. Ends when NumCandyPurchased()
// candies have been bought, or when a popup opens.
class TutorialQuickBuy : public TutorialInteraction {
	COMPONENT(TutorialQuickBuy, TutorialInteraction)

	virtual int32_t NumCandyPurchased() const { return 1; }
	static double get_price_amount(int32_t num_candies); // in soft currency, at the quick-buy level

protected:
	virtual std::string get_text() const { return {}; } // replaces the text of the step's labels
	void add_listeners() override;
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;

private:
	void on_product_candy_purchased_listener();

	int32_t m_num_candy_purchased = 0;
};

// Repeatable: reminds an idle player who has the room and the cash for a candy. Also ends when the board is
// full.
class TutorialQuickBuy_00 : public TutorialQuickBuy {
	COMPONENT(TutorialQuickBuy_00, TutorialQuickBuy)
	FIELDS(m_cooldown_duration)

	static void register_step();
	static void show_tutorial();
	static void start_cooldown(float duration); // seconds; ignored while the cooldown runs

protected:
	void add_listeners() override;
	void on_dismiss_start() override;

private:
	void on_tutorial_heartbeat_listener();

	float m_cooldown_duration = 0; // seconds
};

} // namespace game

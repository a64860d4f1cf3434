// The intro chain, which leads a new player from the map to their first fed animal.
#pragma once

#include "game/tutorials/chains/tutorial_feed.h"
#include "game/tutorials/chains/tutorial_merge.h"
#include "game/tutorials/chains/tutorial_quick_buy.h"

namespace game {

// Points at the first habitat on the map. A player who already owns an animal skips the chain.
class TutorialIntro_00 : public TutorialInteraction {
	COMPONENT(TutorialIntro_00, TutorialInteraction)

	static void register_step();

protected:
	void add_listeners() override;
	engine::SceneObject* get_target_transform() override;
};

// Points at the first egg. A button of its template covers the egg and ends the step.
class TutorialIntro_01 : public TutorialInteraction {
	COMPONENT(TutorialIntro_01, TutorialInteraction)

	static void register_step();

protected:
	engine::SceneObject* get_target_transform() override;
};

// Introduces the animal that hatched.
class TutorialIntro_02 : public TutorialBase {
	COMPONENT(TutorialIntro_02, TutorialBase)

	static void register_step();
};

// Has the player buy a candy.
class TutorialIntro_03 : public TutorialQuickBuy {
	COMPONENT(TutorialIntro_03, TutorialQuickBuy)

	static void register_step();

protected:
	std::string get_text() const override;
};

// Has the player feed that candy.
class TutorialIntro_04 : public TutorialFeed {
	COMPONENT(TutorialIntro_04, TutorialFeed)

	static void register_step();

protected:
	void on_show_start() override;
	Ptr<Candy> get_candy() override;
};

// Explains what feeding gives.
class TutorialIntro_05 : public TutorialBase {
	COMPONENT(TutorialIntro_05, TutorialBase)

	static void register_step();
};

// Has the player buy two candies.
class TutorialIntro_06 : public TutorialQuickBuy {
	COMPONENT(TutorialIntro_06, TutorialQuickBuy)

	static void register_step();
	int32_t NumCandyPurchased() const override { return 2; }

protected:
	std::string get_text() const override;
};

// Has the player merge them.
class TutorialIntro_07 : public TutorialMerge {
	COMPONENT(TutorialIntro_07, TutorialMerge)

	static void register_step();
};

// Has the player feed the merged candy. Its completion unlocks the toasts.
class TutorialIntro_08 : public TutorialFeed {
	COMPONENT(TutorialIntro_08, TutorialFeed)

	static void register_step();

protected:
	void on_show_start() override;
	Ptr<Candy> get_candy() override;
};

// Says goodbye.
class TutorialIntro_09 : public TutorialBase {
	COMPONENT(TutorialIntro_09, TutorialBase)

	static void register_step();

protected:
	void on_dismiss_start() override;
};

} // namespace game

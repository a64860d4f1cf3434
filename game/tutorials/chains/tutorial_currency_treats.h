// The chain that explains treats, and has the player buy an animal with them.
#pragma once

#include "game/tutorials/chains/tutorial_shop.h"

namespace game {

class ProductAnimal;

// Speaks at the hatch of a duplicate, once the shop is unlocked.
class TutorialCurrencyTreats_00 : public TutorialBase {
	COMPONENT(TutorialCurrencyTreats_00, TutorialBase)

	static void register_step();

protected:
	void add_listeners() override;
};

// Points at the shop tab when the player returns to a habitat with treats.
class TutorialCurrencyTreats_01 : public TutorialShopTab {
	COMPONENT(TutorialCurrencyTreats_01, TutorialShopTab)

	static void register_step();
};

// Points at the first animal on offer that the player lacks, and gives what is missing of its price.
class TutorialCurrencyTreats_02 : public TutorialInteraction {
	COMPONENT(TutorialCurrencyTreats_02, TutorialInteraction)

	static void register_step();

protected:
	void add_listeners() override;
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;

private:
	engine::Ref<ProductAnimal> m_product;
};

} // namespace game

// How a widget presents a reward that it has granted.
#include "game/ui/base/widget_base.h"

#include "game/animals/animal.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

void WidgetBase::show_reward_ux(WidgetReward* widget_reward, UISource source)
{
	if (!widget_reward) return;
	const Ptr<RewardBundle> bundle = widget_reward->RewardBundle();
	const Ptr<RewardBase> reward = bundle ? bundle->get_reward(0) : widget_reward->Reward();
	if (!reward) return;

	if (bundle && bundle->NumRewards() > 1) return ScreenManager::show<ScreenRewards>({bundle, source});
	if (const auto* animal = dynamic_cast<const RewardAnimal*>(reward.get())) {
		if (animal->Animal()) return ScreenManager::show<ScreenAnimalAcquired>({animal->Animal(), source});
		widget_reward->populate(reward); // the treats that were paid in place of the animal
	}
	if (const auto* egg = dynamic_cast<const RewardEgg*>(reward.get()); egg && egg->Egg())
		return ScreenManager::show<ScreenEggHatch>({egg->Egg(), source});
	widget_reward->show_flyoffs(0);
	refresh();
}

} // namespace game

// Shared by the level-up screen and the preview of the next level.
#pragma once

#include "game/rewards/ui/widget_reward.h"

namespace game {

// Returns, in order, the slots that hold no reward, bundle or definition.
inline std::vector<engine::Ref<WidgetReward>> get_free_slots(std::vector<engine::Ref<WidgetReward>> slots)
{
	std::erase_if(slots, [](const engine::Ref<WidgetReward>& slot) {
		return !slot || slot->Reward() || slot->RewardBundle() || slot->Definition();
	});
	return slots;
}

} // namespace game

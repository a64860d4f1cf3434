#include "game/rewards/ui/ui_helper_rewards.h"

#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/rewards/reward_kinds.h"

namespace game {

void UIHelper::populate(const std::vector<Ref<WidgetAnimalInfo>>& widgets, const Ptr<RewardAnimal>& reward)
{
	populate(widgets, reward ? reward->AnimalType() : AnimalType::Invalid);
}

void UIHelper::populate(const std::vector<Ref<WidgetAnimalInfo>>& widgets,
                        const Ptr<RewardDefinitionAnimal>& definition)
{
	populate(widgets, definition ? definition->AnimalType() : AnimalType::Invalid);
}

} // namespace game

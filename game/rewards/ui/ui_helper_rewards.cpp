#include "game/rewards/ui/ui_helper_rewards.h"

#include "game/animals/animal_manager.h"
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
	if (!definition || !definition->IsRandom())
		return populate(widgets, definition ? definition->AnimalType() : AnimalType::Invalid);
	const Ptr<AnimalDefinition> any = AnimalManager::get_definition(
	    [&](const AnimalDefinition& species) { return species.Rarity() == definition->Rarity(); });
	for (const Ref<WidgetAnimalInfo>& widget : widgets)
		if (widget) widget->populate_hidden(any, definition->DisplayName());
}

} // namespace game

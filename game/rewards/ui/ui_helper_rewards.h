// The forms of UIHelper::populate for rewards that a widget does not take itself.
#pragma once

#include "game/ui/helpers/ui_helper_lists.h"
#include "game/util/ptr.h"

namespace game {

class RewardAnimal;
class RewardDefinitionAnimal;
class WidgetAnimalInfo;

namespace UIHelper {

// Show the species. Null, and the definition of a random animal, dismiss the widgets.
void populate(const std::vector<Ref<WidgetAnimalInfo>>& widgets, const Ptr<RewardAnimal>& reward);
void populate(const std::vector<Ref<WidgetAnimalInfo>>& widgets,
              const Ptr<RewardDefinitionAnimal>& definition);

} // namespace UIHelper
} // namespace game

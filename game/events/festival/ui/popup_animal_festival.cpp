#include "game/events/festival/ui/popup_animal_festival.h"

#include "engine/ui/label.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/events/festival/ui/festival_ui_helper.h"
#include "game/rules/animal_rules.h"

#include <algorithm>

namespace game {

void PopupAnimalFestival::refresh()
{
	refresh_scrollable_base(/*is_data_dirty=*/true);
	start_festival_timer(*this, m_label_timer);
}

ScrollViewLayout::Entries PopupAnimalFestival::get_data()
{
	AnimalManager::Definitions species = AnimalManager::get_definitions([](const AnimalDefinition& each) {
		return EnumHelper::is_festival(each.AnimalType()) && each.GachaWeight() > 0;
	});
	WeightedObjectHelper::cache_weights(species);
	std::erase_if(species, [](const Ptr<AnimalDefinition>& each) { return each->Weight() <= 0; });
	std::ranges::stable_sort(species, {},
	                         [](const Ptr<AnimalDefinition>& each) { return each->EditorDisplayName(); });
	return {species.begin(), species.end()};
}

double PopupAnimalFestival::get_timer_seconds(Label) { return FestivalManager::SecondsCountdown(); }

} // namespace game

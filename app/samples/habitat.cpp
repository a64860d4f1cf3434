// Screenshot samples of the habitat.
#include "app/samples.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/habitat_ui/habitat/popup_habitat_acquired.h"
#include "game/habitat_ui/habitat/screen_habitat.h"

namespace game {

// One socket stays empty, so that no celebration covers the scenery.
static Arguments habitat()
{
	// Animals that are already acquired are skipped, so a Tiger or WolfGrey left by another sample
	// is not created twice.
	for (const AnimalType type : {AnimalType::Tiger, AnimalType::WolfGrey, AnimalType::HorseArabian})
		if (!AnimalManager::is_acquired(type)) AnimalManager::create_animal(type, AnimalSource::Debug);
	int32_t level = 2;
	// Covers each animal in the meadow, not just those created above. The level is raised before
	// it is used, so three animals get goals of 3, 4 and 5.
	for (const Ptr<Animal>& animal : HabitatManager::get_animals(HabitatType::GrasslandMeadow))
		animal->assign_feed_goal(++level);
	return {HabitatType::GrasslandMeadow};
}
static const Sample s_habitat{ScreenHabitat::CLASS_NAME, &habitat};

// Only names the habitat type; the habitat is not acquired here.
static Arguments habitat_acquired() { return {HabitatType::DesertCactus}; }
static const Sample s_habitat_acquired{PopupHabitatAcquired::CLASS_NAME, &habitat_acquired};

} // namespace game

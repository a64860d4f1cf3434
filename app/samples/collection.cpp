// Screenshot samples of the collection, an animal's page, and evolution.
#include "app/samples.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/habitat_ui/collection/popup_animal_evolution_line.h"
#include "game/habitat_ui/collection/popup_animal_info.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/habitat_ui/collection/screen_animal_evolve.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/shop/ui/popups/popup_product_animal_evolve.h"

namespace game {

// Gives the player animals, so that the collection, info and evolution screens have something to
// show. own() is the shared step, which acquires the habitat, creates the animal and returns it
// for use as an argument. The collection sample builds on the evolution one, while the species and
// evolution line popups take only a type and need no animal.
static Ptr<Animal> own(AnimalType animal_type)
{
	HabitatManager::acquire_habitat(HabitatManager::get_habitat_type(animal_type));
	AnimalManager::create_animal(animal_type, AnimalSource::Product);
	return AnimalManager::get_animal(animal_type);
}

static Arguments ready_to_evolve()
{
	// Several samples run this, so treats are topped up only when fewer than 200 are held: 199
	// become 439, while 200 stay as they are.
	if (!CurrencyManager::has_amount(CurrencyType::Treat, 200))
		CurrencyManager::add_amount(CurrencyType::Treat, 240, CurrencySource::DailyReward);
	return {own(AnimalType::Bastet)};
}

static Arguments collection()
{
	using enum AnimalType;
	// Called for its effects, the treats and Bastet; the arguments it returns are dropped.
	ready_to_evolve();
	for (const AnimalType animal_type : {Tiger, WolfGrey, HorseArabian, Tortoise, FoxFennec})
		own(animal_type)->set_viewed();
	own(Tiger)->set_favorite(true);
	// Peacock, like Bastet, is not marked as viewed here, so the collection is not made up of
	// viewed animals alone.
	own(Peacock);
	return {};
}

static const Sample s_inventory{ScreenAnimalInventory::CLASS_NAME, &collection};
static const Sample s_info{ScreenAnimalInfo::CLASS_NAME, &ready_to_evolve};
static const Sample s_offer{PopupProductAnimalEvolve::CLASS_NAME, &ready_to_evolve};
static const Sample s_evolve{ScreenAnimalEvolve::CLASS_NAME,
                             [] { return Arguments{own(AnimalType::DragonPink)}; }};
static const Sample s_acquired{ScreenAnimalAcquired::CLASS_NAME,
                               [] { return Arguments{own(AnimalType::Peacock)}; }};
static const Sample s_species{PopupAnimalInfo::CLASS_NAME, [] { return Arguments{AnimalType::Peacock}; }};
static const Sample s_line{PopupAnimalEvolutionLine::CLASS_NAME,
                           [] { return Arguments{AnimalEvolutionLine::Tiger}; }};

} // namespace game

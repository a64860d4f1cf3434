// The animals that the player owns.
#include "game/animals/animal_manager.h"

#include "framework/net/downloads/download_manager.h"
#include "framework/runtime/collections/list_extensions.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/save/save_slots.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/text/list_texts.h"

namespace game {

using hadrix::ABVariables;
using hadrix::ListExtensions;

static SaveSlots<Animal> s_animals{"AnimalManager::NumHexValues"};
// The animals with a feed boost. They are watched so that their profit drops when it ends.
static AnimalManager::Animals s_animals_feed_boost;
static std::map<Rarity, double> s_currency_treats_acquisition;
static bool s_is_waiting_for_asset_bundle = false;
static engine::RoutineSlot s_coroutine_feed_boost;
static engine::RoutineSlot s_wait_to_destroy;

void AnimalManager::setup()
{
	add_listeners();
	setup_definitions();
	s_initial_names = StringHelper::split_list(ABVariables::ANIMAL_INITIAL_NAMES.Value());
	s_initial_types = StringHelper::split_list(ABVariables::ANIMAL_INITIAL_TYPES.Value());
	s_currency_treats_acquisition =
	    StringHelper::parse_by_rarity(ABVariables::ANIMAL_CURRENCY_TREAT_AMOUNT_ACQUISITION.Value());
	AssetBundleManager::s_users[AssetBundleManager::Animals] = {&IsWaitingForAssetBundle,
	                                                            &check_asset_bundles};

	// A damaged save may hold a species twice; the earlier slot is kept.
	s_animals.load(
	    [](const std::string& hex) { return Animal::create(hex); },
	    [](const Animal& animal) { return animal.Definition() && !is_acquired(animal.AnimalType()); });
}

void AnimalManager::refresh()
{
	check_asset_bundles();
	refresh_feed_boost();
}

// ---- Listeners

static void on_animal_feed_listener(const Ptr<Animal>& animal, const Ptr<Candy>&)
{
	ListExtensions::add_unique(s_animals_feed_boost, animal);
}

static void on_egg_hatched_listener(const Ptr<Egg>&, const Ptr<Animal>& animal, bool is_duplicate)
{
	if (!is_duplicate) return;
	if (const double treats = AnimalManager::get_currency_treat_amount(animal); treats > 0)
		CurrencyManager::add_amount(CurrencyType::Treat, treats, CurrencySource::EggHatch);
}

static void on_currency_added_listener(Currency& currency, double, CurrencySource)
{
	if (currency.CurrencyType() == CurrencyType::Treat) AnimalManager::set_IsEvolutionUnlocked(true);
}

static void destroy_pending() { s_animals.destroy_pending(); }

void AnimalManager::add_listeners()
{
	listen<&on_animal_feed_listener>(Animal::on_animal_feed_event);
	listen<&check_asset_bundles>(hadrix::DownloadManager::on_bundle_deleted_event);
	listen<&check_asset_bundles>(hadrix::DownloadManager::on_bundle_download_succeeded_event);
	listen<&check_asset_bundles>(hadrix::DownloadManager::on_bundle_unloaded_event);
	listen<&on_egg_hatched_listener>(Egg::on_egg_hatched_event);
	listen<&on_currency_added_listener>(Currency::on_currency_added_event);
	listen<&destroy_pending>(SaveSystem::on_save_system_write_started_event);
}

// ---- Feed boosts

static void drop_ended_feed_boosts()
{
	std::erase_if(s_animals_feed_boost, [](const Ptr<Animal>& animal) {
		if (animal->IsFeedBoostActive()) return false;
		animal->set_dirty();
		return true;
	});
}

static engine::Routine feed_boost_routine()
{
	for (;;) {
		drop_ended_feed_boosts();
		co_await engine::next_frame;
	}
}

void AnimalManager::refresh_feed_boost()
{
	drop_ended_feed_boosts();
	s_animals_feed_boost.clear();
	for (const Ptr<Animal>& animal : get_animals())
		if (animal && animal->IsFeedBoostActive()) s_animals_feed_boost.push_back(animal);
	start_coroutine(feed_boost_routine(), s_coroutine_feed_boost);
}

int32_t AnimalManager::NumFeedBoosts() { return int32_t(s_animals_feed_boost.size()); }

// ---- Content bundles

bool AnimalManager::IsWaitingForAssetBundle() { return s_is_waiting_for_asset_bundle; }

void AnimalManager::check_asset_bundles()
{
	s_is_waiting_for_asset_bundle = false;
	for (const AssetBundleType bundle : get_asset_bundles()) {
		if (bundle == AssetBundleType::Invalid || AssetBundleManager::is_available_on_disk(bundle)) continue;
		AssetBundleManager::set_player_level_requirement(bundle, 0);
		s_is_waiting_for_asset_bundle = true;
	}
}

std::vector<AssetBundleType> AnimalManager::get_asset_bundles()
{
	AnimalTypes owned;
	for (const Ptr<Animal>& animal : get_animals())
		if (animal) owned.push_back(animal->AnimalType());
	return get_asset_bundle_types(owned);
}

// ---- Creating and destroying

Ptr<Animal> AnimalManager::create_animal(const Ptr<AnimalDefinition>& definition, AnimalSource source)
{
	if (!definition || source == AnimalSource::Invalid || is_acquired(definition)) return nullptr;
	return s_animals.create([&](const std::string& hex) { return Animal::create(definition, hex, source); });
}

Ptr<Animal> AnimalManager::create_animal(AnimalType animal_type, AnimalSource source)
{
	return create_animal(get_definition(animal_type), source);
}

void AnimalManager::create_animals(const AnimalTypes& animal_types, AnimalSource source)
{
	for (const AnimalType animal_type : animal_types) create_animal(animal_type, source);
}

void AnimalManager::destroy(const Ptr<Animal>& animal)
{
	if (s_animals.destroy(animal)) wait_to_call(&destroy_pending, s_wait_to_destroy);
}

void AnimalManager::destroy(const Animals& animals)
{
	for (const Ptr<Animal>& animal : animals) destroy(animal);
}

// ---- Lookups

const AnimalManager::Animals& AnimalManager::get_animals() { return s_animals.items(); }

int32_t AnimalManager::NumHexValues() { return s_animals.count(); }

int32_t AnimalManager::NumAnimals()
{
	return int32_t(
	    std::ranges::count_if(get_animals(), [](const Ptr<Animal>& animal) { return bool(animal); }));
}

int32_t AnimalManager::get_num_new_animals()
{
	return int32_t(std::ranges::count_if(
	    get_animals(), [](const Ptr<Animal>& animal) { return animal && animal->IsNew(); }));
}

AnimalManager::Animals AnimalManager::get_animals(const AnimalTypes& animal_types)
{
	Animals animals;
	for (const AnimalType animal_type : animal_types)
		ListExtensions::add_unique(animals, get_animal(animal_type));
	return animals;
}

AnimalManager::Animals AnimalManager::get_animals(HabitatType habitat_type)
{
	return get_animals(HabitatManager::get_animal_types(habitat_type));
}

Ptr<Animal> AnimalManager::get_animal(AnimalType animal_type)
{
	return s_animals.find([=](const Animal& animal) { return animal.AnimalType() == animal_type; });
}

Ptr<Animal> AnimalManager::get_animal(const std::function<bool(const Animal&)>& test)
{
	return s_animals.find(test);
}

Ptr<Animal> AnimalManager::get_animal(const std::string& hex)
{
	return s_animals.find([&](const Animal& animal) { return animal.Hex() == hex; });
}

// Returns the animal with the highest age times the sign; the earlier slot wins a tie.
static Ptr<Animal> get_animal_by_age(double sign, bool is_on_disk)
{
	Ptr<Animal> best;
	for (const Ptr<Animal>& animal : AnimalManager::get_animals()) {
		if (!animal || (is_on_disk && !animal->IsAvailableOnDisk())) continue;
		if (!best || sign * animal->SecondsAlive() > sign * best->SecondsAlive()) best = animal;
	}
	return best;
}

Ptr<Animal> AnimalManager::get_animal_oldest(bool is_on_disk) { return get_animal_by_age(1, is_on_disk); }
Ptr<Animal> AnimalManager::get_animal_youngest(bool is_on_disk) { return get_animal_by_age(-1, is_on_disk); }

bool AnimalManager::is_acquired(AnimalType animal_type) { return bool(get_animal(animal_type)); }

bool AnimalManager::is_acquired(const Ptr<AnimalDefinition>& definition)
{
	return definition && is_acquired(definition->AnimalType());
}

bool AnimalManager::is_acquired(const Ptr<Animal>& animal)
{
	return animal && std::ranges::count(get_animals(), animal) > 0;
}

bool AnimalManager::is_acquired(Rarity rarity)
{
	return rarity != Rarity::Invalid && get_definition([=](const AnimalDefinition& definition) {
		       return definition.Rarity() == rarity && Statistics::is_acquired(definition.AnimalType());
	       });
}

// ---- What a new egg should hatch, and what a duplicate pays

AnimalManager::SpeciesCount AnimalManager::get_num_animal_types()
{
	SpeciesCount count;
	for (const Ptr<AnimalDefinition>& definition : get_definitions()) {
		if (definition->AnimalType() == AnimalType::Invalid) continue;
		const bool is_owned = is_acquired(definition);
		(is_owned ? count.num_acquired : count.num_unacquired) += 1;
		(is_owned ? count.rarity_acquired : count.rarity_unacquired) += int32_t(definition->Rarity());
	}
	return count;
}

bool AnimalManager::is_forced_unaquired()
{
	const SpeciesCount count = get_num_animal_types();
	return count.num_acquired < PlayerManager::get_theoretical_acquired_animal_types() &&
	       count.rarity_acquired < PlayerManager::get_theoretical_acquired_animal_rarity();
}

AnimalType AnimalManager::get_next_initial_animal_type(Rarity rarity_min, Rarity rarity_max)
{
	const auto is_in_range = [=](Rarity rarity) { return rarity >= rarity_min && rarity <= rarity_max; };
	for (const std::string& entry : s_initial_types) {
		const Ptr<AnimalDefinition> named = get_definition(EnumHelper::parse_enum<AnimalType>(entry));
		if (named && !Statistics::is_acquired(named->AnimalType()) && is_in_range(named->Rarity()))
			return named->AnimalType();

		const Rarity rarity = EnumHelper::parse_enum<Rarity>(entry);
		if (rarity == Rarity::Invalid || !is_in_range(rarity) || is_acquired(rarity)) continue;
		const Ptr<AnimalDefinition> drawn = get_definition_random(
		    [=](const AnimalDefinition& definition) { return definition.Rarity() == rarity; });
		if (drawn) return drawn->AnimalType();
	}
	return AnimalType::Invalid;
}

double AnimalManager::get_currency_treat_amount(Rarity rarity)
{
	if (rarity == Rarity::Invalid) return 0;
	// Until the player has bought an animal, one duplicate pays for one in the shop.
	if (ProductManager::num_purchases<ProductAnimal>() == 0)
		for (const ProductAnimal* const product : ProductManager::get_active_product_animals_unacquired())
			if (product->Price().IsCurrencyTreat()) return product->PriceAmount();
	const auto entry = s_currency_treats_acquisition.find(rarity);
	return entry != s_currency_treats_acquisition.end() ? entry->second : 0;
}

double AnimalManager::get_currency_treat_amount(const Ptr<AnimalDefinition>& definition)
{
	return definition ? get_currency_treat_amount(definition->Rarity()) : 0;
}

double AnimalManager::get_currency_treat_amount(const Ptr<Animal>& animal)
{
	return animal ? get_currency_treat_amount(animal->Rarity()) : 0;
}

CurrencyDelta AnimalManager::get_duplicate_pay(const Ptr<AnimalDefinition>& definition, CurrencySource source)
{
	if (!is_acquired(definition)) return CurrencyDelta::INVALID;
	return {CurrencyType::Treat, get_currency_treat_amount(definition), source};
}

} // namespace game

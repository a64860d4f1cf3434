// Evolution lines, and the names that new animals get.
#include "game/animals/animal_manager.h"

#include "engine/content/texts.h"
#include "engine/values/utf8.h"
#include "framework/runtime/collections/list_extensions.h"
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_evolution_definition.h"
#include "game/animals/animal_name_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/text/string_cache.h"
#include "game/util/collection_helper.h"

namespace game {

using CollectionHelper::value_or_default;
using engine::Texts;
using hadrix::ListExtensions;

static Saved<bool> s_is_evolution_unlocked{"AnimalManager::IsEvolutionUnlocked"};
static std::map<AnimalEvolutionLine, Ptr<AnimalEvolutionDefinition>> s_definition_map_evolution;
static std::map<AnimalType, AnimalEvolutionLine> s_evolution_lines;

void AnimalManager::setup_evolution()
{
	for (const auto& line : Data()->m_definitions_animal_evolution) {
		s_definition_map_evolution[line->AnimalEvolutionLine()] = line;
		for (const AnimalType animal_type : line->AnimalTypes())
			s_evolution_lines[animal_type] = line->AnimalEvolutionLine();
	}
}

bool AnimalManager::IsEvolutionUnlocked() { return s_is_evolution_unlocked; }
void AnimalManager::set_IsEvolutionUnlocked(bool is_unlocked) { s_is_evolution_unlocked = is_unlocked; }

// Returns the text that tells the player why the animal cannot evolve, or an empty one if it can.
static std::string get_evolution_error(const Ptr<Animal>& animal)
{
	if (!AnimalManager::IsEvolutionUnlocked()) return Texts::get("ERROR_FEATURE_LOCKED");
	if (!animal) return Texts::get("ERROR_ANIMAL_NULL");

	const Ptr<AnimalDefinition> next = AnimalManager::get_definition_evolve(animal);
	if (!next) return Texts::get("ERROR_EVOLVE_MAXED");
	if (!AnimalManager::is_available_on_disk(next)) return Texts::get("ERROR_ASSET_BUNDLE_MISSING");

	const HabitatType habitat = HabitatManager::get_habitat_type(next);
	if (habitat == HabitatType::Invalid) return Texts::get("ERROR_FEATURE_LOCKED");
	if (!HabitatManager::is_acquired(habitat))
		return Texts::format("ERROR_EVOLVE_HABITAT_TYPE_LOCKED",
		                     {StringCache::DISPLAY_NAMES_HABITAT_TYPE[habitat]});
	if (AnimalManager::is_acquired(next)) return Texts::format("ERROR_EVOLVE_OWNED", {next->DisplayName()});
	return {};
}

bool AnimalManager::is_able_to_evolve(const Ptr<Animal>& animal)
{
	return get_evolution_error(animal).empty();
}

bool AnimalManager::is_able_to_evolve(const Ptr<Animal>& animal, std::string& error_message)
{
	error_message = get_evolution_error(animal);
	return error_message.empty();
}

Ptr<AnimalDefinition> AnimalManager::get_definition_evolve(const Ptr<Animal>& animal)
{
	return animal ? get_definition_evolve(animal->AnimalType()) : nullptr;
}

Ptr<AnimalDefinition> AnimalManager::get_definition_evolve(AnimalType animal_type)
{
	const auto line = get_definition_evolution(animal_type);
	return line ? get_definition(line->get_next(animal_type)) : nullptr;
}

AnimalEvolutionLine AnimalManager::get_animal_evolution_line(AnimalType animal_type)
{
	return value_or_default(s_evolution_lines, animal_type, AnimalEvolutionLine::Invalid);
}

Ptr<AnimalEvolutionDefinition> AnimalManager::get_definition(AnimalEvolutionLine line)
{
	return value_or_default(s_definition_map_evolution, line);
}

Ptr<AnimalEvolutionDefinition> AnimalManager::get_definition_evolution(AnimalType animal_type)
{
	return get_definition(get_animal_evolution_line(animal_type));
}

AnimalManager::AnimalTypes AnimalManager::get_animal_types(AnimalEvolutionLine line)
{
	const auto definition = get_definition(line);
	return definition ? definition->AnimalTypes() : AnimalTypes();
}

// ---- Names

std::string AnimalManager::get_random_display_name()
{
	constexpr int32_t MAX_ATTEMPTS = 101;
	for (int32_t attempt = 0; attempt < MAX_ATTEMPTS; ++attempt)
		if (std::string name = generate_random_display_name();
		    engine::count_characters(name) <= NAME_LENGTH_LIMIT)
			return name;
	return ListExtensions::get_random_entry(Data()->m_names_proper);
}

std::string AnimalManager::generate_random_display_name()
{
	const int32_t index = Statistics::get_num_animals_acquired();
	if (ListExtensions::is_index_valid(s_initial_names, index)) return s_initial_names[size_t(index)];

	AnimalManager& data = *Data();
	const auto any_of = [](const std::vector<std::string>& words) {
		return ListExtensions::get_random_entry(words);
	};
	const auto titled = [&](const std::vector<std::string>& words) {
		const std::string title = any_of(data.m_names_title);
		return title + " " + any_of(words);
	};
	const auto kind = WeightedObjectHelper::get_random_weighted_entry(data.m_definitions_animal_name);
	switch (kind ? kind->AnimalNameType() : AnimalNameType::Invalid) {
	case AnimalNameType::Noun: return any_of(data.m_names_noun);
	case AnimalNameType::Proper: return any_of(data.m_names_proper);
	case AnimalNameType::TitleNoun: return titled(data.m_names_noun);
	case AnimalNameType::TitleProper: return titled(data.m_names_proper);
	default: return ListExtensions::first(s_initial_names);
	}
}

} // namespace game

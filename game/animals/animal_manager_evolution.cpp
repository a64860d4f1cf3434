// Evolution lines, and the names that new animals get.
#include "game/animals/animal_manager.h"

#include "engine/content/texts.h"
#include "engine/system/languages.h"
#include "engine/values/utf8.h"
#include "framework/runtime/collections/list_extensions.h"
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_evolution_definition.h"
#include "game/animals/animal_name_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/text/list_texts.h"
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

// Returns one of the words that the text of this key lists in the player's language.
static std::string any_word_of(const char* key)
{
	return ListExtensions::get_random_entry(StringHelper::split_list(Texts::get(key), " "));
}

static std::string titled_word_of(const char* key)
{
	const std::string title = any_word_of("ANIMAL_NAMES_TITLE");
	return Texts::format("PHRASE_TITLE_AND_NAME", {title, any_word_of(key)});
}

// Names that remote variables give in English may have a text of their own.
static std::string translated_name(const std::string& name)
{
	const std::string* const text = Texts::find("ANIMAL_NAME_" + engine::to_upper(name));
	return text ? *text : name;
}

std::string AnimalManager::get_random_display_name()
{
	constexpr int32_t MAX_ATTEMPTS = 101;
	for (int32_t attempt = 0; attempt < MAX_ATTEMPTS; ++attempt)
		if (std::string name = generate_random_display_name();
		    engine::count_characters(name) <= NAME_LENGTH_LIMIT)
			return name;
	return any_word_of("ANIMAL_NAMES_PROPER");
}

std::string AnimalManager::generate_random_display_name()
{
	const int32_t index = Statistics::get_num_animals_acquired();
	if (ListExtensions::is_index_valid(s_initial_names, index))
		return translated_name(s_initial_names[size_t(index)]);

	const auto kind = WeightedObjectHelper::get_random_weighted_entry(Data()->m_definitions_animal_name);
	switch (kind ? kind->AnimalNameType() : AnimalNameType::Invalid) {
	case AnimalNameType::Noun: return any_word_of("ANIMAL_NAMES_NOUN");
	case AnimalNameType::Proper: return any_word_of("ANIMAL_NAMES_PROPER");
	case AnimalNameType::TitleNoun: return titled_word_of("ANIMAL_NAMES_NOUN");
	case AnimalNameType::TitleProper: return titled_word_of("ANIMAL_NAMES_PROPER");
	default: return translated_name(ListExtensions::first(s_initial_names));
	}
}

} // namespace game

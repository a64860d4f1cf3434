// Lookups over the definitions of species, categories and hybrids.
#include "game/animals/animal_manager.h"

#include "engine/core/log.h"
#include "framework/runtime/collections/list_extensions.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal.h"
#include "game/animals/animal_category_definition.h"
#include "game/animals/animal_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/rules/animal_rules.h"
#include "game/rules/rarity_rules.h"
#include "game/text/list_texts.h"
#include "game/util/collection_helper.h"

namespace game {

using CollectionHelper::contains;
using CollectionHelper::value_or_default;
using hadrix::ABVariables;
using hadrix::ListExtensions;
using Definitions = AnimalManager::Definitions;

static std::map<AnimalType, Ptr<AnimalDefinition>> s_definition_map;
static std::map<AnimalCategory, Ptr<AnimalCategoryDefinition>> s_definition_map_category;

// Reads a remote list such as "Tiger,250|WolfGrey,40". Entries that are not a species and a number are
// skipped.
template<class Number> static std::map<AnimalType, Number> parse_overrides(const std::string& text)
{
	std::map<AnimalType, Number> overrides;
	for (const std::string& entry : StringHelper::split_list(text)) {
		const std::vector<std::string> fields = StringHelper::split_list_entry(entry);
		if (fields.size() != 2) continue;
		const auto animal_type = StringHelper::parse_field<AnimalType>(fields[0]);
		const auto number = StringHelper::parse_field<Number>(fields[1]);
		if (!animal_type) engine::log_warning("An animal override names no species: " + entry);
		if (animal_type && number) overrides[*animal_type] = *number;
	}
	return overrides;
}

void AnimalManager::setup_definitions()
{
	for (const auto& category : Data()->m_definitions_animal_category)
		s_definition_map_category[category->AnimalCategory()] = category;
	setup_evolution();

	const auto profits = parse_overrides<double>(ABVariables::ANIMAL_ATTRIBUTE_PROFIT.Value());
	const auto rarities = parse_overrides<int32_t>(ABVariables::ANIMAL_ATTRIBUTE_RARITY.Value());
	for (const Ptr<AnimalDefinition>& definition : get_definitions()) {
		const AnimalType type = definition->AnimalType();
		definition->setup(value_or_default(profits, type), Rarity(value_or_default(rarities, type, -1)));
		s_definition_map[type] = definition;
	}
}

// ---- Species

const Definitions& AnimalManager::get_definitions()
{
	static const Definitions s_none;
	return Data() ? Data()->m_definitions : s_none;
}

Definitions AnimalManager::get_definitions(const DefinitionTest& test)
{
	return CollectionHelper::find_all(get_definitions(), [&](const auto& each) { return test(*each); });
}

Definitions AnimalManager::get_definitions(AnimalCategory animal_category)
{
	return get_definitions(
	    [=](const AnimalDefinition& each) { return each.AnimalCategory() == animal_category; });
}

Definitions AnimalManager::get_definitions(const AnimalTypes& animal_types)
{
	return get_definitions(
	    [&](const AnimalDefinition& each) { return contains(animal_types, each.AnimalType()); });
}

Definitions AnimalManager::get_definitions(HabitatType habitat_type)
{
	return get_definitions(HabitatManager::get_animal_types(habitat_type));
}

Definitions AnimalManager::get_definitions(LineageType lineage_type)
{
	return get_definitions(HabitatManager::get_animal_types(lineage_type));
}

Ptr<AnimalDefinition> AnimalManager::get_definition(AnimalType animal_type)
{
	return value_or_default(s_definition_map, animal_type);
}

Ptr<AnimalDefinition> AnimalManager::get_definition(const DefinitionTest& test)
{
	return CollectionHelper::find(get_definitions(), [&](const auto& each) { return test(*each); });
}

Ptr<AnimalDefinition> AnimalManager::get_definition_random(const DefinitionTest& test)
{
	Definitions candidates = get_definitions(test);
	return WeightedObjectHelper::get_random_weighted_entry(candidates);
}

Ptr<AnimalCategoryDefinition> AnimalManager::get_definition(AnimalCategory animal_category)
{
	return value_or_default(s_definition_map_category, animal_category);
}

AnimalManager::AnimalTypes AnimalManager::get_animal_types(AnimalCategory animal_category)
{
	const auto category = get_definition(animal_category);
	return category ? category->get_animal_types() : AnimalTypes();
}

Rarity AnimalManager::get_rarity(AnimalType animal_type)
{
	const auto definition = get_definition(animal_type);
	return definition ? definition->Rarity() : Rarity::Invalid;
}

bool AnimalManager::is_any_unlocked(Rarity rarity)
{
	return bool(get_definition([=](const AnimalDefinition& each) {
		return each.Rarity() == rarity && HabitatManager::is_unlocked(each.AnimalType());
	}));
}

// ---- Hybrids

Ptr<AnimalDefinition> AnimalManager::get_definition_hybrid(AnimalType a, AnimalType b)
{
	return get_definition([=](const AnimalDefinition& each) {
		return contains(each.BaseTypes(), a) && contains(each.BaseTypes(), b);
	});
}

Ptr<AnimalDefinition> AnimalManager::get_definition_hybrid(const Ptr<AnimalDefinition>& a,
                                                           const Ptr<AnimalDefinition>& b)
{
	return a && b ? get_definition_hybrid(a->AnimalType(), b->AnimalType()) : nullptr;
}

Ptr<AnimalDefinition> AnimalManager::get_definition_hybrid(const AnimalTypes& parents)
{
	return parents.empty() ? nullptr : get_definition_hybrid(parents.front(), parents.back());
}

Ptr<AnimalDefinition> AnimalManager::get_definition_hybrid(const Definitions& parents)
{
	return parents.empty() ? nullptr : get_definition_hybrid(parents.front(), parents.back());
}

Definitions AnimalManager::get_definitions_hybrid(AnimalType parent)
{
	if (!EnumHelper::is_base_type(parent)) return {};
	return get_definitions([=](const AnimalDefinition& each) { return contains(each.BaseTypes(), parent); });
}

Definitions AnimalManager::get_definitions_hybrid(const AnimalTypes& parents)
{
	Definitions hybrids;
	for (size_t a = 0; a < parents.size(); ++a)
		for (size_t b = a + 1; b < parents.size(); ++b)
			ListExtensions::add_unique(hybrids, get_definition_hybrid(parents[a], parents[b]));
	return hybrids;
}

Definitions AnimalManager::get_definitions_base()
{
	return get_definitions(
	    [](const AnimalDefinition& each) { return each.IsBaseType() && is_acquired(each.AnimalType()); });
}

Definitions AnimalManager::get_definitions_base(AnimalType hybrid)
{
	const auto definition = get_definition(hybrid);
	return definition ? get_definitions(definition->BaseTypes()) : Definitions();
}

Definitions AnimalManager::get_definitions_base_compatible(AnimalType animal_type)
{
	AnimalTypes partners;
	for (const Ptr<AnimalDefinition>& definition : get_definitions())
		if (const AnimalType partner = definition->get_base_type_compatible(animal_type);
		    HabitatManager::is_unlocked(partner))
			partners.push_back(partner);
	return get_definitions(partners);
}

AnimalManager::AnimalTypes AnimalManager::get_animal_types_base(bool is_acquired)
{
	AnimalTypes types;
	for (const Ptr<AnimalDefinition>& definition : get_definitions())
		if (definition->IsBaseType() && (!is_acquired || Statistics::is_acquired(definition->AnimalType())))
			types.push_back(definition->AnimalType());
	return types;
}

// ---- Pictures and content bundles

std::string AnimalManager::get_portrait(AnimalType animal_type)
{
	const auto definition = get_definition(animal_type);
	return definition ? definition->PortraitName() : "";
}

std::string AnimalManager::get_sprite_name(AnimalCategory animal_category)
{
	if (animal_category == AnimalCategory::Invalid) return "IconAnimalCategory_Unknown";
	if (animal_category == AnimalCategory::Global) return "IconAnimalCategory_Generic";
	const auto category = get_definition(animal_category);
	return category ? category->SpriteName() : "";
}

AssetBundleType AnimalManager::get_asset_bundle_type(AnimalType animal_type)
{
	const auto definition = get_definition(animal_type);
	return definition ? definition->AssetBundleType() : AssetBundleType::Invalid;
}

std::vector<AssetBundleType> AnimalManager::get_asset_bundle_types(const AnimalTypes& animal_types)
{
	std::vector<AssetBundleType> bundles;
	for (const AnimalType animal_type : animal_types)
		ListExtensions::add_unique_enum(bundles, get_asset_bundle_type(animal_type));
	return bundles;
}

bool AnimalManager::is_available_on_disk(const Ptr<AnimalDefinition>& definition)
{
	if (!definition) return false;
	const AssetBundleType bundle = definition->AssetBundleType();
	return bundle == AssetBundleType::Invalid || AssetBundleManager::is_available_on_disk(bundle);
}

bool AnimalManager::is_available_on_disk(AnimalType animal_type)
{
	return is_available_on_disk(get_definition(animal_type));
}

bool AnimalManager::is_available_on_disk(const Ptr<Animal>& animal)
{
	return animal && is_available_on_disk(animal->Definition());
}

bool AnimalManager::is_available_on_disk(const AnimalTypes& animal_types)
{
	return !animal_types.empty() &&
	       std::ranges::all_of(animal_types, [](AnimalType type) { return is_available_on_disk(type); });
}

} // namespace game

/*
 * Answers which lineage a habitat, animal or currency belongs to and which habitat comes before or
 * after another. Nearly every lookup goes through find_definition, a linear search of the loaded
 * definitions, and turns a missing result into Invalid or an empty value, so callers needn't check
 * for null. Animals are resolved in two steps, first to their habitat through HabitatManager and
 * then to the lineage that lists it. The active lineage is a saved value that setup() brings back
 * to Earth.
 */
#include "game/animals/habitats/lineage_manager.h"

#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_definition.h"
#include "game/save/saved.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_helper.h"

namespace game {

static Saved<LineageType> s_active_lineage_type{"LineageManager::ActiveLineageType", LineageType::Earth};

void LineageManager::setup()
{
	// Written directly rather than through set_active_lineage, so correcting an old save raises no
	// change event.
	if (ActiveLineageType() != LineageType::Earth) s_active_lineage_type = LineageType::Earth;
}

LineageType LineageManager::ActiveLineageType() { return s_active_lineage_type; }

void LineageManager::set_active_lineage(LineageType lineage_type)
{
	// Kept before the write because the event reports both the old and the new lineage.
	const LineageType previous = ActiveLineageType();
	if (lineage_type == LineageType::Invalid || lineage_type == previous) return;
	s_active_lineage_type = lineage_type;
	on_lineage_changed_event(previous, lineage_type);
}

// ---- Lineages. There are too few to be worth an index.

template<class Test> Ptr<LineageDefinition> LineageManager::find_definition(Test test)
{
	// Without loaded data every search ends here with null, and the lookups built on it return
	// their empty results.
	if (!Data()) return nullptr;
	return CollectionHelper::find(Data()->m_definitions, [&](const auto& each) { return test(*each); });
}

static LineageType type_of(const Ptr<LineageDefinition>& definition)
{
	// Lets the searches by habitat and currency pass on a null result without a check of their
	// own.
	return definition ? definition->LineageType() : LineageType::Invalid;
}

Ptr<LineageDefinition> LineageManager::get_definition(LineageType lineage_type)
{
	return find_definition([=](const LineageDefinition& each) { return each.LineageType() == lineage_type; });
}

CurrencyType LineageManager::get_currency_soft(LineageType lineage_type)
{
	const auto definition = get_definition(lineage_type);
	return definition ? definition->CurrencySoft() : CurrencyType::Invalid;
}

SoundType LineageManager::get_lineage_music(LineageType lineage_type)
{
	const auto definition = get_definition(lineage_type);
	return definition ? definition->Music() : SoundType::Invalid;
}

std::string LineageManager::get_lineage_sprite_name(LineageType lineage_type)
{
	const auto definition = get_definition(lineage_type);
	return definition ? definition->SpriteName() : "";
}

std::string LineageManager::get_lineage_texture_name(LineageType lineage_type)
{
	const auto definition = get_definition(lineage_type);
	return definition ? definition->TextureName() : "";
}

LineageType LineageManager::get_lineage_type(HabitatType habitat_type)
{
	return type_of(find_definition([=](const LineageDefinition& each) {
		return CollectionHelper::contains(each.HabitatTypes(), habitat_type);
	}));
}

LineageType LineageManager::get_lineage_type(AnimalType animal_type)
{
	// The habitat is the link: an animal whose habitat is in no lineage's list gets Invalid.
	return get_lineage_type(HabitatManager::get_habitat_type(animal_type));
}

LineageType LineageManager::get_lineage_type(const Ptr<AnimalDefinition>& definition)
{
	return get_lineage_type(HabitatManager::get_habitat_type(definition));
}

LineageType LineageManager::get_lineage_type(const Ptr<Animal>& animal)
{
	return get_lineage_type(HabitatManager::get_habitat_type(animal));
}

LineageType LineageManager::get_lineage_type(CurrencyType currency_soft)
{
	return type_of(
	    find_definition([=](const LineageDefinition& each) { return each.CurrencySoft() == currency_soft; }));
}

LineageType LineageManager::get_lineage_type_final()
{
	// The final lineage is the last in the authored list, so reordering the definitions changes
	// the answer.
	return Data() && !Data()->m_definitions.empty() ? type_of(Data()->m_definitions.back())
	                                                : LineageType::Invalid;
}

// ---- The order of habitats

const LineageManager::HabitatTypes& LineageManager::get_habitat_types(LineageType lineage_type)
{
	// The function returns a reference, so the empty list has to outlive the call.
	static const HabitatTypes s_none;
	const auto definition = get_definition(lineage_type);
	return definition ? definition->HabitatTypes() : s_none;
}

HabitatType LineageManager::get_habitat_type_first(LineageType lineage_type)
{
	return EnumHelper::first_enum(get_habitat_types(lineage_type));
}

HabitatType LineageManager::get_habitat_type_last(LineageType lineage_type)
{
	return EnumHelper::last_enum(get_habitat_types(lineage_type));
}

static HabitatType get_neighbour(HabitatType habitat_type, int32_t offset)
{
	const auto& order = LineageManager::get_habitat_types(LineageManager::get_lineage_type(habitat_type));
	// In a list of three, the habitat at index 1 has its next at 2; from index 2 the step leads to
	// 3, past the end, and gives the default. A habitat in no lineage gets the empty list, so no
	// offset can land on a wrong neighbour.
	return EnumHelper::value_or_default_enum(order, CollectionHelper::index_of(order, habitat_type) + offset);
}

HabitatType LineageManager::get_habitat_type_next(HabitatType habitat_type)
{
	return get_neighbour(habitat_type, 1);
}

HabitatType LineageManager::get_habitat_type_previous(HabitatType habitat_type)
{
	return get_neighbour(habitat_type, -1);
}

HabitatType LineageManager::get_transition_away(LineageType lineage_type)
{
	// Earth is the one lineage with a way out; get_transition_to has no way in for any.
	return lineage_type == LineageType::Earth ? HabitatType::PortalToXYZ : HabitatType::Invalid;
}

HabitatType LineageManager::get_transition_to(LineageType) { return HabitatType::Invalid; }

} // namespace game

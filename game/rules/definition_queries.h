// Queries on lists of animals and definitions. The lists hold pointers, which may be null.
#pragma once

#include "engine/values/number_text.h"
#include "game/enums/animal_category.h"
#include "game/enums/animal_type.h"
#include "game/enums/lineage_type.h"
#include "game/enums/rarity.h"

#include <algorithm>
#include <memory>

namespace game {

namespace QuibHelper {

// Returns the first entry for which `get` yields `value`; null if there is none or `value` is Invalid.
template<class List, class E, class Get> auto find_by(const List& list, E value, Get get)
{
	using Item = std::ranges::range_value_t<List>;
	if (value == E(-1)) return Item();
	const auto at = std::ranges::find_if(list, [&](const Item& item) { return item && get(item) == value; });
	return at != std::end(list) ? *at : Item();
}
template<class List> auto get_animal(const List& animals, AnimalType animal_type)
{
	return find_by(animals, animal_type, [](const auto& animal) { return animal->AnimalType(); });
}
template<class List> auto get_definition(const List& definitions, AnimalType animal_type)
{
	return get_animal(definitions, animal_type);
}
template<class List> auto get_definition(const List& definitions, AnimalCategory animal_category)
{
	return find_by(definitions, animal_category,
	               [](const auto& definition) { return definition->AnimalCategory(); });
}

// These accept a list of animals or of animal definitions.
template<class List> Rarity get_rarity_min(const List& list)
{
	Rarity lowest = Rarity::Invalid;
	for (const auto& item : list)
		if (item && (lowest == Rarity::Invalid || item->Rarity() < lowest)) lowest = item->Rarity();
	return lowest;
}
template<class List> Rarity get_rarity_max(const List& list)
{
	Rarity highest = Rarity::Invalid;
	for (const auto& item : list)
		if (item) highest = std::max(highest, item->Rarity());
	return highest;
}

template<class List> std::vector<std::string> get_unique_ids(const List& definitions)
{
	std::vector<std::string> ids;
	for (const auto& definition : definitions) ids.push_back(definition ? definition->UniqueID() : "");
	return ids;
}

// Returns a lineage's value from a list of remote variables indexed by lineage; 0 or empty if out of range.
template<class List> auto get_value(const List& variables, LineageType lineage_type)
{
	using Value = std::remove_cvref_t<decltype(variables[0].Value())>;
	const auto index = int32_t(lineage_type);
	return index >= 0 && index < std::ssize(variables) ? variables[size_t(index)].Value() : Value();
}
template<class List> double get_double(const List& text_variables, LineageType lineage_type)
{
	return engine::parse_double(get_value(text_variables, lineage_type)).value_or(0);
}

} // namespace QuibHelper
} // namespace game

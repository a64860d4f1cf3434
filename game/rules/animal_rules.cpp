#include "game/rules/animal_rules.h"

#include "game/enums/animal_category.h"
#include "game/enums/animal_type.h"
#include "game/util/enum_list.h"
#include "game/util/quib_helper.h"

#include <algorithm>

namespace game::EnumHelper {

// In value order, the species of a category follow its separator.
static constexpr std::pair<AnimalType, AnimalCategory> CATEGORIES[] = {
    {AnimalType::_______BEAR_______, AnimalCategory::Bear},
    {AnimalType::_______BIRD_______, AnimalCategory::Bird},
    {AnimalType::______CANINE______, AnimalCategory::Canine},
    {AnimalType::______DRAGON______, AnimalCategory::Dragon},
    {AnimalType::______FELINE______, AnimalCategory::Feline},
    {AnimalType::_____HOOOFED______, AnimalCategory::Hoofed},
    {AnimalType::______HYBRID______, AnimalCategory::Hybrid},
    {AnimalType::______MONKEY______, AnimalCategory::Monkey},
    {AnimalType::_____PACHYDERM____, AnimalCategory::Pachyderm},
    {AnimalType::______REPTILE_____, AnimalCategory::Reptile},
    {AnimalType::_____RODENTIA_____, AnimalCategory::Rodentia},
};

AnimalCategory get_animal_category(AnimalType animal_type)
{
	const auto next =
	    std::ranges::lower_bound(CATEGORIES, animal_type, {}, &std::pair<AnimalType, AnimalCategory>::first);
	const bool is_separator = next != std::end(CATEGORIES) && next->first == animal_type;
	if (next == std::begin(CATEGORIES) || is_separator || !engine::is_declared(animal_type))
		return AnimalCategory::Invalid;
	return std::prev(next)->second;
}

bool is_hybrid(AnimalType animal_type) { return get_animal_category(animal_type) == AnimalCategory::Hybrid; }

bool contains_hybrid(std::span<const AnimalType> list) { return std::ranges::any_of(list, is_hybrid); }

std::vector<AnimalCategory> get_animal_categories(std::span<const AnimalType> animal_types)
{
	std::vector<AnimalCategory> categories;
	for (const AnimalType type : animal_types) {
		const AnimalCategory category = get_animal_category(type);
		if (category != AnimalCategory::Invalid && !std::ranges::count(categories, category))
			categories.push_back(category);
	}
	return categories;
}

std::vector<AnimalType> get_animal_types(AnimalCategory animal_category)
{
	std::vector<AnimalType> types;
	if (animal_category == AnimalCategory::Invalid) return types;
	for (const AnimalType type : EnumList::all<AnimalType>())
		if (type != AnimalType::Invalid &&
		    (animal_category == AnimalCategory::Global || get_animal_category(type) == animal_category))
			types.push_back(type);
	return types;
}

bool is_base_type(AnimalType animal_type)
{
	using enum AnimalType;
	return QuibHelper::is_any_equal(animal_type, BearBlack, Lorikeet, MacawScarlet, WolfGrey, Tiger, Giraffe,
	                                Ibex, Chimpanzee, Tapir);
}

} // namespace game::EnumHelper

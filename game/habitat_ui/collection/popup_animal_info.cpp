/*
 * Shows one species, given as an animal, a definition or a bare type. `invoke_show` stores all
 * three and settles the type, from which `on_show_start` picks the hybrid or the other display and
 * the egg; the card uses the most specific source.
 */
#include "game/habitat_ui/collection/popup_animal_info.h"

#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/rules/animal_rules.h"
#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

// Where the species' category has no egg of its own, it hatches from the egg for all categories.
static Ptr<EggDefinition> get_egg(AnimalType animal_type)
{
	// The category is tried first; Invalid stands for the egg of all categories.
	const auto egg =
	    EggManager::get_definition(EggType::Basic_01_05, EnumHelper::get_animal_category(animal_type));
	return egg ? egg : EggManager::get_definition(EggType::Basic_01_05, AnimalCategory::Invalid);
}

void PopupAnimalInfo::show(const Arguments& arguments)
{
	if (arguments.size() < 2) return;
	invoke_show(QuibHelper::get<Animal>(arguments), QuibHelper::get<AnimalDefinition>(arguments),
	            EnumHelper::get_enum(arguments, AnimalType::Invalid), arguments);
}

void PopupAnimalInfo::invoke_show(const Ptr<Animal>& animal, const Ptr<AnimalDefinition>& definition,
                                  AnimalType animal_type, const Arguments& arguments)
{
	m_animal = animal;
	m_definition = definition;
	// The definition wins over the animal, and the bare type counts only when both are null.
	m_animal_type = definition ? definition->AnimalType() : animal ? animal->AnimalType() : animal_type;
	PopupBase::show(arguments);
}

void PopupAnimalInfo::on_show_start()
{
	PopupBase::on_show_start();
	// Reached when no source gave a type. Nothing is populated then.
	if (m_animal_type == AnimalType::Invalid) return dismiss(UISource::InvalidState);
	populate_card();
	const bool is_hybrid = EnumHelper::is_hybrid(m_animal_type);
	UIHelper::set_displayed(m_display_hybrid, is_hybrid);
	UIHelper::set_displayed(m_display_other, !is_hybrid);
	if (m_widget_egg_info) m_widget_egg_info->populate(get_egg(m_animal_type));
}

void PopupAnimalInfo::populate_card()
{
	if (!m_widget_animal_info) return;
	// Here the animal comes first, unlike in the choice of the type: given both, the card shows
	// the animal while the type comes from the definition.
	if (m_animal) return m_widget_animal_info->populate(m_animal);
	if (m_definition) return m_widget_animal_info->populate(m_definition);
	m_widget_animal_info->populate(m_animal_type);
}

} // namespace game

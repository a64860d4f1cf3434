#include "game/animals/eggs/egg_object.h"

#include "game/animals/eggs/egg_manager.h"
#include "game/rules/rarity_rules.h"

namespace game {

void EggObject::assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex)
{
	m_definition = std::dynamic_pointer_cast<EggDefinition>(definition);
	BoardObject::assign_definition(std::move(definition), hex);
}

void EggObject::destroy()
{
	BoardObject::destroy();
	m_definition.reset();
}

EggType EggObject::EggType() const { return m_definition ? m_definition->EggType() : EggType::Invalid; }

AnimalCategory EggObject::AnimalCategory() const
{
	return m_definition ? m_definition->AnimalCategory() : AnimalCategory::Invalid;
}

Rarity EggObject::RarityMin() const { return EnumHelper::get_rarity_min(EggType()); }
Rarity EggObject::RarityMax() const { return EnumHelper::get_rarity_max(EggType()); }

void EggObject::save_definition()
{
	m_animal_category = AnimalCategory();
	m_egg_type = EggType();
}

void EggObject::load_definition()
{
	m_definition = EggManager::get_definition(m_egg_type, m_animal_category);
}

} // namespace game

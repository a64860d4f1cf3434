#include "game/animals/eggs/egg_box.h"

#include "game/animals/eggs/egg_manager.h"
#include "game/enums/animal_category.h"
#include "game/enums/rarity.h"
#include "game/rules/rarity_rules.h"

namespace game {

int32_t EggBox::Level() const
{
	return int32_t(EnumHelper::get_rarity_min(EggType())) + int32_t(EnumHelper::get_rarity_max(EggType()));
}

std::shared_ptr<EggBox> EggBox::create(const std::string& hex)
{
	auto box = std::make_shared<EggBox>();
	box->cache_save_keys(hex);
	box->m_definition = EggManager::get_definition(box->m_egg_type, AnimalCategory::Invalid);
	return box;
}

std::shared_ptr<EggBox> EggBox::create(std::shared_ptr<EggDefinition> definition, const std::string& hex,
                                       game::EggSource source)
{
	auto box = std::make_shared<EggBox>();
	box->cache_save_keys(hex);
	box->m_definition = std::move(definition);
	box->m_egg_type = box->EggType();
	box->m_egg_source = source;
	return box;
}

} // namespace game

#include "game/animals/eggs/egg.h"

#include "game/animals/eggs/egg_manager.h"
#include "game/enums/animal_category.h"
#include "game/enums/rarity.h"
#include "game/rules/rarity_rules.h"

namespace game {

int32_t Egg::Level() const
{
	return int32_t(EnumHelper::get_rarity_min(EggType())) + int32_t(EnumHelper::get_rarity_max(EggType()));
}

std::shared_ptr<Egg> Egg::create(const std::string& hex)
{
	auto egg = std::make_shared<Egg>();
	egg->cache_save_keys(hex);
	egg->m_definition = EggManager::get_definition(egg->m_egg_type, AnimalCategory::Invalid);
	return egg;
}

std::shared_ptr<Egg> Egg::create(std::shared_ptr<EggDefinition> definition, const std::string& hex,
                                 game::EggSource source)
{
	auto egg = std::make_shared<Egg>();
	egg->cache_save_keys(hex);
	egg->m_definition = std::move(definition);
	egg->m_egg_type = egg->EggType();
	egg->m_egg_source = source;
	return egg;
}

} // namespace game

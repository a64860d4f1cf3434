#include "game/board/queued_egg.h"

#include "game/animals/eggs/egg_manager.h"
#include "game/enums/animal_category.h"

namespace game {

std::shared_ptr<QueuedEgg> QueuedEgg::create(int32_t position)
{
	auto egg = std::make_shared<QueuedEgg>();
	egg->cache_save_keys(position);
	egg->m_definition = EggManager::get_definition(egg->EggType(), AnimalCategory::Invalid);
	egg->cache_values();
	return egg;
}

std::shared_ptr<QueuedEgg> QueuedEgg::create(std::shared_ptr<EggDefinition> definition, int32_t position,
                                             EggSource source)
{
	auto egg = std::make_shared<QueuedEgg>();
	egg->cache_save_keys(position);
	egg->m_definition = std::move(definition);
	egg->m_egg_type = egg->m_definition ? egg->m_definition->EggType() : game::EggType::Invalid;
	egg->m_source = source;
	egg->cache_values();
	return egg;
}

void QueuedEgg::set_priority(int32_t position)
{
	if (!m_cached) return;
	cache_save_keys(position);
	m_egg_type = m_cached->first;
	m_source = m_cached->second;
}

void QueuedEgg::save_over(const QueuedEgg& previous)
{
	if (m_cached->first != previous.m_cached->first) m_egg_type = m_cached->first;
	if (m_cached->second != previous.m_cached->second) m_source = m_cached->second;
}

} // namespace game

#include "game/board/queued_candy.h"

#include "game/board/candy_manager.h"

namespace game {

std::shared_ptr<QueuedCandy> QueuedCandy::create(int32_t position)
{
	auto candy = std::make_shared<QueuedCandy>();
	candy->cache_save_keys(position);
	candy->m_definition = CandyManager::get_definition(candy->Level());
	candy->cache_values();
	return candy;
}

std::shared_ptr<QueuedCandy> QueuedCandy::create(std::shared_ptr<CandyDefinition> definition,
                                                 int32_t position, CandySource source)
{
	auto candy = std::make_shared<QueuedCandy>();
	candy->cache_save_keys(position);
	candy->m_definition = std::move(definition);
	candy->m_level = candy->m_definition ? candy->m_definition->Level() : 0;
	candy->m_source = source;
	candy->cache_values();
	return candy;
}

void QueuedCandy::set_priority(int32_t position)
{
	if (!m_cached) return;
	cache_save_keys(position);
	m_level = m_cached->first;
	m_source = m_cached->second;
}

void QueuedCandy::save_over(const QueuedCandy& previous)
{
	if (m_cached->first != previous.m_cached->first) m_level = m_cached->first;
	if (m_cached->second != previous.m_cached->second) m_source = m_cached->second;
}

} // namespace game

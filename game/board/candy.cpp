/*
 * Builds candies either from a save key, with the definition looked up by level, or from a
 * definition and a source, which also set the level. Both ways start by lifting the restrictions.
 * destroy() drops the definition, after which CandyType() returns Invalid.
 */
#include "game/board/candy.h"

#include "game/board/candy_manager.h"

namespace game {

Ptr<Candy> Candy::create(const std::string& hex)
{
	auto candy = std::make_shared<Candy>();
	candy->clear_restrictions();
	candy->cache_save_keys(hex);
	candy->m_definition = CandyManager::get_definition(candy->m_level);
	return candy;
}

Ptr<Candy> Candy::create(std::shared_ptr<CandyDefinition> definition, const std::string& hex,
                         game::CandySource source)
{
	auto candy = std::make_shared<Candy>();
	candy->clear_restrictions();
	// Must come before assign_attributes(), which does nothing while m_definition is null.
	candy->assign_definition(std::move(definition), hex);
	candy->assign_attributes(source);
	return candy;
}

void Candy::assign_definition(std::shared_ptr<game::DefinitionBase> definition, const std::string& hex)
{
	m_definition = std::dynamic_pointer_cast<CandyDefinition>(definition);
	BoardObject::assign_definition(std::move(definition), hex);
}

void Candy::assign_attributes(game::CandySource source)
{
	if (source == game::CandySource::Invalid || !m_definition) return;
	// A candy that already has a source keeps both its source and its level.
	if (CandySource() != game::CandySource::Invalid) return;
	m_level = m_definition->Level();
	m_candy_source = source;
}

void Candy::destroy()
{
	BoardObject::destroy();
	m_definition.reset();
}

game::CandyType Candy::CandyType() const
{
	return m_definition ? m_definition->CandyType() : game::CandyType::Invalid;
}

void Candy::clear_restrictions()
{
	m_can_feed = m_can_merge = m_can_sell = true;
	set_CanMove(true);
}

} // namespace game

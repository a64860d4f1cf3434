#include "game/board/candy_box.h"

#include "game/board/candy_manager.h"

namespace game {

std::shared_ptr<CandyBox> CandyBox::create(const std::string& hex)
{
	auto box = std::make_shared<CandyBox>();
	box->cache_save_keys(hex);
	box->m_definition = CandyManager::get_definition(box->m_level);
	if (!box->m_candy_box_type.is_stored()) box->m_candy_box_type = game::CandyBoxType::Default;
	return box;
}

std::shared_ptr<CandyBox> CandyBox::create(std::shared_ptr<CandyDefinition> definition,
                                           const std::string& hex, game::CandyBoxType type,
                                           game::CandySource source)
{
	auto box = std::make_shared<CandyBox>();
	box->assign_definition(std::move(definition), hex);
	box->assign_attributes(type, source);
	return box;
}

void CandyBox::assign_definition(std::shared_ptr<game::DefinitionBase> definition, const std::string& hex)
{
	m_definition = std::dynamic_pointer_cast<CandyDefinition>(definition);
	BoardObject::assign_definition(std::move(definition), hex);
}

void CandyBox::assign_attributes(game::CandyBoxType type, game::CandySource source)
{
	if (type == game::CandyBoxType::Invalid || source == game::CandySource::Invalid) return;
	if (m_candy_box_type.is_stored() || m_candy_source.is_stored()) return;
	if (m_definition) m_level = m_definition->Level();
	m_candy_box_type = type;
	m_candy_source = source;
}

void CandyBox::update_source(game::CandySource source)
{
	if (source == game::CandySource::Swap) m_candy_source = source;
}

void CandyBox::destroy()
{
	BoardObject::destroy();
	m_definition.reset();
}

} // namespace game

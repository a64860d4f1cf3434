/*
 * Builds a box from its slot's record or from a definition, and writes the definition and source
 * only to a record still without a source.
 */
#include "game/animals/eggs/egg_box.h"

namespace game {

Ptr<EggBox> EggBox::create(const std::string& hex)
{
	auto box = std::make_shared<EggBox>();
	// Set first, since load_definition() reads the slot's record.
	box->cache_save_keys(hex);
	box->load_definition();
	return box;
}

Ptr<EggBox> EggBox::create(Ptr<EggDefinition> definition, const std::string& hex, game::EggSource source)
{
	auto box = std::make_shared<EggBox>();
	box->assign_definition(std::move(definition), hex);
	box->assign_attributes(source);
	return box;
}

void EggBox::assign_attributes(game::EggSource source)
{
	if (source == EggSource::Invalid || !Definition() || EggSource() != EggSource::Invalid) return;
	save_definition();
	set_EggSource(source);
}

} // namespace game

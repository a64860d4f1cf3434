// The authored data of one lineage, a world of habitats.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/currency_type.h"
#include "game/enums/habitat_type.h"
#include "game/enums/lineage_type.h"
#include "game/enums/sound_type.h"
#include "game/text/string_cache.h"

#include <vector>

namespace game {

// Describes one lineage for LineageManager, which finds a record by its type, soft currency or
// habitats and hands out the rest through the getters.
class LineageDefinition : public DefinitionBase {
	RECORD(LineageDefinition, DefinitionBase)
	FIELDS(m_lineage_type, m_currency_soft, m_music, m_sprite_name, m_texture_name, m_habitat_types)

	game::LineageType LineageType() const { return m_lineage_type; }
	CurrencyType CurrencySoft() const { return m_currency_soft; }
	SoundType Music() const { return m_music; }
	const std::string& SpriteName() const { return m_sprite_name; }
	const std::string& TextureName() const { return m_texture_name; }
	// The habitats in the order in which the player acquires them.
	const std::vector<HabitatType>& HabitatTypes() const { return m_habitat_types; }
	std::string DisplayName() const override
	{
		// Looked up at each call; the record itself holds no display name.
		return StringCache::DISPLAY_NAMES_LINEAGE_TYPE[m_lineage_type];
	}

private:
	// Needs the game:: prefix because the getter of the same name hides the enum inside this
	// class.
	game::LineageType m_lineage_type = game::LineageType::Invalid;
	CurrencyType m_currency_soft = CurrencyType::Invalid;
	SoundType m_music = SoundType::Invalid;
	std::string m_sprite_name;
	std::string m_texture_name;
	// The order is data: the next and previous habitats are found by stepping through this list.
	std::vector<HabitatType> m_habitat_types;
};

} // namespace game

// What eggs and egg boxes have in common.
#pragma once

#include "game/animals/eggs/egg_definition.h"
#include "game/board/board_object.h"
#include "game/enums/egg_source.h"
#include "game/util/ptr.h"

namespace game {

// A board object that saves the type and category of an egg definition, and a source. Without a definition
// the type, category and rarities are Invalid.
class EggObject : public BoardObject {
public:
	void assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex = {}) override;
	void destroy() override;

	const Ptr<EggDefinition>& Definition() const { return m_definition; }
	game::EggType EggType() const;
	game::AnimalCategory AnimalCategory() const;
	bool IsBasic() const { return m_definition && m_definition->IsBasic(); }
	bool IsHybrid() const { return m_definition && m_definition->IsHybrid(); }
	Rarity RarityMin() const;
	Rarity RarityMax() const;
	int32_t Level() const override { return int32_t(RarityMin()) + int32_t(RarityMax()); }

	game::EggSource EggSource() const { return m_egg_source; }
	void set_EggSource(game::EggSource source) { m_egg_source = source; }

protected:
	bool IsTypeSaved() const { return m_egg_type != game::EggType::Invalid; }
	void save_definition();
	void load_definition();

private:
	Saved<game::AnimalCategory> m_animal_category{this, "AnimalCategory", game::AnimalCategory::Invalid};
	Saved<game::EggType> m_egg_type{this, "EggType", game::EggType::Invalid};
	Saved<game::EggSource> m_egg_source{this, "EggSource", game::EggSource::Invalid};
	Ptr<EggDefinition> m_definition;
};

} // namespace game

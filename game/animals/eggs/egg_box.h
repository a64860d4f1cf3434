// A box on the board that opens into one egg.
#pragma once

#include "game/animals/eggs/egg_definition.h"
#include "game/board/board_object.h"
#include "game/enums/egg_source.h"

namespace game {

class EggBox : public BoardObject {
public:
	// As it was saved in that slot; with a definition, a new one.
	static std::shared_ptr<EggBox> create(const std::string& hex);
	static std::shared_ptr<EggBox> create(std::shared_ptr<EggDefinition> definition, const std::string& hex,
	                                      game::EggSource source);

	std::string_view SaveKeyBase() const override { return "EggBox::"; }
	int32_t Level() const override;
	game::EggSource EggSource() const { return m_egg_source; } // also of the egg inside
	game::EggType EggType() const { return m_definition ? m_definition->EggType() : game::EggType::Invalid; }
	const std::shared_ptr<EggDefinition>& Definition() const { return m_definition; }

private:
	Saved<game::EggType> m_egg_type{this, "EggType", game::EggType::Invalid};
	Saved<game::EggSource> m_egg_source{this, "EggSource", game::EggSource::Invalid};
	std::shared_ptr<EggDefinition> m_definition;
};

} // namespace game

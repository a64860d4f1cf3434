// A box on the board that opens into one candy.
#pragma once

#include "game/board/board_object.h"
#include "game/board/candy_definition.h"
#include "game/enums/candy_box_type.h"
#include "game/enums/candy_source.h"

namespace game {

// Without a definition it is a random box: its candy is drawn when it opens.
class CandyBox : public BoardObject {
public:
	// The first overload loads the box saved in slot `hex`; the second creates a new box there.
	static std::shared_ptr<CandyBox> create(const std::string& hex);
	static std::shared_ptr<CandyBox> create(std::shared_ptr<CandyDefinition> definition,
	                                        const std::string& hex, game::CandyBoxType type,
	                                        game::CandySource source);

	std::string_view SaveKeyBase() const override { return "CandyBox::"; }
	void assign_definition(std::shared_ptr<game::DefinitionBase> definition,
	                       const std::string& hex = {}) override;
	// Does not overwrite saved values.
	void assign_attributes(game::CandyBoxType type, game::CandySource source);
	void update_source(game::CandySource source); // accepts only CandySource::Swap
	void destroy() override;                      // also clears the definition

	int32_t Level() const override { return m_definition ? m_definition->Level() : 0; }
	game::CandyBoxType CandyBoxType() const { return m_candy_box_type; }
	game::CandySource CandySource() const { return m_candy_source; } // the candy inside inherits it
	const std::shared_ptr<CandyDefinition>& Definition() const { return m_definition; }

private:
	Saved<int32_t> m_level{this, "Level"};
	Saved<game::CandyBoxType> m_candy_box_type{this, "CandyBoxType", game::CandyBoxType::Invalid};
	Saved<game::CandySource> m_candy_source{this, "CandySource", game::CandySource::Invalid};
	std::shared_ptr<CandyDefinition> m_definition;
};

} // namespace game

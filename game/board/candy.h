// One candy on the board. Two equal ones merge into one of the next level.
#pragma once

#include "game/board/board_object.h"
#include "game/board/candy_definition.h"
#include "game/enums/candy_source.h"
#include "game/util/ptr.h"

namespace game {

class Candy : public BoardObject {
public:
	// The first overload loads the candy saved in slot `hex`; the second creates a new candy there.
	static Ptr<Candy> create(const std::string& hex);
	static Ptr<Candy> create(std::shared_ptr<CandyDefinition> definition, const std::string& hex,
	                         game::CandySource source);

	std::string_view SaveKeyBase() const override { return "Candy::"; }
	void assign_definition(std::shared_ptr<game::DefinitionBase> definition,
	                       const std::string& hex = {}) override;
	void assign_attributes(game::CandySource source); // does not overwrite saved values
	void destroy() override;                          // also clears the definition

	int32_t Level() const override { return m_definition ? m_definition->Level() : 0; }
	game::CandySource CandySource() const { return m_candy_source; }
	game::CandyType CandyType() const;
	const std::shared_ptr<CandyDefinition>& Definition() const { return m_definition; }
	std::string SpriteName() const { return m_definition ? m_definition->SpriteName() : std::string(); }

	// Restrictions on what the player may do with the candy. Tutorials set them; they are not saved.
	void clear_restrictions() override;
	bool CanFeed() const { return m_can_feed; }
	bool CanMerge() const { return m_can_merge; }
	bool CanSell() const { return m_can_sell; }
	void set_CanFeed(bool can_feed) { m_can_feed = can_feed; }
	void set_CanMerge(bool can_merge) { m_can_merge = can_merge; }
	void set_CanSell(bool can_sell) { m_can_sell = can_sell; }

private:
	Saved<int32_t> m_level{this, "Level"};
	Saved<game::CandySource> m_candy_source{this, "CandySource", game::CandySource::Invalid};
	std::shared_ptr<CandyDefinition> m_definition;
	bool m_can_feed = false;
	bool m_can_merge = false;
	bool m_can_sell = false;
};

} // namespace game

// An egg on the board.
#pragma once

#include "game/animals/eggs/egg_definition.h"
#include "game/board/board_object.h"
#include "game/enums/acceleration_type.h"
#include "game/enums/egg_source.h"

namespace game {

class Animal;

class Egg : public BoardObject {
public:
	// As it was saved in that slot; with a definition, a new one.
	static std::shared_ptr<Egg> create(const std::string& hex);
	static std::shared_ptr<Egg> create(std::shared_ptr<EggDefinition> definition, const std::string& hex,
	                                   game::EggSource source);

	std::string_view SaveKeyBase() const override { return "Egg::"; }
	int32_t Level() const override;
	game::EggSource EggSource() const { return m_egg_source; }
	game::EggType EggType() const { return m_definition ? m_definition->EggType() : game::EggType::Invalid; }
	const std::shared_ptr<EggDefinition>& Definition() const { return m_definition; }

	static inline engine::Event<const std::shared_ptr<Egg>&, const std::shared_ptr<Animal>&,
	                            bool /*duplicate*/>
	    on_egg_hatched_event;
	static inline engine::Event<const std::shared_ptr<Egg>&> on_egg_incubation_event;
	void accelerate_hatch(AccelerationType) {} // Placeholder: incubation.

private:
	Saved<game::EggType> m_egg_type{this, "EggType", game::EggType::Invalid};
	Saved<game::EggSource> m_egg_source{this, "EggSource", game::EggSource::Invalid};
	std::shared_ptr<EggDefinition> m_definition;
};

} // namespace game

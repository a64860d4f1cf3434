// Exchanges the sprites of a character's mouth, eyes or limbs when a clip asks for it.
#pragma once

#include "engine/objects/component.h"
#include "game/enums/sprite_swap_type.h"

#include <map>
#include <string>
#include <vector>

namespace engine {
class UISprite;
}

namespace game {

class SpriteSwapper : public engine::Component {
	COMPONENT(SpriteSwapper, engine::Component)
	FIELDS(m_swaps)
	ACTIONS(perform_swap)

	class Swap : public engine::Record {
		RECORD(Swap, engine::Record)
		FIELDS(m_type, m_sprite_renderers, m_replacements)

		SpriteSwapType Type() const { return m_type; }
		const std::vector<engine::Ref<engine::UISprite>>& Renderers() const { return m_sprite_renderers; }
		const std::vector<std::string>& Replacements() const { return m_replacements; }

	private:
		SpriteSwapType m_type = SpriteSwapType::Invalid;
		std::vector<engine::Ref<engine::UISprite>> m_sprite_renderers;
		std::vector<std::string> m_replacements; // sprite names, for the renderer of the same index
	};

	void perform_swap(SpriteSwapType type);

protected:
	void on_wake() override { index_swaps(); }

private:
	void index_swaps();

	std::vector<Swap> m_swaps;
	std::map<SpriteSwapType, const Swap*> m_swaps_dictionary; // the last swap of each type
};

} // namespace game

#include "game/fx/effects/sprite_swapper.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/sprite.h"

#include <algorithm>

namespace game {

void SpriteSwapper::index_swaps()
{
	for (const Swap& swap : m_swaps) m_swaps_dictionary[swap.Type()] = &swap;
}

void SpriteSwapper::perform_swap(SpriteSwapType type)
{
	if (m_swaps_dictionary.empty()) index_swaps();
	const auto found = m_swaps_dictionary.find(type);
	if (found == m_swaps_dictionary.end()) return;
	const Swap& swap = *found->second;
	for (size_t i = 0; i < std::min(swap.Renderers().size(), swap.Replacements().size()); ++i)
		if (const auto& sprite = swap.Renderers()[i]) sprite->set_sprite_name(swap.Replacements()[i]);
}

} // namespace game

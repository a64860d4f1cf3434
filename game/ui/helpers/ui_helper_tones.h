// The tones of rarities and tiers, and switching a piece of the interface to one.
#pragma once

#include "game/enums/rarity.h"
#include "game/enums/tier_type.h"

#include <string_view>

namespace engine {
class SceneObject;
}

namespace game::UIHelper {

std::string_view get_tone(Rarity rarity); // "slate" for Invalid and Global
std::string_view get_tone(TierType tier_type);

// Switches the object's own tone, or else the nearest one around it. Does nothing for null or without a tone.
void set_tone(const engine::SceneObject* object, std::string_view tone);
inline void set_tone(const engine::SceneObject* object, Rarity rarity) { set_tone(object, get_tone(rarity)); }
inline void set_tone(const engine::SceneObject* object, TierType tier) { set_tone(object, get_tone(tier)); }

} // namespace game::UIHelper

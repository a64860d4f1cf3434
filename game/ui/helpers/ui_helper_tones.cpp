/*
 * Maps rarities and tiers to tone names and hands a tone to the UITone that belongs to an object.
 * Values without a case of their own become "slate", so a lookup always yields a name. The
 * returned views point to string literals and stay valid for the whole run.
 */
#include "game/ui/helpers/ui_helper_tones.h"

#include "engine/ui/tone.h"

namespace game::UIHelper {

std::string_view get_tone(Rarity rarity)
{
	switch (rarity) {
	case Rarity::Uncommon: return "green";
	case Rarity::Rare: return "blue";
	case Rarity::Epic: return "purple";
	case Rarity::Legendary: return "orange";
	case Rarity::Mythic: return "pink";
	default: return "slate";
	}
}

std::string_view get_tone(TierType tier_type)
{
	switch (tier_type) {
	case TierType::Wood: return "wood";
	case TierType::Stone: return "stone";
	case TierType::Bronze: return "bronze";
	case TierType::Silver: return "silver";
	case TierType::Gold: return "gold";
	case TierType::Platinum: return "platinum";
	default: return "slate";
	}
}

void set_tone(const engine::SceneObject* object, std::string_view tone)
{
	if (engine::UITone* const target = object ? engine::UITone::around(*object) : nullptr)
		target->set_tone(tone);
}

} // namespace game::UIHelper

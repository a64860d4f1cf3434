/*
 * Looks up a habitat's category and visual effect in one constant table. Both public functions go
 * through find_habitat, which returns a complete row even for a type that isn't listed, so neither
 * needs a check of its own. Adding a habitat takes one new row, and both answers follow from it.
 */
#include "game/rules/habitat_rules.h"

#include "game/enums/habitat_category.h"
#include "game/enums/habitat_type.h"
#include "game/enums/visual_effect_type.h"

#include <algorithm>
#include <iterator>

namespace game::EnumHelper {

namespace {

struct Habitat {
	HabitatType type;
	HabitatCategory category;
	// The default lets a row leave out its effect: ForestFantasy gives the category Forest and the
	// effect Invalid.
	VisualEffectType effect = VisualEffectType::Invalid;
};
// The search goes by type and not by position, so rows may be reordered freely. Each type should
// appear once, since the first match wins.
constexpr Habitat HABITATS[] = {
    {HabitatType::DesertAncient, HabitatCategory::Desert},
    {HabitatType::DesertMythological, HabitatCategory::Desert},
    {HabitatType::DesertCactus, HabitatCategory::Desert, VisualEffectType::HabitatDesertCactus},
    {HabitatType::ForestAutumn, HabitatCategory::Forest, VisualEffectType::HabitatForestAutumn},
    {HabitatType::ForestFantasy, HabitatCategory::Forest},
    {HabitatType::ForestForbidden, HabitatCategory::Forest},
    {HabitatType::GrasslandMeadow, HabitatCategory::Grassland, VisualEffectType::HabitatGrasslandMeadow},
    {HabitatType::GrasslandFlying, HabitatCategory::Grassland},
    {HabitatType::GrasslandWolf, HabitatCategory::Grassland},
    {HabitatType::IceBlue, HabitatCategory::Ice, VisualEffectType::HabitatIceBlue},
    {HabitatType::IceArctic, HabitatCategory::Ice},
    {HabitatType::JungleAmazon, HabitatCategory::Jungle, VisualEffectType::HabitatJungleAmazon},
    {HabitatType::JungleHybrid, HabitatCategory::Jungle},
    {HabitatType::JungleTreeTop, HabitatCategory::Jungle},
    {HabitatType::MountainPurple, HabitatCategory::Mountain, VisualEffectType::HabitatMountainPurple},
    {HabitatType::MountainDragon, HabitatCategory::Mountain},
    {HabitatType::SavannahTree, HabitatCategory::Savannah, VisualEffectType::HabitatSavannahTree},
    {HabitatType::SavannahLost, HabitatCategory::Savannah},
    {HabitatType::TundraDusk, HabitatCategory::Tundra, VisualEffectType::HabitatTundraDusk},
    {HabitatType::TundraLegends, HabitatCategory::Tundra},
    {HabitatType::PortalToXYZ, HabitatCategory::Transition},
};

// Returns a copy, because the row for an unlisted type is a temporary that a reference would
// outlive.
Habitat find_habitat(HabitatType type)
{
	const Habitat* const found = std::ranges::find(HABITATS, type, &Habitat::type);
	// The fallback names only the category; its effect becomes Invalid through the member's
	// default.
	return found != std::end(HABITATS) ? *found : Habitat{type, HabitatCategory::Invalid};
}

} // namespace

HabitatCategory get_habitat_category(HabitatType habitat_type) { return find_habitat(habitat_type).category; }
VisualEffectType get_visual_effect_type(HabitatType habitat_type)
{
	return find_habitat(habitat_type).effect;
}

} // namespace game::EnumHelper

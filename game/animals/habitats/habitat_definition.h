// The authored data of one habitat.
#pragma once

#include "engine/values/math.h"
#include "game/base/definition_base.h"
#include "game/enums/animal_type.h"
#include "game/enums/habitat_category.h"
#include "game/enums/habitat_type.h"
#include "game/resources/resource_id.h"

#include <vector>

namespace game {

// HabitatManager::setup() files each definition under its type, and each of its species under that
// type too. Neither may therefore repeat across definitions: the later entry would replace the
// earlier one in the manager's maps. The class offers getters but no setters, and those that
// return references are valid only as long as the definition lives.
class HabitatDefinition : public DefinitionBase {
	RECORD(HabitatDefinition, DefinitionBase)
	FIELDS(m_asset_bundle_types, m_habitat_category, m_habitat_type, m_map_offset, m_map_width_height,
	       m_num_sockets, m_sprite_name, m_sprite_name_small, m_texture_name_map, m_world_object_id,
	       m_animal_types)

	game::HabitatType HabitatType() const { return m_habitat_type; }
	game::HabitatCategory HabitatCategory() const { return m_habitat_category; }
	std::string DisplayName() const override;
	int32_t NumSockets() const { return m_num_sockets; }
	const std::vector<AnimalType>& AnimalTypes() const { return m_animal_types; }
	bool contains(AnimalType animal_type) const;

	const std::string& SpriteName() const { return m_sprite_name; }
	const std::string& SpriteNameSmall() const { return m_sprite_name_small; }
	const std::string& TextureNameMap() const { return m_texture_name_map; }
	engine::Vec2 MapOffset() const { return m_map_offset; }
	engine::Vec2 MapWidthHeight() const { return m_map_width_height; }
	const ResourceID& WorldObjectID() const { return m_world_object_id; } // The scenery.
	// Empty, or the single entry Invalid, for a habitat that is built in.
	const std::vector<AssetBundleType>& AssetBundleTypes() const { return m_asset_bundle_types; }

private:
	std::vector<AssetBundleType> m_asset_bundle_types;
	// The getter of the same name hides the enum inside this class, hence the game:: in front.
	game::HabitatCategory m_habitat_category = game::HabitatCategory::Invalid;
	// A definition left at Invalid gets no acquired flag from the manager, so it can never be
	// acquired.
	game::HabitatType m_habitat_type = game::HabitatType::Invalid;
	engine::Vec2 m_map_offset;
	engine::Vec2 m_map_width_height;
	int32_t m_num_sockets = 0;
	std::string m_sprite_name;
	std::string m_sprite_name_small;
	std::string m_texture_name_map;
	ResourceID m_world_object_id;
	// Its size is what progress is measured against: 4 owned animals out of 10 species give 0.4,
	// whatever the number of sockets.
	std::vector<AnimalType> m_animal_types;
};

} // namespace game

// The scenery of a habitat that is not available yet.
#pragma once

#include "game/habitat_ui/world/world_object_habitat.h"

namespace engine {
class UILabel;
}

namespace game {

// Says "locked" until the player owns the last habitat of the active lineage, and "coming soon" from then on.
class WorldObjectComingSoon : public WorldObjectHabitat {
	COMPONENT(WorldObjectComingSoon, WorldObjectHabitat)
	FIELDS(m_label_coming_soon, m_label_habitat_locked, m_label_habitat_hidden)

	void refresh() override;

private:
	engine::Ref<engine::UILabel> m_label_coming_soon;
	engine::Ref<engine::UILabel> m_label_habitat_locked;
	engine::Ref<engine::UILabel> m_label_habitat_hidden;
};

} // namespace game

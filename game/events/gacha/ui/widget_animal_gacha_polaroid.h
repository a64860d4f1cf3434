// A photograph of a species on the gacha's ring.
#pragma once

#include "game/habitat_ui/collection/widget_animal_info.h"

namespace engine {
class UIWidget;
}

namespace game {

// While it is hidden it shows a question mark and no name, but still its rarity. Durations are in seconds.
class WidgetAnimalGachaPolaroid : public WidgetAnimalInfo {
	COMPONENT(WidgetAnimalGachaPolaroid, WidgetAnimalInfo)
	FIELDS(m_clothespins, m_display_name, m_display_name_hidden, m_shade)

	using WidgetAnimalInfo::populate;
	void populate(const Ptr<AnimalDefinition>& definition) override;
	void develop(const Ptr<AnimalDefinition>& definition); // shows the species, even one not met yet
	void toggle_hidden(bool is_hidden) override;
	void set_shade(float alpha); // darkens a card that is far away

	void show_clothespins(float duration);
	void hide_clothespins(float duration);
	void show_rarity(float duration);
	void hide_rarity(float duration);

private:
	List<engine::SceneObject> m_clothespins;
	engine::Ref<engine::SceneObject> m_display_name;
	engine::Ref<engine::SceneObject> m_display_name_hidden;
	engine::Ref<engine::UIWidget> m_shade;
};

} // namespace game

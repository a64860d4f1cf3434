// The steps that lead the player to each newly acquired habitat.
#pragma once

#include "game/tutorials/tutorial_interaction.h"

namespace game {

class WidgetImage;

// Each step is shown once for every habitat but the lineage's first, and is never complete. It is about the
// furthest acquired habitat, and ends when any screen is dismissed.
class TutorialHabitatAcquired : public TutorialInteraction {
	COMPONENT(TutorialHabitatAcquired, TutorialInteraction)

protected:
	void add_listeners() override;
	void set_text(const std::string& key); // with the name of the habitat
};

// Points at the map tab, and shows a photo of the habitat if its scenery is on disk.
class TutorialHabitatAcquired_00 : public TutorialHabitatAcquired {
	COMPONENT(TutorialHabitatAcquired_00, TutorialHabitatAcquired)
	FIELDS(m_widget_habitat_type, m_photo, m_attach_point_world_object, m_tweens_photo)

	static constexpr const char* SAVE_KEY_IS_VIEWED = "TutorialHabitatAcquired_00:IsViewed{0}";

	static void register_step();

protected:
	void on_dismiss_start() override;
	void on_show_start() override;
	void set_interaction_active() override;
	engine::SceneObject* get_target_transform() override;

private:
	engine::Ref<WidgetImage> m_widget_habitat_type;
	engine::Ref<engine::SceneObject> m_photo;
	engine::Ref<engine::SceneObject> m_attach_point_world_object; // holds the scenery
	Tweens m_tweens_photo;                                        // make room for the photo
};

// Points at the habitat's island on the map.
class TutorialHabitatAcquired_01 : public TutorialHabitatAcquired {
	COMPONENT(TutorialHabitatAcquired_01, TutorialHabitatAcquired)

	static constexpr const char* SAVE_KEY_IS_VIEWED = "TutorialHabitatAcquired_01:IsViewed{0}";

	static void register_step();

protected:
	void on_dismiss_start() override;
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;
};

// Points at an egg on the board while the habitat is empty.
class TutorialHabitatAcquired_02 : public TutorialHabitatAcquired {
	COMPONENT(TutorialHabitatAcquired_02, TutorialHabitatAcquired)

	static constexpr const char* SAVE_KEY_IS_VIEWED = "TutorialHabitatAcquired_02:IsViewed{0}";

	static void register_step();

protected:
	void on_dismiss_start() override;
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;
};

} // namespace game

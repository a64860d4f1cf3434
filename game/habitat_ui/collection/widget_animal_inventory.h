// The card of an owned animal in the collection.
#pragma once

#include "game/habitat_ui/collection/widget_animal_info.h"

namespace game {

class WidgetAnimalBanner;
class WidgetAssetBundle;

// Adds the favourite banner and the badges for new, evolvable and not yet downloaded. A tap opens the
// animal's page.
class WidgetAnimalInventory : public WidgetAnimalInfo {
	COMPONENT(WidgetAnimalInventory, WidgetAnimalInfo)
	FIELDS(m_widget_animal_banner, m_widget_asset_bundle, m_display_evolve, m_display_new)

	void refresh() override;
	void on_click() override;

protected:
	void populate_widgets() override;

private:
	engine::Ref<WidgetAnimalBanner> m_widget_animal_banner;
	engine::Ref<WidgetAssetBundle> m_widget_asset_bundle;
	engine::Ref<engine::SceneObject> m_display_evolve;
	engine::Ref<engine::SceneObject> m_display_new;
};

} // namespace game

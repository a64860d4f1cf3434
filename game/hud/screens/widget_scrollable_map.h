// One habitat on the map.
#pragma once

#include "engine/values/math.h"
#include "game/enums/habitat_type.h"
#include "game/ui/lists/widget_scrollable.h"
#include "game/util/ptr.h"

namespace engine {
class UIWidget;
}

namespace game {

class Animal;
class HabitatDefinition;
class PopupBase;
class WidgetAssetBundle;
class WidgetImage;

// An island in the habitat's colors, with its species standing on it and a sign that shows one of four
// states: locked, waiting for its content bundles, acquired, or full.
class WidgetScrollableMap : public WidgetScrollable {
	// The colors of an island's layers, from the lowest to the highest.
	class Palette : public engine::Record {
		RECORD(Palette, engine::Record)
		FIELDS(m_habitat_type, m_colors)
		game::HabitatType m_habitat_type = game::HabitatType::Invalid; // Invalid: for every locked habitat
		std::vector<engine::Color> m_colors;
	};

	COMPONENT(WidgetScrollableMap, WidgetScrollable)
	FIELDS(m_widget_asset_bundle, m_offset, m_display_acquired, m_display_asset_bundle, m_display_full,
	       m_display_locked, m_labels_animal_count, m_labels_habitat_name, m_labels_rarity,
	       m_widgets_image_habitat, m_widgets_image_habitat_type, m_displays_island, m_display_coming_soon,
	       m_palettes, m_layers, m_widgets_image_animal, m_color_shadow, m_color_fog)
	ACTIONS(on_habitat_click, on_locked_click)

	Entry Data() const override;
	game::HabitatType HabitatType() const;
	engine::SceneObject* TransformDisplayAcquired() const { return m_display_acquired.get(); }
	void populate(const Entry& data) override;
	void refresh() override;

	void on_habitat_click();
	void on_locked_click();

protected:
	void add_listeners() override;

private:
	using Display = engine::Ref<engine::SceneObject>;

	void refresh_labels();
	void refresh_island(bool is_acquired);
	void refresh_animals();
	void on_animal_acquired_listener(const Ptr<Animal>& animal);
	void on_popup_dismiss_listener(PopupBase* popup);

	engine::Ref<WidgetAssetBundle> m_widget_asset_bundle;
	engine::Ref<engine::SceneObject> m_offset; // moved to the habitat's map offset
	Display m_display_acquired;
	Display m_display_asset_bundle;
	Display m_display_full;
	Display m_display_locked;
	Labels m_labels_animal_count;
	Labels m_labels_habitat_name;
	Labels m_labels_rarity;
	List<WidgetImage> m_widgets_image_habitat; // the habitat's landmark
	List<WidgetImage> m_widgets_image_habitat_type;

	std::vector<Display> m_displays_island; // hidden on the entry that ends the map
	Display m_display_coming_soon;          // shown on that entry instead
	std::vector<Palette> m_palettes;
	List<engine::UIWidget> m_layers;
	List<WidgetImage> m_widgets_image_animal; // one for each species
	engine::Color m_color_shadow;             // of a species that the player does not own
	engine::Color m_color_fog;                // of a locked habitat's landmarks

	Ptr<HabitatDefinition> m_definition;
};

} // namespace game

// One row of the collection: owned animals, species, or the header between the two.
#pragma once

#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/ui/base/widget_data_base.h"
#include "game/ui/lists/widget_scrollable.h"

namespace engine {
class UIGrid;
}

namespace game {

class WidgetAnimalHybridInfo;

class WidgetAnimalRow : public WidgetScrollable {
	COMPONENT(WidgetAnimalRow, WidgetScrollable)
	FIELDS(m_labels_animal, m_widgets_animal, m_widgets_definition, m_widgets_animal_hybrid_info,
	       m_grid_animals, m_grid_definitions, m_label_animal_count, m_label_description, m_display_animals,
	       m_display_definitions, m_display_header)

	// One entry of the list. Empty slots hold null; an entry without slots is the header.
	struct WidgetData : WidgetDataBase {
		WidgetData(int32_t index, size_t num_slots, bool is_definitions);
		bool IsAnimals() const { return !Animals.empty(); }
		bool IsDefinitions() const { return !Definitions.empty(); }

		std::vector<Ptr<Animal>> Animals;
		std::vector<Ptr<AnimalDefinition>> Definitions;
		bool IsSearchEmpty = false; // The header of a list in which a search has left nothing.
	};

	Entry Data() const override { return m_data; }
	void populate(const Entry& data) override; // Anything but a WidgetData dismisses the row.
	// Shows species outside a list. Hybrid card i leaves out the parent hybrid_exclusions[i].
	void populate(const std::vector<Ptr<AnimalDefinition>>& definitions,
	              const std::vector<AnimalType>& hybrid_exclusions);
	void refresh() override;

	// Returns the first card of class T that shows the species, owned animals first; null if there is none.
	template<class T = WidgetAnimalInfo> T* get_widget(AnimalType animal_type) const
	{
		for (const auto* const cards : {&m_widgets_animal, &m_widgets_definition})
			for (const auto& card : *cards)
				if (T* const found = dynamic_cast<T*>(card.get());
				    found && found->AnimalType() == animal_type)
					return found;
		return nullptr;
	}

protected:
	void add_listeners() override;

private:
	void populate_hybrids(const std::vector<Ptr<AnimalDefinition>>& definitions,
	                      const std::vector<AnimalType>& exclusions);
	void reposition_grids();
	void refresh_downloads();
	void on_bundle_listener() { refresh(); }

	Labels m_labels_animal; // The download state, one for each card of m_widgets_animal.
	List<WidgetAnimalInfo> m_widgets_animal;
	List<WidgetAnimalInfo> m_widgets_definition;
	List<WidgetAnimalHybridInfo> m_widgets_animal_hybrid_info;
	engine::Ref<engine::UIGrid> m_grid_animals;
	engine::Ref<engine::UIGrid> m_grid_definitions;
	Label m_label_animal_count;
	Label m_label_description;
	List<engine::SceneObject> m_display_animals;
	List<engine::SceneObject> m_display_definitions;
	List<engine::SceneObject> m_display_header;

	Ptr<WidgetData> m_data;
};

} // namespace game

#include "game/habitat_ui/collection/widget_animal_row.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "engine/ui/layout/grid.h"
#include "framework/net/downloads/download_manager.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/habitat_ui/collection/widget_animal_hybrid_info.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_lists.h"

namespace game {

using hadrix::DownloadManager;

WidgetAnimalRow::WidgetData::WidgetData(int32_t index, size_t num_slots, bool is_definitions)
    : Animals(is_definitions ? 0 : num_slots), Definitions(is_definitions ? num_slots : 0)
{
	set_SortOrder(index);
}

// ---- Filling

void WidgetAnimalRow::populate(const Entry& data)
{
	m_data = std::dynamic_pointer_cast<WidgetData>(data);
	if (!m_data) return dismiss();
	UIHelper::set_displayed(m_display_animals, m_data->IsAnimals());
	UIHelper::set_displayed(m_display_definitions, m_data->IsDefinitions());
	UIHelper::set_displayed(m_display_header, !m_data->IsAnimals() && !m_data->IsDefinitions());
	UIHelper::populate_each(m_widgets_animal, m_data->Animals);
	UIHelper::populate_each(m_widgets_definition, m_data->Definitions);
	populate_hybrids(m_data->Definitions, {});
	reposition_grids();
	show();
}

void WidgetAnimalRow::populate(const std::vector<Ptr<AnimalDefinition>>& definitions,
                               const std::vector<AnimalType>& hybrid_exclusions)
{
	UIHelper::populate_each(m_widgets_animal, definitions);
	populate_hybrids(definitions, hybrid_exclusions);
	reposition_grids();
	object().set_active(
	    QuibHelper::is_any_active(m_widgets_animal, /*is_active_in_hierarchy=*/false) ||
	    QuibHelper::is_any_active(m_widgets_animal_hybrid_info, /*is_active_in_hierarchy=*/false));
}

void WidgetAnimalRow::populate_hybrids(const std::vector<Ptr<AnimalDefinition>>& definitions,
                                       const std::vector<AnimalType>& exclusions)
{
	for (size_t i = 0; i < m_widgets_animal_hybrid_info.size(); ++i)
		if (const auto& card = m_widgets_animal_hybrid_info[i])
			card->populate(i < definitions.size() ? definitions[i] : nullptr,
			               i < exclusions.size() ? exclusions[i] : AnimalType::Invalid);
}

void WidgetAnimalRow::reposition_grids()
{
	UIHelper::reposition(m_grid_animals);
	UIHelper::reposition(m_grid_definitions);
}

// ---- Refreshing

static engine::Color get_tint(bool is_lit)
{
	return is_lit ? engine::Color{1, 1, 1, 1} : WidgetAnimalInfo::COLOR_GREY;
}

static std::string get_download_text(const Ptr<Animal>& animal)
{
	if (!animal || animal->IsAvailableOnDisk()) return {};
	const bool is_downloading = AssetBundleManager::get_download_progress(animal->AssetBundleType()) > 0;
	return engine::Texts::get(is_downloading ? "LABEL_DOWNLOADING" : "ERROR_ASSET_BUNDLE_MISSING");
}

static std::string get_description_key(bool is_search_empty)
{
	if (is_search_empty) return "DESCRIPTION_COLLECTION_NO_MATCH";
	const bool is_complete = AnimalManager::NumAnimals() >= AnimalManager::NumDefinitions();
	return is_complete ? "DESCRIPTION_COLLECTION_COMPLETE" : "DESCRIPTION_COLLECTION";
}

void WidgetAnimalRow::refresh()
{
	UIHelper::refresh(m_widgets_animal);
	UIHelper::refresh(m_widgets_definition);
	UIHelper::set_progress(m_label_animal_count, AnimalManager::NumAnimals(),
	                       AnimalManager::NumDefinitions());
	UIHelper::set_loc(m_label_description, get_description_key(m_data && m_data->IsSearchEmpty));
	if (m_data) refresh_downloads();
	for (const auto& card : m_widgets_definition)
		if (card) card->set_color(get_tint(AnimalManager::is_acquired(card->AnimalType())));
}

void WidgetAnimalRow::refresh_downloads()
{
	for (size_t i = 0; i < m_widgets_animal.size(); ++i) {
		const Ptr<Animal> animal = i < m_data->Animals.size() ? m_data->Animals[i] : nullptr;
		if (i < m_labels_animal.size()) UIHelper::set_value(m_labels_animal[i], get_download_text(animal));
		if (m_widgets_animal[i])
			m_widgets_animal[i]->set_color(get_tint(animal && animal->IsAvailableOnDisk()));
	}
}

void WidgetAnimalRow::add_listeners()
{
	WidgetScrollable::add_listeners();
	listen<&WidgetAnimalRow::on_bundle_listener>(DownloadManager::on_bundle_deleted_event);
	listen<&WidgetAnimalRow::on_bundle_listener>(DownloadManager::on_bundle_download_succeeded_event);
	listen<&WidgetAnimalRow::on_bundle_listener>(DownloadManager::on_bundle_unloaded_event);
}

} // namespace game

/*
 * Draws one habitat of the map as an island and answers taps on it. populate() stores the
 * definition and sets what depends on it alone; refresh() then derives the rest from the managers:
 * the state display, labels, colors and animal portraits. Events about animals, downloads and
 * popups do not touch the visuals directly but request a refresh at the end of the frame. Without
 * a definition the widget is dismissed, its type is Invalid and refresh() does nothing.
 */
#include "game/hud/screens/widget_scrollable_map.h"

#include "engine/content/texts.h"
#include "engine/ui/widget.h"
#include "engine/values/format.h"
#include "framework/net/downloads/download_manager.h"
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/rules/rarity_rules.h"
#include "game/ui/downloads/popup_asset_bundle.h"
#include "game/ui/downloads/widget_asset_bundle.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_image.h"

#include <algorithm>

namespace game {

using hadrix::DownloadManager;

// White at full opacity, which as a tint leaves an image's own colors unchanged.
static constexpr engine::Color UNTINTED{1, 1, 1, 1};

static void set_active(const engine::Ref<engine::SceneObject>& display, bool is_active)
{
	if (display) display->set_active(is_active);
}

WidgetScrollableMap::Entry WidgetScrollableMap::Data() const { return m_definition; }

HabitatType WidgetScrollableMap::HabitatType() const
{
	// The enum needs its namespace here, because inside the class the plain name means this
	// method.
	return m_definition ? m_definition->HabitatType() : game::HabitatType::Invalid;
}

void WidgetScrollableMap::populate(const Entry& data)
{
	// The cast gives null both for missing data and for an entry of another kind. Either way the
	// old definition is gone before dismiss() runs.
	m_definition = std::dynamic_pointer_cast<HabitatDefinition>(data);
	if (!m_definition) return dismiss();
	UIHelper::set_value(m_labels_habitat_name, m_definition->DisplayName());
	if (m_offset) m_offset->set_position(engine::Vec3{m_definition->MapOffset()});
	if (m_widget_asset_bundle) m_widget_asset_bundle->populate(m_definition->AssetBundleTypes());
	UIHelper::set_texture(m_widgets_image_habitat, m_definition->TextureNameMap(),
	                      m_definition->MapWidthHeight());
	UIHelper::set_sprite(m_widgets_image_habitat_type, m_definition->SpriteNameSmall());
	// Last, so the widget does not appear with the previous habitat's name and image.
	show();
}

// ---- Refreshing

void WidgetScrollableMap::refresh()
{
	// The refresh helpers below use m_definition without a check and rely on this one.
	if (!m_definition) return;
	const bool is_acquired = HabitatManager::is_acquired(m_definition);
	const bool is_on_disk = HabitatManager::is_available_on_disk(HabitatType());
	const bool is_full = HabitatManager::is_full(m_definition);
	// The conditions exclude each other, so one of these four displays is on at a time. An
	// acquired habitat that is full but not on disk shows the asset bundle display, as the missing
	// download takes precedence.
	set_active(m_display_asset_bundle, is_acquired && !is_on_disk);
	set_active(m_display_acquired, is_acquired && is_on_disk && !is_full);
	set_active(m_display_full, is_acquired && is_on_disk && is_full);
	set_active(m_display_locked, !is_acquired);
	refresh_labels();
	refresh_island(is_acquired);
	refresh_animals();
	if (m_widget_asset_bundle) m_widget_asset_bundle->refresh();
}

void WidgetScrollableMap::refresh_labels()
{
	UIHelper::set_progress(m_labels_animal_count, HabitatManager::get_num_animals(HabitatType()),
	                       m_definition->NumSockets());
	// -1 stands for no rarity seen yet. Rarities 3, 1 and 4 take lowest from 3 to 1 and highest
	// from 3 to 4, which gives the label 1-4.
	int32_t lowest = -1;
	int32_t highest = -1;
	for (const AnimalType animal_type : m_definition->AnimalTypes()) {
		const int32_t rarity = EnumHelper::get_int(AnimalManager::get_rarity(animal_type));
		lowest = lowest < 0 ? rarity : std::min(lowest, rarity);
		highest = std::max(highest, rarity);
	}
	UIHelper::set_value(m_labels_rarity, engine::format("{0}-{1}", lowest, highest));
}

void WidgetScrollableMap::refresh_island(bool is_acquired)
{
	const bool is_coming_soon = HabitatType() == game::HabitatType::ComingSoon;
	for (const Display& display : m_displays_island) set_active(display, !is_coming_soon);
	set_active(m_display_coming_soon, is_coming_soon);

	// A locked habitat uses the palette filed under Invalid, whatever its own type. If no palette
	// matches, the layers keep their current colors; if layers and colors differ in number, only
	// the shared part is painted.
	const auto palette = std::ranges::find(
	    m_palettes, is_acquired ? HabitatType() : game::HabitatType::Invalid, &Palette::m_habitat_type);
	if (palette != m_palettes.end())
		for (size_t i = 0; i < std::min(m_layers.size(), palette->m_colors.size()); ++i)
			UIHelper::set_color(m_layers[i], palette->m_colors[i]);
	// The fog tint goes on the image itself, so a locked island is dimmed even when no palette was
	// found.
	for (const auto& image : m_widgets_image_habitat) image->set_color(is_acquired ? UNTINTED : m_color_fog);
}

void WidgetScrollableMap::refresh_animals()
{
	const std::vector<AnimalType>& species = m_definition->AnimalTypes();
	for (size_t i = 0; i < m_widgets_image_animal.size(); ++i) {
		WidgetImage& image = *m_widgets_image_animal[i];
		// Slots beyond the species list get no definition and thus an empty name: with 4 slots and
		// 3 species, that is the last one. Species beyond the number of slots are not shown.
		const auto definition = i < species.size() ? AnimalManager::get_definition(species[i]) : nullptr;
		// The color is set only if set_sprite() reports success, so the definition is not asked
		// about for a slot left without a portrait. Animals not yet acquired appear in the shadow
		// color.
		if (image.set_sprite(definition ? definition->PortraitName() : std::string()))
			image.set_color(AnimalManager::is_acquired(definition) ? UNTINTED : m_color_shadow);
	}
}

// ---- Taps and events

void WidgetScrollableMap::on_habitat_click()
{
	// A tap on a habitat that is not acquired is ignored here; on_locked_click() gives the hint
	// for those.
	if (m_definition && HabitatManager::is_acquired(m_definition))
		ScreenManager::show<ScreenHabitat>({HabitatType(), UISource::WidgetScrollableMapButtonHabitat});
}

void WidgetScrollableMap::on_locked_click()
{
	const game::HabitatType previous = LineageManager::get_habitat_type_previous(HabitatType());
	// The feeding hint is for the next habitat in line only. If the first of three is the furthest
	// acquired, tapping the second gives this hint while an objective is active, and tapping the
	// third asks to complete the second.
	if (HabitatManager::ActiveObjective() && previous == HabitatManager::FurthestAcquired())
		show_flyoff_text(engine::Texts::get("PHRASE_FEED_TO_OPEN_HABITAT"));
	else if (const Ptr<HabitatDefinition> definition = HabitatManager::get_definition(previous))
		show_flyoff_text(engine::Texts::format("PHRASE_COMPLETE_HABITAT_X", {definition->DisplayName()}));
}

void WidgetScrollableMap::on_animal_acquired_listener(const Ptr<Animal>& animal)
{
	// Every map widget hears of every new animal, so those of other habitats are filtered out.
	if (HabitatManager::get_habitat_type(animal) == HabitatType()) wait_to_refresh_end_of_frame();
}

void WidgetScrollableMap::on_popup_dismiss_listener(PopupBase* popup)
{
	// Dismissals of other popups are ignored, as is a null popup.
	if (popup && popup->is_a(PopupAssetBundle::CLASS_NAME)) wait_to_refresh_end_of_frame();
}

void WidgetScrollableMap::add_listeners()
{
	WidgetScrollable::add_listeners();
	constexpr auto REFRESH = &WidgetScrollableMap::wait_to_refresh_end_of_frame;
	listen<&WidgetScrollableMap::on_animal_acquired_listener>(Animal::on_animal_acquired_event);
	// The bundle events are not filtered by habitat: any change on disk makes each listening
	// widget check its own state again.
	listen<REFRESH>(DownloadManager::on_bundle_deleted_event);
	listen<REFRESH>(DownloadManager::on_bundle_download_succeeded_event);
	listen<REFRESH>(DownloadManager::on_bundle_unloaded_event);
	listen<&WidgetScrollableMap::on_popup_dismiss_listener>(PopupBase::on_popup_dismiss_event);
}

} // namespace game

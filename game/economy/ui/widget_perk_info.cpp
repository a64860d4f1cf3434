/*
 * Fills a widget with one perk's texts and icons. populate() stores the definition and shows or
 * dismisses the widget; refresh() then reads everything from that stored definition and leaves the
 * contents alone when there is none. The two static icon lookups depend only on the definition
 * passed in.
 */
#include "game/economy/ui/widget_perk_info.h"

#include "engine/ui/label.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/player/perk_definition.h"
#include "game/text/number_texts.h"
#include "game/text/sprite_helper.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

void WidgetPerkInfo::on_wake()
{
	WidgetBase::on_wake();
	// Wrapping the single image in a list lets refresh() treat both ways of authoring alike.
	if (m_widgets_image_area.empty() && m_widget_image) m_widgets_image_area = {m_widget_image};
}

void WidgetPerkInfo::populate(Ptr<PerkDefinition> definition)
{
	// Stored before show(), so that whatever showing triggers already sees the new perk.
	m_definition = std::move(definition);
	m_definition ? show() : dismiss();
}

void WidgetPerkInfo::refresh()
{
	WidgetBase::refresh();
	if (!m_definition) return;
	const PerkDefinition& perk = *m_definition;
	UIHelper::set_value(m_label_name, perk.DisplayName());
	UIHelper::set_value(m_label_description, perk.Description());
	UIHelper::set_value(m_label_value, perk.Prefix() + StringHelper::to_string(perk.Value()));
	UIHelper::set_sprite(m_widgets_image_type, get_sprite_name_type(perk));
	UIHelper::set_sprite(m_widgets_image_area, get_sprite_name_area(perk));
}

std::string WidgetPerkInfo::get_sprite_name_type(const PerkDefinition& definition)
{
	if (!definition.SpriteNameType().empty()) return definition.SpriteNameType();
	return SpriteHelper::get_sprite_name(definition.PerkType());
}

// The first match wins, from the authored sprite through category, animal type and habitat to the
// perk type. A perk with two animal types and a habitat gets the icon of its first animal type.
std::string WidgetPerkInfo::get_sprite_name_area(const PerkDefinition& definition)
{
	if (!definition.SpriteNameArea().empty()) return definition.SpriteNameArea();
	if (!definition.AnimalCategories().empty())
		return AnimalManager::get_sprite_name(definition.AnimalCategories().front());
	if (!definition.AnimalTypes().empty())
		return AnimalManager::get_sprite_name(definition.AnimalTypes().front());
	if (!definition.HabitatTypes().empty())
		return HabitatManager::get_sprite_name_small(definition.HabitatTypes().front());
	return SpriteHelper::get_sprite_name(definition.PerkType());
}

} // namespace game

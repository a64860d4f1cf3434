#include "game/habitat_ui/collection/screen_animal_info.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "engine/ui/layout/layout_container.h"
#include "engine/ui/touch/text_input.h"
#include "engine/values/utf8.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/economy/player/perk_meta_data.h"
#include "game/economy/ui/popup_currency_treat_info.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/popup_animal_evolution_line.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/shop/ui/products/widget_product_animal_evolve.h"
#include "game/text/sprite_helper.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

// ---- Showing

void ScreenAnimalInfo::show(const Arguments& arguments)
{
	if (arguments.size() >= 2) invoke_show(QuibHelper::get<game::Animal>(arguments), arguments);
}

void ScreenAnimalInfo::invoke_show(const Ptr<game::Animal>& animal, const Arguments& arguments)
{
	m_animal = animal;
	ScreenBase::show(arguments);
}

void ScreenAnimalInfo::on_show_start()
{
	ScreenBase::on_show_start();
	if (m_input_name) m_input_name->set_default_text(engine::Texts::get("LABEL_NAME"));
	refresh_for(m_show_args);
}

// A show request may bring another animal while the page is open.
void ScreenAnimalInfo::refresh_for(const Arguments&)
{
	if (!m_animal) return dismiss(UISource::NullReference);
	populate();
	toggle_name_edit(false);
	refresh();
}

void ScreenAnimalInfo::populate()
{
	if (!m_animal) return;
	m_animal->set_viewed();
	populate_stages();
	if (m_widget_animal_info) m_widget_animal_info->populate(m_animal);
	const AnimalType animal_type = m_animal->AnimalType();
	UIHelper::set_value(m_label_animal_type_value, StringCache::DISPLAY_NAMES_ANIMAL_TYPE[animal_type]);
	if (m_widget_image_animal_type)
		m_widget_image_animal_type->set_sprite(SpriteHelper::get_sprite_name_variant(animal_type));
	if (m_widget_product_evolve) m_widget_product_evolve->populate(m_animal);
	UIHelper::reposition(m_tables);
}

void ScreenAnimalInfo::populate_stages()
{
	const Ptr<AnimalDefinition> next = AnimalManager::get_definition_evolve(m_animal);
	for (const auto& card : {m_widget_animal_info_left, m_widget_animal_info_right, m_widget_animal_info_max})
		UIHelper::set_displayed(card, false);
	UIHelper::set_displayed(m_display_profits_evolve, false);
	if (!next) {
		if (m_widget_animal_info_max) m_widget_animal_info_max->populate(m_animal);
		return;
	}
	// Both cards show a species. The animal's own income may include a boost, beside which the next stage
	// would look like a loss.
	if (m_widget_animal_info_left) m_widget_animal_info_left->populate(m_animal->Definition());
	if (!m_widget_animal_info_right) return;
	m_widget_animal_info_right->populate(next);
	if (AnimalManager::is_acquired(next))
		m_widget_animal_info_right->set_color(WorldObjectAnimal::COLOR_FILL_DEFAULT);
}

void ScreenAnimalInfo::refresh()
{
	if (!m_animal) return;
	UIHelper::set_displayed(m_display_is_favorite, m_animal->IsFavorite());
	if (m_label_name_value) m_label_name_value->set_supports_encoding(false); // The player types the name.
	UIHelper::set_value(m_label_name_value, m_animal->DisplayName());
	// Setting its text has activated the label, which stays hidden while the name is edited.
	UIHelper::set_displayed(m_label_name_value, !m_input_name || !m_input_name->object().active_self());
	UIHelper::reposition(m_grids);
}

void ScreenAnimalInfo::add_listeners()
{
	ScreenBase::add_listeners();
	listen<&ScreenAnimalInfo::on_world_object_animal_click_listener>(
	    WorldObjectAnimal::on_world_object_animal_click_event);
}

// ---- For other classes

std::optional<PerkMetaData> ScreenAnimalInfo::get_perk_meta_data() const
{
	if (!m_animal) return {};
	return PerkMetaData(std::vector(std::begin(PERK_TYPES), std::end(PERK_TYPES)),
	                    {m_animal->AnimalCategory(), m_animal->AnimalType()});
}

void ScreenAnimalInfo::set_render_target(RenderQueueTarget* target, QueuePosition position)
{
	if (WorldObjectAnimal* const model =
	        m_widget_animal_info ? m_widget_animal_info->WorldObjectAnimal() : nullptr)
		model->set_render_target(target, position);
}

engine::SceneObject* ScreenAnimalInfo::TransformButtonName() const
{
	return SceneNode(m_widget_button_name).get();
}

engine::SceneObject* ScreenAnimalInfo::TransformButtonNameConfirm() const
{
	return SceneNode(m_widget_button_name_confirm).get();
}

engine::SceneObject* ScreenAnimalInfo::TransformWorldObjectAnimal() const
{
	return m_widget_animal_info ? m_widget_animal_info->AttachPointWorldObject() : nullptr;
}

WidgetAnimalInfo* ScreenAnimalInfo::WidgetAnimalInfoRight() const { return m_widget_animal_info_right.get(); }
WidgetProductAnimalEvolve* ScreenAnimalInfo::WidgetProductEvolve() const
{
	return m_widget_product_evolve.get();
}

// ---- Renaming

void ScreenAnimalInfo::toggle_name_edit(bool is_active)
{
	UIHelper::set_displayed(m_widget_button_name, !is_active);
	UIHelper::set_displayed(m_widget_button_name_confirm, is_active);
	UIHelper::set_displayed(m_label_name_value, !is_active);
	if (m_input_name) {
		m_input_name->object().set_active(is_active);
		m_input_name->set_text(m_animal ? m_animal->DisplayName() : "");
		m_input_name->set_selected(is_active);
	}
	on_toggle_name_edit_event(is_active);
}

void ScreenAnimalInfo::on_name_cancel_click()
{
	toggle_name_edit(false);
	refresh();
}

void ScreenAnimalInfo::on_name_confirm_click()
{
	if (m_animal && m_input_name) m_animal->set_display_name(m_input_name->text());
	toggle_name_edit(false);
	refresh();
}

void ScreenAnimalInfo::on_name_input()
{
	if (!m_input_name) return;
	std::string text = m_input_name->text();
	engine::replace_all(text, "  ", "");
	engine::replace_all(text, "\n", "");
	m_input_name->set_text(std::move(text));
}

// ---- Other touches

void ScreenAnimalInfo::on_favorite_click()
{
	if (m_animal) m_animal->set_favorite(!m_animal->IsFavorite());
	refresh();
}

void ScreenAnimalInfo::on_animal_evolution_click()
{
	if (!m_animal) return;
	PopupManager::show<PopupAnimalEvolutionLine>(
	    {m_animal->AnimalEvolutionLine(), UISource::ScreenAnimalInfoButtonCurrencyTreats});
}

void ScreenAnimalInfo::on_currency_treat_click()
{
	if (!m_animal) return;
	PopupManager::show<PopupCurrencyTreatInfo>(
	    {m_animal->AnimalEvolutionLine(), UISource::ScreenAnimalInfoButtonCurrencyTreats});
}

void ScreenAnimalInfo::on_world_object_animal_click_listener(WorldObjectAnimal* model)
{
	if (model && m_widget_animal_info && model == m_widget_animal_info->WorldObjectAnimal())
		model->play_animation(AnimationType::Affection);
}

} // namespace game

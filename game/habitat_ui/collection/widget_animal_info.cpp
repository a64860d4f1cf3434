/*
 * Turns an owned animal or a species definition into the contents of a card. The populate
 * overloads here all end in show_content, which replaces the old content, decides whether it is
 * hidden, starts loading and then refreshes tint, rarity and labels. It leaves at most one of
 * m_animal and m_definition set, and most getters read through species(), which prefers the
 * animal. The loader receives the card as its owner, and the IWidgetAnimal methods expose the
 * portrait and the model. Loading follows the active state: enabling the card starts it and
 * disabling resets it.
 */
#include "game/habitat_ui/collection/widget_animal_info.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "engine/ui/widget_color.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/text/sprite_helper.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_image.h"
#include "game/ui/widgets/widget_rarity.h"

namespace game {

using engine::Texts;

// ---- Filling

void WidgetAnimalInfo::populate(const Ptr<game::Animal>& animal) { show_content(animal, nullptr); }
void WidgetAnimalInfo::populate(const Ptr<AnimalDefinition>& definition)
{
	show_content(nullptr, definition);
}

void WidgetAnimalInfo::populate(game::AnimalType animal_type)
{
	// Goes through the virtual overload for definitions, so a subclass that overrides that one
	// also covers filling by type.
	populate(AnimalManager::get_definition(animal_type));
}

void WidgetAnimalInfo::populate(const ProductAnimal* product)
{
	populate(product ? product->Definition() : nullptr);
}

void WidgetAnimalInfo::populate_hidden(const Ptr<AnimalDefinition>& any, const std::string& name)
{
	populate(any);
	// A null definition has already dismissed the card, so there is nothing to hide.
	if (!m_definition) return;
	// Set only after populate, which clears this name. toggle_hidden then refreshes the label with
	// it.
	m_hidden_name = name;
	toggle_hidden(true);
	// The first load, started by populate, may have used the real portrait, since is_hidden() can
	// be false for this species. Loading again with the flag set makes PortraitName give the
	// question mark.
	load_resources();
}

// Both pointers are taken by value, so a caller may pass the card's own Animal() or Definition()
// although the members are overwritten here.
void WidgetAnimalInfo::show_content(Ptr<game::Animal> animal, Ptr<AnimalDefinition> definition)
{
	stop_routines();
	m_resource_loader.reset();
	m_animal = std::move(animal);
	m_definition = std::move(definition);
	m_hidden_name.clear();
	m_color = m_color_default;
	if (!m_animal && !m_definition) return dismiss();
	// Needs the new content in place, and must come before loading because PortraitName answers
	// from this flag.
	m_is_hidden = is_hidden();
	load_resources();
	refresh_color(); // The loader leaves a portrait that is already shown in its previous tint.
	populate_widgets();
	refresh();
	show();
}

void WidgetAnimalInfo::populate_widgets()
{
	if (m_widget_rarity) m_widget_rarity->populate(Rarity());
}

void WidgetAnimalInfo::populate_widgets(bool is_hidden)
{
	m_is_hidden = is_hidden;
	populate_widgets();
	refresh();
}

void WidgetAnimalInfo::load_resources()
{
	if (!object().active_in_hierarchy()) return;
	m_resource_loader.set_owner(this);
	m_resource_loader.load();
}

void WidgetAnimalInfo::reset()
{
	// The model is handed back first, so the default tint set below reaches only the portrait and
	// the coloured widgets.
	remove_world_object_animal();
	m_animal = nullptr;
	m_definition = nullptr;
	set_color(m_color_default);
	object().set_active(false);
}

void WidgetAnimalInfo::refresh()
{
	WidgetBase::refresh();
	UIHelper::set_displayed(m_display_not_acquired, !AnimalManager::is_acquired(AnimalType()));
	UIHelper::set_displayed(m_display_unique, false);
	// Invalid is kept away from the name table; the label then keeps its previous text.
	if (AnimalType() != game::AnimalType::Invalid)
		UIHelper::set_value(m_label_animal_type, StringCache::DISPLAY_NAMES_ANIMAL_TYPE[AnimalType()]);
	if (const game::AnimalCategory category = AnimalCategory(); category != game::AnimalCategory::Invalid) {
		UIHelper::set_value(m_label_category, StringCache::DISPLAY_NAMES_ANIMAL_CATEGORY[category]);
		if (m_widget_image_category)
			m_widget_image_category->set_sprite(SpriteHelper::get_sprite_name(category));
	}
	if (m_label_name) m_label_name->set_supports_encoding(false); // The player may have typed the name.
	UIHelper::set_value(m_label_name, DisplayName());

	const double profit = get_profit_per_second();
	const CurrencyType currency = LineageManager::ActiveCurrencySoft();
	UIHelper::set_value(m_label_profit, currency, profit, 0);
	UIHelper::set_profit_per_minute(m_label_profit_per_minute, currency, profit * 60, 0);
}

double WidgetAnimalInfo::get_profit_per_second() const
{
	// An owned animal reports its own rate. A species gives profit divided by maturation: 30 over
	// 12 seconds is 2.5 per second, which refresh shows as 150 per minute. A maturation of zero or
	// less yields 0 instead of a division.
	if (m_animal) return m_animal->ProfitPerSecond();
	return m_definition && m_definition->Maturation() > 0
	           ? m_definition->Profit() / m_definition->Maturation()
	           : 0;
}

// ---- What it shows

const AnimalDefinition* WidgetAnimalInfo::species() const
{
	return m_animal ? m_animal->Definition().get() : m_definition.get();
}

AnimalCategory WidgetAnimalInfo::AnimalCategory() const
{
	return species() ? species()->AnimalCategory() : game::AnimalCategory::Invalid;
}

AnimalType WidgetAnimalInfo::AnimalType() const
{
	return species() ? species()->AnimalType() : game::AnimalType::Invalid;
}

AssetBundleType WidgetAnimalInfo::AssetBundleTypeAnimal() const
{
	return species() ? species()->AssetBundleType() : game::AssetBundleType::Invalid;
}

std::string WidgetAnimalInfo::DisplayName() const
{
	if (m_animal) return m_animal->DisplayName();
	if (!m_hidden_name.empty()) return m_hidden_name;
	return m_definition ? m_definition->DisplayName() : std::string();
}

bool WidgetAnimalInfo::IsAvailableOnDisk() const
{
	if (m_animal) return m_animal->IsAvailableOnDisk();
	return m_definition && AnimalManager::is_available_on_disk(m_definition);
}

std::string WidgetAnimalInfo::PortraitName() const
{
	// Uses the stored flag and not is_hidden(), so that toggle_hidden can override what the
	// player's progress would give.
	return m_is_hidden || !species() ? PORTRAIT_NAME_QUESTION_MARK : species()->PortraitName();
}

std::string WidgetAnimalInfo::SpriteNameVariant() const
{
	return species() ? SpriteHelper::get_sprite_name_variant(AnimalType()) : std::string();
}

bool WidgetAnimalInfo::IsFavorite() const { return m_animal && m_animal->IsFavorite(); }
bool WidgetAnimalInfo::IsHybrid() const { return species() && species()->IsHybrid(); }
Rarity WidgetAnimalInfo::Rarity() const { return species() ? species()->Rarity() : game::Rarity::Invalid; }
WidgetImage* WidgetAnimalInfo::Portrait() const { return m_widget_image_portrait.get(); }
RenderQueueTarget* WidgetAnimalInfo::RenderTarget() const { return m_render_target.get(); }
WidgetRarity* WidgetAnimalInfo::WidgetRarity() const { return m_widget_rarity.get(); }
WorldObjectAnimal* WidgetAnimalInfo::WorldObjectAnimal() const { return m_world_object.get(); }

const ResourceID* WidgetAnimalInfo::WorldObjectID() const
{
	return species() ? &species()->WorldObjectID() : nullptr;
}

// The order decides. A locked habitat hides even an acquired animal; after that an owned animal
// depends on its own acquisition. A species never acquired is hidden only if it is Legendary or a
// hybrid, so a common one shows its portrait before the player has it.
bool WidgetAnimalInfo::is_hidden() const
{
	if (!HabitatManager::is_unlocked(AnimalType())) return true;
	if (m_animal) return !AnimalManager::is_acquired(m_animal);
	if (AnimalManager::is_acquired(AnimalType())) return false;
	return Rarity() == game::Rarity::Legendary || IsHybrid();
}

// The first match wins: a hybrid that also belongs to a festival gets the hybrid text. The egg
// weight matters only in the last two cases, so a species in the draws with a weight of 5 names
// both gacha and egg.
static const char* get_acquisition_key(const AnimalDefinition& definition)
{
	const bool is_in_eggs = definition.EggWeight() > 0;
	if (definition.IsHybrid()) return "DESCRIPTION_ANIMAL_ACQUIRE_VIA_EGG_HYBRID";
	if (definition.IsFestival()) return "DESCRIPTION_ANIMAL_ACQUIRE_VIA_FESTIVAL";
	if (definition.IsTournament()) return "DESCRIPTION_ANIMAL_ACQUIRE_VIA_TOURNAMENT";
	if (AnimalGachaManager::is_in_draws(definition))
		return is_in_eggs ? "DESCRIPTION_ANIMAL_ACQUIRE_VIA_GACHA_OR_EGG"
		                  : "DESCRIPTION_ANIMAL_ACQUIRE_VIA_GACHA";
	return is_in_eggs ? "DESCRIPTION_ANIMAL_ACQUIRE_VIA_EGG" : "DESCRIPTION_ANIMAL_ACQUIRE_VIA_MISC";
}

std::string WidgetAnimalInfo::get_flyoff_text_acquisition() const
{
	// Also taken by a card that holds an animal, since m_definition is null there.
	if (!m_definition) return Texts::get("DESCRIPTION_ANIMAL_ACQUIRE_VIA_MISC");
	if (HabitatManager::is_unlocked(m_definition)) return Texts::get(get_acquisition_key(*m_definition));
	// While the habitat is locked, the text names that habitat instead of the way to get the
	// animal.
	const HabitatType habitat = HabitatManager::get_habitat_type(m_definition);
	return Texts::format("DESCRIPTION_ANIMAL_ACQUIRE_VIA_HABITAT",
	                     {StringCache::DISPLAY_NAMES_HABITAT_TYPE[habitat]});
}

// ---- Tint and model

void WidgetAnimalInfo::set_color(const engine::Color& color)
{
	m_color = color;
	refresh_color();
}

void WidgetAnimalInfo::refresh_color()
{
	if (m_widget_image_portrait) m_widget_image_portrait->set_color(m_color);
	if (m_world_object) m_world_object->set_color(m_color);
	UIHelper::set_color(m_widgets_color, m_color);
}

void WidgetAnimalInfo::set_world_object_animal(game::WorldObjectAnimal* world_object)
{
	if (!world_object) return remove_world_object_animal();
	// Content must be set before a model is attached, because the model is assigned from it. Layer
	// and tint follow in refresh_world_object_animal.
	m_animal ? world_object->assign(m_animal) : world_object->assign(m_definition);
	m_world_object = world_object;
}

void WidgetAnimalInfo::refresh_world_object_animal()
{
	if (!m_world_object) return;
	m_world_object->object().set_active(true);
	m_world_object->set_layer(m_attach_point_world_object, m_render_target.get());
	m_world_object->disable_dragging();
	m_world_object->set_color(m_color);
	// Idle starts only when nothing is playing, so a refresh does not cut short an animation in
	// progress.
	if (!m_world_object->is_playing_any_animation()) m_world_object->play_animation(AnimationType::Idle);
}

void WidgetAnimalInfo::remove_world_object_animal()
{
	// The member is emptied before the model goes back, so a repeated call finds null and cannot
	// return the same model twice.
	if (const auto model = std::exchange(m_world_object, nullptr))
		model->return_to_pool(/*send_to_recycling=*/true);
}

float WidgetAnimalInfo::play_animation(AnimationType type)
{
	return m_world_object ? m_world_object->play_animation(type) : 0;
}

float WidgetAnimalInfo::show_flyoffs(float delay, SceneNode end)
{
	// Without an authored origin the flyoff starts from the card itself.
	const SceneNode start = m_flyoff_origin ? m_flyoff_origin.get() : &object();
	if (m_animal) return FlyoffManager::show_flyoff(m_animal, delay, start, end);
	return m_definition ? FlyoffManager::show_flyoff(m_definition, delay, start, end) : 0;
}

// ---- Touch and life

void WidgetAnimalInfo::on_click()
{
	if (m_animal) m_animal->set_viewed();
	// Asks about the species, so an owned animal's card shows no hint once its species is
	// acquired.
	if (!AnimalManager::is_acquired(AnimalType())) show_flyoff_text(get_flyoff_text_acquisition());
	// Raised last, so listeners find the animal already marked as viewed.
	on_widget_animal_info_click_event(this);
}

void WidgetAnimalInfo::on_info_click()
{
	ScreenManager::show<ScreenAnimalInfo>({m_animal, UISource::WidgetAnimalInfoButtonInfo});
}

void WidgetAnimalInfo::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetAnimalInfo::on_profit_per_second_changed_listener>(
	    ProfitManager::on_profit_per_second_changed_event);
}

void WidgetAnimalInfo::on_enable()
{
	WidgetBase::on_enable();
	load_resources();
}

void WidgetAnimalInfo::on_disable()
{
	WidgetBase::on_disable();
	m_resource_loader.reset();
}

} // namespace game

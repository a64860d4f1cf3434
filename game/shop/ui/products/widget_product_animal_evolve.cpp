/*
 * Presents the next stage of one animal, either through a state button or as a purchase.
 * Populating looks up that stage and then continues as for an ordinary product; a refresh derives
 * the visible state from the stage and from the manager's reason for refusing. The stored stage
 * also guards the purchase, which goes ahead only while it is still the animal's next one. Changes
 * in the player's treats trigger a refresh.
 */
#include "game/shop/ui/products/widget_product_animal_evolve.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/ui/popups/popup_product_animal_evolve.h"
#include "game/text/sprite_helper.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

bool WidgetProductAnimalEvolve::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductAnimalEvolve*>(product);
}

// ---- Showing

void WidgetProductAnimalEvolve::populate(const Ptr<game::Animal>& animal)
{
	m_animal = animal;
	if (!animal || !AnimalManager::IsEvolutionUnlocked()) return dismiss();
	m_definition = AnimalManager::get_definition_evolve(animal);
	populate(ProductManager::get_first<ProductAnimalEvolve>());
}

void WidgetProductAnimalEvolve::refresh()
{
	WidgetProductStandard::refresh();
	const std::string error = get_error_text();
	// The three conditions exclude each other: no next stage gives maxed whatever the error says;
	// otherwise an empty error gives preview and a text gives locked.
	UIHelper::set_displayed(m_widget_button_maxed, !m_definition);
	UIHelper::set_displayed(m_widget_button_preview, m_definition && error.empty());
	UIHelper::set_displayed(m_widget_button_locked, m_definition && !error.empty());
	if (m_icon_product && Product()) m_icon_product->set_sprite(Product()->SpriteName());
	UIHelper::set_value(m_label_locked, error);
}

void WidgetProductAnimalEvolve::refresh_buttons()
{
	WidgetProductStandard::refresh_buttons();
	const CurrencyDelta price = get_price();
	// Comes after the base call because it replaces the availability set there with one that
	// follows the price.
	UIHelper::set_available(WidgetsButtonPurchase(), IsPurchaseFree() || CurrencyManager::has_amount(price));
	if (m_icon_price) m_icon_price->set_sprite(SpriteHelper::get_sprite_name(price.CurrencyType()));
}

void WidgetProductAnimalEvolve::refresh_price()
{
	// The product comes from the manager and not from the animal, so its price has to be set for
	// the animal shown here.
	if (ProductAnimalEvolve* const product = get_product<ProductAnimalEvolve>()) product->set_price(m_animal);
}

std::string WidgetProductAnimalEvolve::get_error_text() const
{
	std::string error;
	// The returned result is not needed, because an empty reason already means that the animal can
	// evolve.
	AnimalManager::is_able_to_evolve(m_animal, error);
	return error;
}

void WidgetProductAnimalEvolve::add_listeners()
{
	WidgetProductStandard::add_listeners();
	listen<&WidgetProductAnimalEvolve::on_currency_treat_changed_listener>(
	    Currency::on_currency_treat_changed_event);
}

// ---- Buttons

// The product is priced for the animal's current stage, so a second tap would buy the stage after the one
// shown.
void WidgetProductAnimalEvolve::purchase(const Arguments& arguments)
{
	// If stage 2 is shown and bought, the animal's next stage becomes 3, which no longer equals
	// m_definition, so further taps do nothing until the widget is populated again.
	if (AnimalManager::get_definition_evolve(m_animal) != m_definition) return;
	WidgetProductStandard::purchase({m_animal, arguments});
}

void WidgetProductAnimalEvolve::on_purchase_unavailable_click()
{
	const CurrencyDelta price = get_price();
	// With enough currency the refusal must have another cause, so the text does not speak of the
	// price.
	if (CurrencyManager::has_amount(price))
		show_unavailable_text(engine::Texts::get("ERROR_FEATURE_LOCKED"));
	else
		show_not_enough_text(price);
}

void WidgetProductAnimalEvolve::on_locked_click()
{
	show_flyoff_text(get_error_text(), m_widget_button_locked.get());
}
void WidgetProductAnimalEvolve::on_maxed_click()
{
	show_flyoff_text(get_error_text(), m_widget_button_maxed.get());
}

void WidgetProductAnimalEvolve::on_preview_click()
{
	PopupManager::show<PopupProductAnimalEvolve>({m_animal, UISource()});
}

} // namespace game

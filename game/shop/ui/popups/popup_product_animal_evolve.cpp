/*
 * Shows an animal beside the species it can evolve into and sells that evolution. show() stores
 * the animal before the base opens the popup, and on_show_start() looks up the target species and
 * fills the cards, texts and product widget from the two. A successful purchase closes the popup
 * and passes the same animal on to the evolution screen.
 */
#include "game/shop/ui/popups/popup_product_animal_evolve.h"

#include "engine/ui/label.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/economy/ui/popup_currency_treat_info.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/screen_animal_evolve.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/ui/products/widget_product_animal_evolve.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

void PopupProductAnimalEvolve::show(const Arguments& arguments)
{
	// With fewer than two arguments the call does nothing and the previously stored animal
	// remains.
	if (arguments.size() >= 2) invoke_show(QuibHelper::get<game::Animal>(arguments), arguments);
}

void PopupProductAnimalEvolve::invoke_show(const Ptr<game::Animal>& animal, const Arguments& arguments)
{
	// Stored before the base show(), because on_show_start() closes the popup when it finds no
	// animal.
	m_animal = animal;
	PopupProducts::show(arguments);
}

void PopupProductAnimalEvolve::cache_products()
{
	const std::vector<ProductAnimalEvolve*> products = ProductManager::get<ProductAnimalEvolve>();
	// Replaces the list on each call, so no earlier choice has to be reset first.
	m_products.emplace(products.begin(), products.end());
}

void PopupProductAnimalEvolve::on_show_start()
{
	PopupProducts::on_show_start();
	// Everything below uses the animal, and some of it dereferences the pointer directly, so a
	// missing one ends the showing here.
	if (!m_animal) return dismiss(UISource::NullReference);
	m_definition = AnimalManager::get_definition_evolve(m_animal);
	for (const Label& label : {m_label_title, m_label_description})
		if (label) label->set_supports_encoding(false); // The player may have typed the name.
	UIHelper::set_loc(m_label_title, "TITLE_PRODUCT_ANIMAL_EVOLVE", {m_animal->DisplayName()});
	refresh_description();
	// Both cards show a species, because the animal's own income may include a boost.
	if (m_widget_animal_info_left) m_widget_animal_info_left->populate(m_animal->Definition());
	if (m_widget_animal_info_right) m_widget_animal_info_right->populate(m_definition);
	if (m_widget_product) m_widget_product->populate(m_animal);
	// Applied after populate(), so this colour is the last one set on the card; it is used only
	// for a species already acquired.
	if (m_widget_animal_info_right && AnimalManager::is_acquired(m_definition))
		m_widget_animal_info_right->set_color(WorldObjectAnimal::COLOR_FILL_DEFAULT);
}

void PopupProductAnimalEvolve::refresh_description()
{
	// Tolerates a missing animal, unlike the title above, and then fills in an empty name.
	UIHelper::set_loc(m_label_description, "DESCRIPTION_ANIMAL_EVOLUTION",
	                  {m_animal ? m_animal->DisplayName() : std::string()});
}

void PopupProductAnimalEvolve::on_purchase_complete(ProductBase* product, bool is_success)
{
	PopupProducts::on_purchase_complete(product, is_success);
	// A failed purchase leaves the popup open, so the player can try again.
	if (!is_success) return;
	dismiss(UISource::PopupProductAnimalEvolvePurchaseComplete);
	ScreenManager::show<ScreenAnimalEvolve>({m_animal, UISource::PopupProductAnimalEvolvePurchaseComplete});
}

void PopupProductAnimalEvolve::on_currency_treat_click()
{
	// The treat info is looked up by the animal's evolution line, so without an animal the click
	// does nothing.
	if (!m_animal) return;
	PopupManager::show<PopupCurrencyTreatInfo>(
	    {m_animal->AnimalEvolutionLine(), UISource::PopupProductAnimalEvolveButtonCurrencyTreats});
}

} // namespace game

/*
 * Shows an animal product with its info panel and keeps the treat button from selling an owned
 * species. Populating fills the panel from the product; a later refresh fills it from the
 * product's definition and updates the display for new animals. Button updates add the ownership
 * check after the base has made its choice. The info button opens the animal's screen.
 */
#include "game/shop/ui/products/widget_product_animal.h"

#include "game/animals/animal_manager.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

bool WidgetProductAnimal::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductAnimal*>(product);
}

void WidgetProductAnimal::populate(ProductBase* product)
{
	WidgetProductStandard::populate(product);
	if (m_widget_animal_info) m_widget_animal_info->populate(get_product<ProductAnimal>());
}

void WidgetProductAnimal::refresh()
{
	WidgetProductStandard::refresh(); // also refreshes the product
	const ProductAnimal* const product = get_product<ProductAnimal>();
	// Without an animal to show, the whole object is switched off.
	if (!product || !product->Definition()) return object().set_active(false);
	if (m_widget_animal_info) m_widget_animal_info->populate(product->Definition());
	UIHelper::set_displayed(m_display_new, !AnimalManager::is_acquired(product->Definition()));
}

// The end of the button time-out also comes here, and must not offer the animal that was just bought.
void WidgetProductAnimal::refresh_buttons()
{
	WidgetProductStandard::refresh_buttons();
	const ProductAnimal* const product = get_product<ProductAnimal>();
	// This only takes availability away; for an animal not yet owned, the base's choice stands.
	if (product && m_widget_button_treat && AnimalManager::is_acquired(product->Definition()))
		m_widget_button_treat->set_IsAvailable(false);
}

void WidgetProductAnimal::on_info_click()
{
	if (const ProductAnimal* const product = get_product<ProductAnimal>())
		ScreenManager::show<ScreenAnimalInfo>({product->Definition(), UISource()});
}

} // namespace game

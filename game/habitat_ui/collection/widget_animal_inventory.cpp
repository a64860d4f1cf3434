#include "game/habitat_ui/collection/widget_animal_inventory.h"

#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/widget_animal_banner.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/ui/downloads/widget_asset_bundle.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

void WidgetAnimalInventory::populate_widgets()
{
	WidgetAnimalInfo::populate_widgets();
	if (m_widget_animal_banner) m_widget_animal_banner->populate(Animal());
	if (m_widget_asset_bundle) m_widget_asset_bundle->populate({AssetBundleTypeAnimal()});
}

void WidgetAnimalInventory::refresh()
{
	WidgetAnimalInfo::refresh();
	if (m_widget_animal_banner) m_widget_animal_banner->populate(Animal());
	if (!Animal()) return;
	const bool can_evolve = AnimalManager::is_able_to_evolve(Animal()) &&
	                        CurrencyManager::has_amount(ProductAnimalEvolve::get_price(Animal()));
	UIHelper::set_displayed(m_display_evolve, can_evolve);
	UIHelper::set_displayed(m_display_new, Animal()->IsNew());
	UIHelper::set_displayed(m_widget_asset_bundle, !IsAvailableOnDisk());
}

void WidgetAnimalInventory::on_click()
{
	WidgetAnimalInfo::on_click();
	if (Animal() && IsAvailableOnDisk())
		ScreenManager::show<ScreenAnimalInfo>({Animal(), UISource::WidgetAnimalInventory});
}

} // namespace game

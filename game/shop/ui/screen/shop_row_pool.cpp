#include "game/shop/ui/screen/shop_row_pool.h"

#include "game/resources/resource_manager.h"
#include "game/shop/ui/screen/widget_shop_row.h"
#include "game/ui/managers/ui_template_manager.h"

#include <vector>

namespace game {

void preload_shop_rows(engine::SceneObject& parent)
{
	std::vector<WidgetShopRow*> rows;
	for (const std::string_view class_name :
	     {WidgetShopRowCurrencyPremium::CLASS_NAME, WidgetShopRowCurrencyPremium::CLASS_NAME,
	      WidgetShopRowCurrencySoft::CLASS_NAME, WidgetShopRowCurrencySoft::CLASS_NAME,
	      WidgetShopRowAnimal::CLASS_NAME})
		if (const ResourceID* const id = UITemplateManager::get_resource_id(class_name))
			rows.push_back(ResourceManager::create<WidgetShopRow>(*id, &parent));
	for (WidgetShopRow* const row : rows) ResourceManager::return_to_pool(row, /*send_to_recycling=*/true);
}

} // namespace game

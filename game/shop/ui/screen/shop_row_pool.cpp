#include "game/shop/ui/screen/shop_row_pool.h"

#include "engine/ui/label.h"
#include "game/resources/resource_manager.h"
#include "game/shop/ui/screen/widget_scrollable_shop.h"
#include "game/shop/ui/screen/widget_shop_row.h"
#include "game/shop/ui/screen/widget_shop_row_offerwall.h"
#include "game/shop/ui/screen/widget_shop_row_video.h"
#include "game/ui/managers/ui_template_manager.h"

#include <vector>

namespace game {

void preload_shop_rows(engine::SceneObject& parent)
{
	std::vector<WidgetBase*> rows;
	for (const std::string_view class_name :
	     {WidgetShopHeader::CLASS_NAME, WidgetShopRowCurrencyPremium::CLASS_NAME,
	      WidgetShopRowCurrencyPremium::CLASS_NAME, WidgetShopRowCurrencySoft::CLASS_NAME,
	      WidgetShopRowCurrencySoft::CLASS_NAME, WidgetShopRowAnimal::CLASS_NAME,
	      WidgetShopRowAnimal::CLASS_NAME, WidgetShopRowVideo::CLASS_NAME, WidgetShopRowOfferwall::CLASS_NAME,
	      WidgetShopFooter::CLASS_NAME})
		if (const ResourceID* const id = UITemplateManager::get_resource_id(class_name))
			rows.push_back(ResourceManager::create<WidgetBase>(*id, &parent));
	for (WidgetBase* const row : rows) {
		engine::UILabel::prefetch_letters(row->object());
		ResourceManager::return_to_pool(row, /*send_to_recycling=*/true);
	}
}

} // namespace game

#include "game/shop/ui/products/widget_product_welcome_back.h"

#include "game/economy/profit/profit_manager.h"
#include "game/shop/products/currencies/product_welcome_back.h"

namespace game {

void WidgetProductWelcomeBack::populate(ProductBase* product)
{
	WidgetProductStandard::populate(product);
	if (auto* const welcome_back = get_product<ProductWelcomeBack>())
		welcome_back->update_delta(2 * ProfitManager::OfflineProfit()); // on top of the profit already paid
}

bool WidgetProductWelcomeBack::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductWelcomeBack*>(product);
}

} // namespace game

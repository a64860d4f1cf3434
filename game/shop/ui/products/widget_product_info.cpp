#include "game/shop/ui/products/widget_product_info.h"

#include "game/economy/wallet/currency_texts.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/shop/products/real_money/product_iap.h"
#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

void WidgetProductInfo::populate(const ProductIAP& product)
{
	UIHelper::set_displayed(m_display_animal, false);
	set_info(StringHelper::build_string(CurrencyType::Premium, product.get_amount(), 0));
}

} // namespace game
